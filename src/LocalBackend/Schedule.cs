using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.LocalBackend;

/// <summary>
/// The yearly schedule of offers and of season events with their levels, read from schedule.json. The version of each
/// scheduled setting includes its start time in seconds, so that later settings always have higher versions.
/// </summary>
internal sealed class Schedule(LenientJson table)
{
    private const string Levels = "ThematicLevelsCollection";

    private readonly long version = table["v"].As(ContentJsonContext.Default.Int64);

    /// <param name="Set">Number of the level set within the theme.</param>
    internal sealed record EventRow(int Id, string From, string To, string Theme, int Set) : Row(From, To)
    {
        public override object Name => Id;

        public override string? ValidationError =>
            Id is < 0 or >= int.MaxValue / 100 ? "the ID is invalid" : base.ValidationError;

        public string Collection => $"{Levels}.{Theme.ToLowerInvariant()}-{Set}";
    }

    internal sealed record OfferRow(string Id, string From, string To, string Art) : Row(From, To)
    {
        public override object Name => Id;
    }

    /// <param name="From">Month and day of the start.</param>
    /// <param name="To">The last day, which can be in the next year.</param>
    internal abstract record Row(string From, string To)
    {
        /// <summary>The ID of the event or offer. It is unique within a year, and used again every year.</summary>
        public abstract object Name { get; }

        /// <summary>Why the row is invalid; null if it is valid.</summary>
        public virtual string? ValidationError =>
            new[] { From, To }.FirstOrDefault(static day => DayOf(day) == null) is { } day
                ? $"there is no date '{day}'"
                : null;

        /// <summary>The latest start of this yearly event or offer that is at or before the given time.</summary>
        public DateTime StartBefore(DateTime now) =>
            On(From, now.Year) is var start && start <= now ? start : On(From, now.Year - 1);

        /// <summary>The end of the last day of the event or offer that starts at the given time.</summary>
        public DateTime EndAfter(DateTime start) =>
            (On(To, start.Year) is var last && last >= start ? last : On(To, start.Year + 1)).AddDays(1);

        /// <summary>
        /// Converts a month and day to a date in the given year. February 29 becomes February 28 if that isn't a leap
        /// year.
        /// </summary>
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

        // Parse the day in a leap year, so that February 29 is valid. Quote the separators, because comparing unquoted
        // ones would load collation data when the game starts.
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

    /// <summary>
    /// Returns the scheduled settings that are active at a time. They override settings of the same name and stay
    /// active until the next event starts.
    /// </summary>
    /// <param name="collections">All available level collections.</param>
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
                .Report($"there are no levels '{row.Collection}', so the event from {row.From} gets others");
        }

        if (Latest(events, now) is { } latestEvent)
        {
            var (season, start) = latestEvent;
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
                // The game is shipped with the levels of one event. Add the start time to the version, so that the
                // levels of the current event replace the shipped ones even if the shipped ones were created later.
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

        if (Latest(Rows(table["offers"]["year"], ContentJsonContext.Default.OfferRow), now) is { } latestOffer)
        {
            var (offer, opening) = latestOffer;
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

    private static List<T> Rows<T>(LenientJson year, JsonTypeInfo<T> typeInfo)
        where T : Row
    {
        var names = new HashSet<object>();
        return year.List(place =>
            place.As(typeInfo, row =>
                row.ValidationError ?? (names.Add(row.Name) ? null : "another row has the same ID")
            )
        );
    }

    /// <summary>Returns the event or offer that started last, and its start time.</summary>
    private static (T Row, DateTime Start)? Latest<T>(List<T> rows, DateTime now)
        where T : Row =>
        rows.Select((T, DateTime)? (row) => (row, row.StartBefore(now))).MaxBy(static row => row!.Value.Item2);

    private long VersionOf(DateTime start) => new DateTimeOffset(start, TimeSpan.Zero).ToUnixTimeSeconds() + version;

    private SettingsVariant CreateVariant<T>(DateTime start, JsonTypeInfo<T> typeInfo, T content) =>
        new(VersionOf(start), JsonSerializer.SerializeToElement(content, typeInfo));

    /// <summary>
    /// Limits all languages to the same number of levels, because that number decides when the event is won.
    /// </summary>
    private JsonElement LimitLevels(JsonElement collection)
    {
        var count = table["events"]
            ["levels"]
            .As(ContentJsonContext.Default.Int32, static count =>
                count > 0 ? null : "an event needs at least one level"
            );
        var content = JsonNode.Parse(collection.GetRawText())!;
        foreach (var pack in content["levelCollectionConfigData"]!.AsArray())
        {
            pack!["totalLevels"] = Math.Min((int)pack["totalLevels"]!, count > 0 ? count : int.MaxValue);
        }

        return JsonSerializer.SerializeToElement(content, ResponseJsonContext.Default.JsonNode);
    }
}
