using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.LocalBackend;

/// <summary>
/// What comes and goes with the year, from schedule.json beside the segments: season events with levels of their own, and offers. Each
/// change has a version of its own, made of the second in which it came, so that nobody takes an old one for new.
/// </summary>
internal sealed record Schedule(long V, Schedule.EventPlan Events, Schedule.OfferPlan Offers)
{
    private const string Levels = "ThematicLevelsCollection";

    /// <param name="Year">In any order.</param>
    /// <param name="Levels">How many levels each has, in every language.</param>
    /// <param name="Gifts">In the form in which the game reads them.</param>
    internal sealed record EventPlan(EventRow[] Year, int Levels, JsonElement Gifts);

    /// <param name="Set">Which of the theme's sets of levels it has.</param>
    internal sealed record EventRow(int Id, string From, string To, string Theme, int Set) : Row(From, To);

    internal sealed record OfferPlan(OfferRow[] Year, int Discount);

    internal sealed record OfferRow(string Id, string From, string To, string Art) : Row(From, To);

    /// <param name="From">The month and the day on which it begins.</param>
    /// <param name="To">Its last day, which can lie in the next year.</param>
    internal abstract record Row(string From, string To)
    {
        /// <summary>When it last began.</summary>
        public DateTime StartBefore(DateTime now) => On(From, now.Year) is var start && start <= now ? start : On(From, now.Year - 1);

        /// <summary>The end of its last day.</summary>
        public DateTime EndAfter(DateTime start) => (On(To, start.Year) is var last && last >= start ? last : On(To, start.Year + 1)).AddDays(1);

        // What stands in quotes is compared as it is. Else the system would first work out an order of all letters, and that at the game's start.
        private static DateTime On(string day, int year) =>
            DateTime.ParseExact($"{year:D4}-{day}", "yyyy'-'MM'-'dd", CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal);
    }

    /// <summary>The settings that hold at a moment, which replace those of the same name. What has ended holds until the next one begins.</summary>
    /// <param name="collections">All levels that there are.</param>
    public IEnumerable<(string Config, SettingsVariant Variant)> At(DateTime now, IReadOnlyDictionary<string, SettingsVariant> collections)
    {
        var (season, start) = Latest(Events.Year, now);
        var name = season.Theme.ToLowerInvariant();
        yield return ("ThematicEventCollection", Made(start, AnswerRecords.Default.ToldEvents, new([
            new(
                id: 100 * season.Id + start.Year % 100,
                name: season.Theme,
                addressablesKey: $"EventArt/{name}",
                startDateUtc: Text(start),
                endDateUtc: Text(season.EndAfter(start)),
                rewards: JsonSerializer.Serialize(Events.Gifts, AnswerRecords.Default.JsonElement)),
        ])));
        if (collections.GetValueOrDefault($"{Levels}.{name}-{season.Set}", collections.GetValueOrDefault(Levels)!) is { } levels)
        {
            // Levels are shipped with the game too, those of one event: even when they were made after this one began, its own are newer.
            yield return (Levels, levels with { V = levels.V + VersionOf(start), Content = Cut(levels.Content) });
        }

        (var offer, start) = Latest(Offers.Year, now);
        yield return ("HolidayOfferSettings", Made(start, AnswerRecords.Default.ToldOffer, new(
            eventID: string.Create(CultureInfo.InvariantCulture, $"offer_{offer.Id}_{start.Year}"),
            addressablesKey: $"OfferArt/{offer.Art}",
            startDateUtc: $"{start:s}Z",
            endDateUtc: $"{offer.EndAfter(start):s}Z",
            dailyFrequency: "0",
            offerDiscount: Offers.Discount.ToString(CultureInfo.InvariantCulture))));
    }

    private static string Text(DateTime date) => date.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);

    /// <summary>The row that began last, and when.</summary>
    private static (T Row, DateTime Start) Latest<T>(IEnumerable<T> rows, DateTime now)
        where T : Row => rows.Select(row => (row, row.StartBefore(now))).MaxBy(static row => row.Item2);

    private SettingsVariant Made<T>(DateTime start, JsonTypeInfo<T> form, T content) => new(VersionOf(start), JsonSerializer.SerializeToElement(content, form));

    private long VersionOf(DateTime start) => new DateTimeOffset(start, TimeSpan.Zero).ToUnixTimeSeconds() + V;

    /// <summary>Every language has the same number of levels: it decides when the event is won.</summary>
    private JsonElement Cut(JsonElement collection)
    {
        var content = JsonNode.Parse(collection.GetRawText())!;
        foreach (var pack in content["levelCollectionConfigData"]!.AsArray())
        {
            pack!["totalLevels"] = Math.Min((int)pack["totalLevels"]!, Events.Levels);
        }

        return JsonSerializer.SerializeToElement(content, AnswerRecords.Default.JsonNode);
    }
}
