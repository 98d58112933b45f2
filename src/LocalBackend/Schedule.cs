using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.LocalBackend;

/// <summary>
/// What comes and goes with the year, from schedule.json beside the segments: season events with levels of their own, and offers. Each
/// change has a version of its own, made of the second in which it came, so that nobody takes an old one for new.
/// </summary>
internal sealed class Schedule(LenientJson table)
{
    private const string Levels = "ThematicLevelsCollection";

    private readonly long version = table["v"].As(ContentJsonContext.Default.Int64);

    /// <param name="Set">Which of the theme's sets of levels it has.</param>
    internal sealed record EventRow(int Id, string From, string To, string Theme, int Set) : Row(From, To)
    {
        public override object Name => Id;

        public override string? ValidationError =>
            Id is < 0 or >= int.MaxValue / 100 ? "there can be no such id" : base.ValidationError;

        public string Collection => $"{Levels}.{Theme.ToLowerInvariant()}-{Set}";
    }

    internal sealed record OfferRow(string Id, string From, string To, string Art) : Row(From, To)
    {
        public override object Name => Id;
    }

    /// <param name="From">The month and the day on which it begins.</param>
    /// <param name="To">Its last day, which can lie in the next year.</param>
    internal abstract record Row(string From, string To)
    {
        /// <summary>By this and the year players know it.</summary>
        public abstract object Name { get; }

        /// <summary>Why it can't be.</summary>
        public virtual string? ValidationError =>
            new[] { From, To }.FirstOrDefault(static day => DayOf(day) == null) is { } day
                ? $"the year has no day '{day}'"
                : null;

        /// <summary>When it last began.</summary>
        public DateTime StartBefore(DateTime now) =>
            On(From, now.Year) is var start && start <= now ? start : On(From, now.Year - 1);

        /// <summary>The end of its last day.</summary>
        public DateTime EndAfter(DateTime start) =>
            (On(To, start.Year) is var last && last >= start ? last : On(To, start.Year + 1)).AddDays(1);

        /// <summary>The last day of February is another one in most years.</summary>
        private static DateTime On(string text, int year)
        {
            var day = DayOf(text)!.Value;
            return new(
                year,
                day.Month,
                Math.Min(day.Day, DateTime.DaysInMonth(year, day.Month)),
                0,
                0,
                0,
                DateTimeKind.Utc
            );
        }

        // Any leap year has them all. What stands in quotes is compared as it is: else the system would first work out an order of all
        // letters, and that at the game's start.
        private static DateTime? DayOf(string text) =>
            DateTime.TryParseExact(
                $"2028-{text}",
                "yyyy'-'M'-'d",
                CultureInfo.InvariantCulture,
                DateTimeStyles.None,
                out var day
            )
                ? day
                : null;
    }

    /// <summary>The settings that hold at a moment, which replace those of the same name. What has ended holds until the next one begins.</summary>
    /// <param name="collections">All levels that there are.</param>
    public IEnumerable<(string Config, SettingsVariant Variant)> At(
        DateTime now,
        IReadOnlyDictionary<string, SettingsVariant> collections
    )
    {
        var events = Rows(table["events"]["year"], ContentJsonContext.Default.EventRow);
        foreach (var row in events.Where(row => !collections.ContainsKey(row.Collection)))
        {
            table["events"]
                ["year"]
                .Report($"there are no levels '{row.Collection}', so the event from {row.From} has others");
        }

        if (Latest(events, now) is var (season, start))
        {
            var name = season.Theme.ToLowerInvariant();
            yield return (
                "ThematicEventCollection",
                CreateVariant(
                    start,
                    ResponseJsonContext.Default.SeasonEventsDto,
                    new([
                        new(
                            id: 100 * season.Id + start.Year % 100,
                            name: season.Theme,
                            addressablesKey: $"EventArt/{name}",
                            startDateUtc: Text(start),
                            endDateUtc: Text(season.EndAfter(start)),
                            rewards: table["events"]["gifts"].As(ResponseJsonContext.Default.JsonNode)?.ToJsonString()
                                ?? ""
                        ),
                    ])
                )
            );
            if (collections.GetValueOrDefault(season.Collection, collections.GetValueOrDefault(Levels)!) is { } levels)
            {
                // Levels are shipped with the game too, those of one event: even when they were made after this one began, its own are newer.
                yield return (
                    Levels,
                    levels with
                    {
                        V = levels.V + VersionOf(start),
                        Content = LimitLevels(levels.Content),
                    }
                );
            }
        }

        if (Latest(Rows(table["offers"]["year"], ContentJsonContext.Default.OfferRow), now) is var (offer, opening))
        {
            yield return (
                "HolidayOfferSettings",
                CreateVariant(
                    opening,
                    ResponseJsonContext.Default.HolidayOfferDto,
                    new(
                        eventID: string.Create(CultureInfo.InvariantCulture, $"offer_{offer.Id}_{opening.Year}"),
                        addressablesKey: $"OfferArt/{offer.Art}",
                        startDateUtc: $"{opening:s}Z",
                        endDateUtc: $"{offer.EndAfter(opening):s}Z",
                        dailyFrequency: "0",
                        offerDiscount: table["offers"]
                            ["discount"]
                            .As(ContentJsonContext.Default.Int32)
                            .ToString(CultureInfo.InvariantCulture)
                    )
                )
            );
        }
    }

    private static string Text(DateTime date) => date.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);

    private static List<T> Rows<T>(LenientJson year, JsonTypeInfo<T> form)
        where T : Row
    {
        var names = new HashSet<object>();
        return year.List(place =>
            place.As(form, row => row.ValidationError ?? (names.Add(row.Name) ? null : "another row has its id"))
        );
    }

    /// <summary>The row that began last, and when.</summary>
    private static (T Row, DateTime Start)? Latest<T>(List<T> rows, DateTime now)
        where T : Row =>
        rows.Select((T, DateTime)? (row) => (row, row.StartBefore(now))).MaxBy(static row => row!.Value.Item2);

    private long VersionOf(DateTime start) => new DateTimeOffset(start, TimeSpan.Zero).ToUnixTimeSeconds() + version;

    private SettingsVariant CreateVariant<T>(DateTime start, JsonTypeInfo<T> form, T content) =>
        new(VersionOf(start), JsonSerializer.SerializeToElement(content, form));

    /// <summary>Every language has the same number of levels: it decides when the event is won.</summary>
    private JsonElement LimitLevels(JsonElement collection)
    {
        var count = table["events"]
            ["levels"]
            .As(ContentJsonContext.Default.Int32, static count => count > 0 ? null : "an event has levels");
        var content = JsonNode.Parse(collection.GetRawText())!;
        foreach (var pack in content["levelCollectionConfigData"]!.AsArray())
        {
            pack!["totalLevels"] = Math.Min((int)pack["totalLevels"]!, count > 0 ? count : int.MaxValue);
        }

        return JsonSerializer.SerializeToElement(content, ResponseJsonContext.Default.JsonNode);
    }
}
