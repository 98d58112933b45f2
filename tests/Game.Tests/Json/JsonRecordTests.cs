/*
 * Tests how JsonRecord fills, reads, recovers and writes objects, with the small types Garden and
 * Pond as samples. Filling and reading tolerate bad values: they skip them and report each as a
 * fault that starts with the path of the value and a colon, which is why the tests compare only
 * the part before the colon. GardenRecords registers the samples when the test module loads,
 * before a test can use them.
 */
using System.Runtime.CompilerServices;
using System.Text.Json.Serialization;

namespace Lexora.Game.Tests.Json;

public class JsonRecordTests
{
    [Fact]
    public void Filling_an_object_from_JSON_changes_only_the_given_fields()
    {
        var garden = new Garden
        {
            name = "old",
            beds = { 1, 2, 3 },
            pond = { depth = 5, fish = 7 },
        };
        // Both references are kept to tell the two behaviours apart: an object is filled in place,
        // so its fish stay 7, while a list is replaced and the old one keeps 1, 2, 3.
        var beds = garden.beds;
        var pond = garden.pond;

        JsonRecord.Fill(
            garden,
            """{ "pond": { "depth": 9 }, "beds": [4], "elves": 12, "name": null, "note": null, /* by hand */ }"""
        );

        Assert.Same(pond, garden.pond);
        Assert.Equal((9, 7), (pond.depth, pond.fish));
        Assert.Equal([4], garden.beds);
        Assert.Equal([1, 2, 3], beds);
        // A null is ignored for a field that can't be null but applied to the nullable note. The
        // unknown field, the comment and the trailing comma do no harm.
        Assert.Equal("old", garden.name);
        Assert.Null(garden.note);
    }

    [Fact]
    public void Invalid_JSON_value_is_skipped_without_affecting_other_fields()
    {
        var garden = new Garden { name = "old", pond = { depth = 5, fish = 7 } };

        var faults = JsonRecord.Fill(
            garden,
            """{ "beds": "many", "pond": { "depth": [], "fish": 9 }, "fence": "blueish", "name": "new" }"""
        );

        Assert.Equal((5, 9, "new"), (garden.pond.depth, garden.pond.fish, garden.name));
        Assert.Equal(["beds", "pond.depth", "fence"], faults.Select(fault => fault.Split(':')[0]));
        // Faults are reported only inside an object. A root of the wrong kind throws instead.
        Assert.Throws<JsonException>(() => JsonRecord.Fill(garden, "[]"));
    }

    [Fact]
    public void Half_an_emoji_in_a_JSON_text_becomes_a_replacement_character()
    {
        // Raw string literals don't process escapes, so the lone surrogate is joined in from an
        // ordinary literal.
        const string Json = """{ "name": "A""" + "\ud83d" + """B", "beds": [1] }""";
        var garden = new Garden();
        Assert.Empty(JsonRecord.Fill(garden, Json));
        Assert.Equal(("A\ufffdB", "A\ufffdB"), (garden.name, JsonRecord.Read<Garden>(Json)!.name));
        Assert.Equal("A\ufffdB", JsonRecord.Read<Garden>(Json, [])!.name);
    }

    [Fact]
    public void Invalid_entries_in_a_JSON_list_of_objects_are_skipped()
    {
        var garden = new Garden { beds = { 1 } };
        var faults = JsonRecord.Fill(
            garden,
            """{ "ponds": [null, { "depth": 2, "fish": "many" }, 7, { "fish": 3 }], "gnomes": ["A", null, 4, "B"], "beds": [5, null, 6] }"""
        );
        Assert.Equal([(2, 0), (0, 3)], garden.ponds.Select(pond => (pond.depth, pond.fish)));
        Assert.Equal(["A", "B"], garden.gnomes);
        Assert.Equal([1], garden.beds);
        // Indexes count the entries of the JSON, not those kept: ponds[1] stays with its bad fish
        // left at 0, while ponds[0] and ponds[2] are dropped. A list of numbers is rejected as a
        // whole, so beds keeps its 1.
        Assert.Equal(
            ["beds", "ponds[0]", "ponds[1].fish", "ponds[2]", "gnomes[1]", "gnomes[2]"],
            faults.Select(fault => fault.Split(':')[0])
        );
    }

    [Fact]
    public void Invalid_JSON_dictionary_entries_are_skipped()
    {
        var faults = new List<string>();
        var ledger = JsonRecord.Read<Ledger>("""{ "bought": { "A": 500, "B": "many", "C": null, "D": 7 } }""", faults)!;
        Assert.Equal(new() { ["A"] = 500, ["D"] = 7 }, ledger.bought);
        Assert.Equal(["bought.B", "bought.C"], faults.Select(static fault => fault.Split(':')[0]));
    }

    [Fact]
    public void Recovering_damaged_JSON_combines_the_complete_fields_of_all_copies()
    {
        string[] copies =
        [
            """{"name":"new","gnomes":["Al"],"pond":{"depth":5,"fi""",
            """{"name":"old","pond":{"depth":4,"fish":3},"beds":[1,2],"sunlight":1!5}""",
            "broken",
        ];
        // The first copy wins where its field is complete, hence the new name. Its pond is cut
        // off, so the whole pond of the second copy is used and the depth of 5 is lost. The
        // damaged sunlight is left out.
        Assert.Equal(
            """{"name":"new","pond":{"depth":4,"fish":3},"beds":[1,2],"gnomes":["Al"]}""",
            JsonRecord.Recover(copies)
        );
        Assert.Equal("{}", JsonRecord.Recover([""]));
    }

    [Theory]
    [InlineData("plain \"quoted\" \\ text\n")]
    [InlineData("عربي हिन्दी 👩🏽‍🚀")]
    [InlineData("half \ud83d of a pair, \udc00\uffff\0 and more")]
    public void Strings_with_any_characters_are_unchanged_after_JSON_serialization(string text)
    {
        var copy = new Garden();
        // A raw lone surrogate in JSON is replaced when it is read, so this passes only if Write
        // puts it into the JSON in another form, such as an escape.
        JsonRecord.Fill(copy, JsonRecord.Write(new Garden { name = text }));
        Assert.Equal(text, copy.name);
    }

    [Fact]
    public void Serialized_JSON_contains_only_the_fields_of_an_object_and_supports_NaN()
    {
        var garden = new Garden { sunlight = float.NaN, fence = SKColor.Parse("#F28C74") };
        // The color was parsed without an alpha value and is therefore opaque, written as the
        // leading ff. IsWet is missing because it is a property.
        Assert.Equal(
            """{"name":"","note":"none","beds":[],"pond":{"depth":0,"fish":0},"ponds":[],"gnomes":[],"sunlight":"NaN","fence":"#fff28c74"}""",
            JsonRecord.Write(garden)
        );
    }

    /// <summary>
    /// The order and the initial values of these fields are part of the expected texts above, so
    /// changing them breaks tests.
    /// </summary>
    internal sealed class Garden
    {
        public string name = "";
        public string? note = "none";
        public List<int> beds = [];
        public Pond pond = new();
        public List<Pond> ponds = [];
        public List<string> gnomes = [];
        public float sunlight;
        public SKColor fence;
        public bool IsWet => pond.depth > 0;
    }

    internal sealed class Pond
    {
        public int depth;
        public int fish;
    }
}

[JsonSourceGenerationOptions(IncludeFields = true, GenerationMode = JsonSourceGenerationMode.Metadata)]
[JsonSerializable(typeof(JsonRecordTests.Garden))]
internal sealed partial class GardenRecords : JsonSerializerContext
{
    /// <summary>
    /// Runs when the module is loaded. Pond needs no entry of its own, because the generator
    /// includes the types of Garden's fields.
    /// </summary>
    [ModuleInitializer]
    internal static void Join() => JsonRecord.Register(Default);
}
