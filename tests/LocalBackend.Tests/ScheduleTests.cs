/*
 * Reads the shipped schedule as the backend would at chosen moments and checks which season event,
 * levels and holiday offer are active. The constructor copies the shipped files to a temporary
 * folder and WriteLevels adds a generated collections.json, so tests can change both without
 * touching the originals. At reads the files anew at each call and reduces the settings to an
 * ActiveSettings record. The tests over several years call it once for each day and keep the first
 * day of each event or offer.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Lexora.LocalBackend.Tests;

/// <summary>Tests the shipped schedule of events and offers day by day.</summary>
public sealed class ScheduleTests : IDisposable
{
    /// <summary>
    /// The UTC kind matters: the conversion to DateTimeOffset would otherwise use the time zone of
    /// the machine.
    /// </summary>
    private static readonly DateTime NewYear = new(2027, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// xUnit creates an instance for each test, so each test has its own folder and can edit the
    /// schedule freely.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("lexora-schedule").FullName;

    public ScheduleTests()
    {
        foreach (var file in (string[])["segments.json", "schedule.json"])
        {
            File.Copy(Path.Combine(AppContext.BaseDirectory, "content", "backend", file), Path.Combine(folder, file));
        }

        WriteLevels(version: 3);
    }

    private string Table => Path.Combine(folder, "schedule.json");

    [Fact]
    public void Each_year_has_twelve_season_events_with_breaks_between_them()
    {
        var events = Days(3 * 365).Select(At).DistinctBy(static received => received.Event.Id).ToList();
        // Three years with 12 events each make 36, and the event that is already running at New
        // Year is the 37th.
        Assert.Equal(37, events.Count);
        Assert.All(events.Zip(events[1..]), static pair =>
            Assert.InRange(pair.Second.Event.Start - pair.First.Event.End, TimeSpan.FromDays(2), TimeSpan.FromDays(7))
        );
        // Chunks of 12 split the 37 events into 12, 12, 12 and 1. SkipLast drops the single one,
        // so a different number of events would need another look at this line.
        Assert.All(events.Chunk(12).SkipLast(1), static year =>
            Assert.Equal(12, year.Select(static received => received.Levels).Distinct().Count())
        );
        // Compares the versions of season, levels and offer one by one: none may drop from one
        // event to the next.
        Assert.All(events.Zip(events[1..]), static pair =>
            Assert.True(
                pair.Second.Versions.Zip(pair.First.Versions).All(static version => version.First >= version.Second)
            )
        );
        Assert.Equal(events[0].Levels, events[12].Levels);
    }

    [Fact]
    public void Season_event_and_its_levels_change_at_the_same_time()
    {
        Assert.Equal(At(NewYear.AddTicks(-1)).Event, At(NewYear).Event);
        // The event that spans New Year began on 21 December, 11 days earlier, and keeps its ID in
        // the new year.
        Assert.Equal((26, NewYear.AddDays(-11)), (At(NewYear).Event.Id, At(NewYear).Event.Start));

        var start = At(NewYear.AddDays(25)).Event.Start;
        // One tick is the smallest step of DateTime, so these two moments lie directly on either
        // side of the change.
        var previous = At(start.AddTicks(-1));
        var next = At(start);
        Assert.NotEqual((previous.Event.Id, previous.Levels), (next.Event.Id, next.Levels));
    }

    [Fact]
    public void Holiday_offers_last_a_few_days_and_are_at_least_a_month_apart()
    {
        var offers = Days(2 * 365).Select(At).DistinctBy(static received => received.Offer.Id).ToList();
        // At finds an offer on each day, even when none is running: 13 offers of at most 7 days
        // cover no more than 91 of the 730 days. That is why the dates of the offer are checked as
        // well.
        Assert.Equal(13, offers.Count);
        Assert.All(offers, static received =>
            Assert.InRange(received.Offer.End - received.Offer.Start, TimeSpan.FromDays(2), TimeSpan.FromDays(7))
        );
        Assert.All(offers.Zip(offers[1..]), static pair =>
            Assert.True(pair.Second.Offer.Start - pair.First.Offer.End > TimeSpan.FromDays(30))
        );
    }

    [Fact]
    public void Changing_a_season_event_in_the_schedule_does_not_affect_other_events()
    {
        var spring = At(NewYear.AddDays(70)).Event;
        // JsonNode rejects comments by default, so they are skipped here. The file written below
        // no longer has them.
        var table = JsonNode.Parse(
            File.ReadAllText(Table),
            documentOptions: new() { CommentHandling = JsonCommentHandling.Skip }
        )!;
        var year = table["events"]!["year"]!.AsArray();
        year.RemoveAt(0);
        // After the removal, index 0 is the entry that used to be second. Its new end lies well
        // before 12 March, the 70th day after New Year, whose event must stay the same.
        year[0]!["to"] = "02-10";
        File.WriteAllText(Table, table.ToJsonString());
        Assert.Equal(spring, At(NewYear.AddDays(70)).Event);
    }

    [Fact]
    public void Season_event_levels_override_shipped_levels_even_if_those_are_newer()
    {
        // Uses a time in seconds as the version, here 1800489600 for 21 January 2027. The levels
        // read one day later must have a higher version than that.
        var made = new DateTimeOffset(NewYear.AddDays(20)).ToUnixTimeSeconds();
        WriteLevels(made);
        Assert.True(At(NewYear.AddDays(21)).Versions[1] > made);
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    private static IEnumerable<DateTime> Days(int count) =>
        Enumerable.Range(0, count).Select(static day => NewYear.AddDays(day));

    private void WriteLevels(long version)
    {
        // Four themes with three sets each give 12 suffixes such as ".blossom-1". The empty suffix
        // adds the collection without a theme, so the file has 13 entries.
        var themes = ((string[])["blossom", "seaside", "harvest", "snowfall"])
            .SelectMany(static theme => Enumerable.Range(1, 3), static (theme, set) => $".{theme}-{set}")
            .Prepend("");
        File.WriteAllText(
            Path.Combine(folder, "collections.json"),
            $"{{{string.Join(',', themes.Select(theme =>
            $$"""
            "ThematicLevelsCollection{{theme}}": { "v": {{version}}, "content": { "levelCollectionConfigData": [{ "baseUrl": "levels{{theme}}", "totalLevels": 40 }] } }
            """))}}}"
        );
    }

    /// <summary>The event, the levels and the offer that a player gets at a time.</summary>
    private ActiveSettings At(DateTime now)
    {
        // Assert.Fail receives the problems found while reading, so any reported problem in the
        // content fails the test.
        var settings = BackendContent
            .Read(Path.Combine(folder, "segments.json"), now, Assert.Fail)
            .SettingsOf("default")
            .ToList();
        var season = Variant("ThematicEventCollection");
        var levels = Variant("ThematicLevelsCollection");
        var offer = Variant("HolidayOfferSettings");
        var row = season.Content.GetProperty("thematicEvents")[0];
        var pack = levels.Content.GetProperty("levelCollectionConfigData")[0];
        // WriteLevels writes 40 levels, but 25 are expected here, so the backend has to adjust the
        // number. This is checked at each moment that a test looks at.
        Assert.Equal(25, pack.GetProperty("totalLevels").GetInt32());
        return new(
            (row.GetProperty("id").GetInt32(), Date(row, "startDateUtc"), Date(row, "endDateUtc")),
            pack.GetProperty("baseUrl").GetString()!,
            (
                offer.Content.GetProperty("eventID").GetString()!,
                Date(offer.Content, "startDateUtc"),
                Date(offer.Content, "endDateUtc")
            ),
            [season.V, levels.V, offer.V]
        );

        // Single also makes sure that the player gets exactly one variant of each setting.
        SettingsVariant Variant(string name) => settings.Single(link => link.Config == name).Variant;

        // Takes a text without an offset as UTC and returns UTC. With the default styles, the
        // result would depend on the time zone of the machine.
        static DateTime Date(JsonElement record, string name) =>
            DateTime.Parse(
                record.GetProperty(name).GetString()!,
                CultureInfo.InvariantCulture,
                DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal
            );
    }

    /// <summary>
    /// Versions holds season, levels and offer in this order. Records compare arrays by reference,
    /// so two results of At are never equal as a whole and the tests compare single properties.
    /// </summary>
    private sealed record ActiveSettings(
        (int Id, DateTime Start, DateTime End) Event,
        string Levels,
        (string Id, DateTime Start, DateTime End) Offer,
        long[] Versions
    );
}
