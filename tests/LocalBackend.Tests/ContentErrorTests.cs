/*
 * Damages copies of the content files one place at a time and checks that the readers report the
 * mistake and keep everything it doesn't concern. The constructor fills a temporary folder, where
 * each test overwrites a file and reads it again. PlacesIn lists the paths to all values in a JSON
 * tree, With puts a wrong value at one of them, and CanAffect tells which settings may then
 * differ. Reported errors gather in one list per test, in the order in which they occur.
 */
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Lexora.LocalBackend.Tests;

/// <summary>Tests how the backend handles mistakes in the shipped content files, which people edit.</summary>
public sealed class ContentErrorTests : IDisposable
{
    /// <summary>
    /// The default parser options reject comments and trailing commas, which would make a
    /// hand-edited file unreadable to the tests themselves.
    /// </summary>
    private static readonly JsonDocumentOptions AllowComments = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    /// <summary>
    /// Covers wrong types, empty values and numbers at the limits: 2147483647 is the largest 32-bit
    /// integer and 1e12 lies beyond it. Some may be acceptable in some places, so the tests compare
    /// the other settings and not the damaged one.
    /// </summary>
    private static readonly string[] InvalidValues =
    [
        "null",
        "-1",
        "0",
        "2147483647",
        "1e12",
        "true",
        "\"\"",
        "\"odd\"",
        "[]",
        "{}",
        "[null]",
    ];

    /// <summary>The current time in these tests: a day of the third event in the schedule.</summary>
    private readonly DateTime now = new(2027, 3, 7, 0, 0, 0, DateTimeKind.Utc);

    private readonly string folder = Directory.CreateTempSubdirectory("lexora-slips").FullName;
    private readonly List<string> errors = [];

    public ContentErrorTests()
    {
        foreach (var file in (string[])["segments.json", "schedule.json"])
        {
            File.Copy(Path.Combine(AppContext.BaseDirectory, "content", "backend", file), Path.Combine(folder, file));
        }

        // Gives 4 × 3 = 12 names such as "ThematicLevelsCollection.blossom-1". The schedule refers
        // to these by theme and set, and an event whose levels are missing here is reported as an
        // error.
        var levels =
            from theme in (string[])["blossom", "seaside", "harvest", "snowfall"]
            from number in Enumerable.Range(1, 3)
            select $"ThematicLevelsCollection.{theme}-{number}";
        Write(
            "collections.json",
            JsonSerializer.Serialize(
                levels
                    .Append("ThematicLevelsCollection")
                    .Append("LevelCollectionConfig")
                    .ToDictionary(
                        static name => name,
                        static name => new
                        {
                            v = 7,
                            content = new
                            {
                                levelCollectionConfigData = new[] { new { baseUrl = name, totalLevels = 40 } },
                            },
                        }
                    )
            )
        );
    }

    [Theory]
    [InlineData("schedule.json")]
    [InlineData("segments.json")]
    public void Invalid_value_in_a_settings_file_leaves_all_other_values_unchanged(string file)
    {
        // Read once, before the first Write, so that each round starts from the shipped text and
        // contains a single mistake.
        var shipped = File.ReadAllText(Path.Combine(folder, file));
        var defaultValue = Settings();
        Assert.All(PlacesIn(JsonNode.Parse(shipped, documentOptions: AllowComments)!), place =>
            Assert.All(InvalidValues, value =>
            {
                Write(file, With(shipped, place, value).ToJsonString());

                var settings = Settings();
                // A setting that has vanished comes back as null and fails the comparison. In the
                // list of events, a mistake may change settings just in row 2, counted from zero,
                // which is the event that takes place at the test's current time. Damage to any
                // other event must change nothing.
                Assert.All(defaultValue.Where(setting => !CanAffect(setting.Key, place)), setting =>
                    Assert.Equal(setting.Value, settings.GetValueOrDefault(setting.Key))
                );
            })
        );
    }

    /// <summary>
    /// Each case replaces a piece of the shipped text and gives the start of the expected message,
    /// or null if the result is still valid. "02-29" is accepted although 2027 has no such day,
    /// while "02-30" exists in no year. Rows in messages count from 1, so "row 3" is index 2 in the
    /// JSON list.
    /// </summary>
    [Theory]
    [InlineData("schedule.json", "\"02-25\"", "\"2-25\"", null)]
    [InlineData("schedule.json", "\"02-25\"", "\"02-29\"", null)]
    [InlineData(
        "schedule.json",
        "\"02-25\"",
        "\"02-30\"",
        "schedule.json/events/year/row 3 is ignored: there is no date '02-30'"
    )]
    [InlineData(
        "schedule.json",
        "\"id\": 2,",
        "\"id\": 1,",
        "schedule.json/events/year/row 3 is ignored: another row has the same ID"
    )]
    [InlineData(
        "schedule.json",
        "\"Blossom\", \"set\": 1",
        "\"Blosom\", \"set\": 1",
        "schedule.json/events/year: there are no levels 'ThematicLevelsCollection.blosom-1'"
    )]
    [InlineData(
        "schedule.json",
        "\"levels\": 25,",
        "\"levels\": 0,",
        "schedule.json/events/levels is ignored: an event needs at least one level"
    )]
    [InlineData(
        "schedule.json",
        "\"offers\"",
        "\"ofers\"",
        "schedule.json/offers/year is ignored: a list was expected"
    )]
    [InlineData("schedule.json", "\"offers\": {", "", "schedule.json can't be read")]
    [InlineData(
        "segments.json",
        ": \"generous\"",
        ": \"generos\"",
        "segments.json/segments/generous/GameplaySettings is ignored: GameplaySettings has no variant 'generos'"
    )]
    [InlineData(
        "segments.json",
        "[\"default\",",
        "[\"defalt\",",
        "segments.json/segments: there is no segment 'defalt'"
    )]
    [InlineData("segments.json", "\"settings\": {", "", "segments.json can't be read")]
    public void Errors_in_the_content_files_of_the_server_are_reported(
        string file,
        string right,
        string wrong,
        string? error
    )
    {
        var text = File.ReadAllText(Path.Combine(folder, file));
        // If the shipped file no longer contained this text, Replace would do nothing and the
        // cases without an error would pass without testing anything.
        Assert.Contains(right, text);
        Write(file, text.Replace(right, wrong, StringComparison.Ordinal));
        // Settings reads the files and thereby fills the error list, so this has to come before
        // the next line. It also shows that the default segment keeps its levels despite the
        // mistake.
        Assert.Contains(Settings(), static setting => setting.Key == "default/LevelCollectionConfig");
        // "none" stands for an empty list on both sides, so a null case fails as soon as anything
        // is reported. Comparing the start leaves room for details after the expected words.
        Assert.StartsWith(error ?? "none", errors.FirstOrDefault("none"));
    }

    [Fact]
    public async Task Invalid_server_message_to_the_players_does_not_affect_other_messages()
    {
        // The current time of the tests lies between these two dates, so this message is due for
        // display.
        const string Right =
            """{ "id": "right", "from": "2027-03-01", "until": "2027-04-01", "title": { "en": "Spring" }, "text": { "en": "New words" } }""";
        // The host is passed as the client's message handler, so it answers the request inside the
        // process and the host name is never looked up.
        using var client = new HttpClient(
            new LocalContentHost(folder) { Calendar = () => now, ReportError = errors.Add }
        );
        foreach (var place in JsonNode.Parse(Right)!.AsObject().Select(static part => part.Key))
        {
            foreach (var value in InvalidValues)
            {
                // Parsed anew in each round, so that earlier damage doesn't add up.
                var message = JsonNode.Parse(Right)!;
                message[place] = JsonNode.Parse(value);
                // Row 1 has one wrong part, row 2 is no message at all and row 3 is correct. Row 1
                // may or may not be served, depending on the part, so the checks look at the end
                // of the list.
                Write("messages.json", $"[{message}, {value}, {Right}]");
                var served = JsonNode
                    .Parse(await client.GetStringAsync("https://host/v1/configs/com.lexora/prod/messages.json"))!
                    .AsArray();
                Assert.Equal("right", (string?)served[^1]!["id"]);
                // As the last error concerns row 2, the correct row 3 has caused none.
                Assert.Contains("messages.json/row 2 is ignored", errors[^1]);
            }
        }
    }

    [Fact]
    public void Invalid_ad_setting_does_not_affect_other_ad_settings()
    {
        var shipped = File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", "backend", "adverts.json"));
        // Turns the result back into JSON with camel-case names, so that a path found in the
        // result can also be used in the file.
        JsonNode Read(string text)
        {
            Write("adverts.json", text);
            return JsonSerializer.SerializeToNode(
                AdContent.Read(Path.Combine(folder, "adverts.json"), errors.Add),
                JsonSerializerOptions.Web
            )!;
        }

        var defaultValue = Read(shipped);
        Assert.Empty(errors);
        // The list is completed before the loop starts, because the loop removes properties from
        // the very tree that PlacesIn walks through.
        Assert.All(PlacesIn(defaultValue).ToList(), place => Assert.All(InvalidValues, value =>
            {
                var content = Read(With(shipped, place, value).ToJsonString());

                // An invalid number makes the whole list invalid, so exclude the list from the comparison.
                var affected = place.Length > 1 && place[^1] is int ? place[..^1] : place;
                // Takes the damaged property out of both trees, so that what remains must be
                // equal. For a place such as ["x", 2], the whole of "x" is removed.
                foreach (var node in (JsonNode[])[defaultValue, content])
                {
                    _ = HolderOf(node, affected) is JsonObject holder && holder.Remove((string)affected[^1]);
                }

                Assert.True(
                    JsonNode.DeepEquals(defaultValue, content),
                    $"{string.Join('/', place)} {value}: {content}"
                );
                // The comparison has removed a property from this tree, so the next round needs a
                // complete one.
                defaultValue = Read(shipped);
            }));
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>
    /// Returns a fresh tree with one value replaced. Both texts are parsed on each call because a
    /// JsonNode can't have two parents. The text "null" parses to a null reference, which the
    /// indexer stores as a JSON null.
    /// </summary>
    private static JsonNode With(string text, object[] place, string value)
    {
        var table = JsonNode.Parse(text, documentOptions: AllowComments)!;
        var invalid = JsonNode.Parse(value);
        var holder = HolderOf(table, place);
        _ = place[^1] is int number ? holder[number] = invalid : holder[(string)place[^1]] = invalid;
        return table;
    }

    /// <summary>
    /// Follows all keys but the last: for ["events", "year", 2] it returns the list under "year". A
    /// place with a single key gives the root itself.
    /// </summary>
    private static JsonNode HolderOf(JsonNode table, object[] place) =>
        place[..^1].Aggregate(table, static (node, key) => key is int row ? node[row]! : node[(string)key]!);

    /// <summary>
    /// Goes depth first and names a container before its contents: {"a": [5]} gives ["a"] and then
    /// ["a", 0]. Text, numbers and null have no inner places, and the root isn't listed.
    /// </summary>
    private static IEnumerable<object[]> PlacesIn(JsonNode? node) =>
        (
            node switch
            {
                JsonObject table => table.Select(static part => (Key: (object)part.Key, part.Value)),
                JsonArray list => list.Select(static (row, number) => (Key: (object)number, Value: row)),
                _ => [],
            }
        ).SelectMany(static part =>
            PlacesIn(part.Value).Select(inner => (object[])[part.Key, .. inner]).Prepend([part.Key])
        );

    /// <summary>Whether an invalid value at this place in the file may affect the setting.</summary>
    private static bool CanAffect(string setting, object[] place) =>
        place switch
        {
            ["events", "year", int row, ..] => row == 2 && setting.Contains("Thematic"),
            ["events", ..] => setting.Contains("Thematic"),
            ["offers", ..] => setting.Contains("Holiday"),
            ["v"] => setting.Contains("Thematic") || setting.Contains("Holiday"),
            ["segments", string segment, string config, ..] => setting == $"{segment}/{config}",
            ["segments", string segment] => setting.StartsWith($"{segment}/", StringComparison.Ordinal)
                && !setting.EndsWith("Config", StringComparison.Ordinal),
            ["settings", string config, ..] => setting.EndsWith($"/{config}", StringComparison.Ordinal),
            ["segments" or "settings"] => !setting.StartsWith("default/", StringComparison.Ordinal),
            _ => false,
        };

    /// <summary>Writes a file with a byte order mark, as some editors do.</summary>
    private void Write(string file, string text) =>
        File.WriteAllText(Path.Combine(folder, file), text, System.Text.Encoding.UTF8);

    /// <summary>Returns the settings of every segment.</summary>
    private Dictionary<string, string> Settings()
    {
        // Reads everything afresh on each call, including the schedule and the collections beside
        // this file, and appends any errors to the shared list.
        var content = BackendContent.Read(Path.Combine(folder, "segments.json"), now, errors.Add);
        // Keys look like "default/LevelCollectionConfig", the form that CanAffect expects. A
        // config that occurs twice in a segment makes ToDictionary throw.
        return ((string[])["default", "generous", "adverts"])
            .SelectMany(segment => content.SettingsOf(segment), static (segment, link) => (segment, link))
            .ToDictionary(
                static received => $"{received.segment}/{received.link.Config}",
                static received => $"{received.link.Variant.V} {received.link.Variant.Text}"
            );
    }
}
