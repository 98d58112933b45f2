/*
 * Checks how a Level turns JSON into usable data. Deserialization fills simple fields and raw
 * strings, and the getters parse words, layouts and obstacles from those strings, so most tests
 * set a raw string directly and call one getter. The remaining tests cover the helpers around a
 * level: hashing its words, packing it with gzip, validating a collection and naming enum values
 * for analytics. Each test builds its own objects, so the order of the tests does not matter.
 */
using System.Text.Json;

namespace Lexora.Domain.Tests;

public class LevelTests
{
    /// <summary>
    /// Passes Level.Json, because the result depends on the options as well as on the type. The
    /// null-forgiving operator is there because Deserialize returns null for the JSON text null.
    /// </summary>
    private static Level Read(string json) => JsonSerializer.Deserialize<Level>(json, Level.Json)!;

    private static Level WithWords(string words) => new() { wordsRaw = words };

    [Fact]
    public void Level_file_without_optional_fields_uses_the_default_size_and_no_obstacles()
    {
        // The unknown key must be skipped without an error. The default size 4x6 means 4 columns
        // and 6 rows, while the dimensions come back rows first, as (6, 4).
        var level = Read("""{"levelId":7,"unknown":[1]}""");

        Assert.Equal(
            (7, "basic", "4x6", (6, 4)),
            (level.levelId, level.type, level.GetSize(), level.GetGridDimensions())
        );
        Assert.False(level.HasGluedGroups() || level.HasScrewdriverLayout());
        Assert.Equal("", level.QuoteText);
    }

    [Theory]
    [InlineData(null)]
    [InlineData("")]
    [InlineData("[{]")]
    [InlineData("""{"t":"APPLE"}""")]
    [InlineData("[null]")]
    public void Invalid_words_or_layouts_of_a_level_cause_an_error_that_names_the_level(string? text)
    {
        // The same bad text goes into both raw fields, so each case exercises both parsers:
        // missing text, empty text, malformed JSON, an object where an array is expected, and an
        // array with a null element.
        var level = new Level
        {
            levelNumber = 12,
            wordsRaw = text,
            layoutsRaw = text,
        };

        Assert.Contains("Level 12", Assert.Throws<InvalidDataException>(level.GetWords).Message);
        Assert.Contains("layouts", Assert.Throws<InvalidDataException>(level.GetSequences).Message);
    }

    [Fact]
    public void Short_JSON_keys_of_level_words_take_precedence_over_the_long_ones()
    {
        // The empty t of the first entry falls back to word, giving APPLE. The second entry has no
        // text under either key and is dropped. In the third, PR wins over PEAR, and the long
        // picture key counts because no short one is present.
        var words = WithWords(
                """
                [{"t":"","word":"APPLE","c":"FRUIT"},{"t":""},{"t":"PR","word":"PEAR","category":"Fruit","isPictureCategory":true}]
                """
            )
            .GetWords();

        Assert.Equal(["APPLE", "PR"], words.Select(word => word.GetWordText()));
        Assert.Equal([false, true], words.Select(word => word.IsPictureCategory));
    }

    [Fact]
    public void Level_category_lookup_ignores_case()
    {
        // Lookup matches Fruit and FRUIT alike, but the list of unique categories keeps both
        // spellings. B stays a non-picture word although its entry sets iC; the word left out is
        // the one whose text is FRUIT. GetAllWords appends the categories to the words without
        // removing duplicates, so FRUIT appears twice.
        var level = WithWords("""[{"t":"A","c":"Fruit"},{"t":"B","c":"FRUIT","iC":true},{"t":"FRUIT","c":"X"}]""");

        Assert.Equal(2, level.GetCellsByCategory("fruit").Count);
        Assert.Equal(["Fruit", "FRUIT", "X"], level.GetUniqueCategories());
        Assert.Equal(["A", "B"], level.GetNonPictureCategoryWords());
        Assert.Equal(["A", "B", "FRUIT", "Fruit", "FRUIT", "X"], level.GetAllWords());
    }

    /// <summary>
    /// Text is columns first, results are rows first. Spaces and a plus sign are accepted, but a
    /// capital X, a third part or an empty part gives (0, 0) instead of an exception.
    /// </summary>
    [Theory]
    [InlineData("5x7", 7, 5)]
    [InlineData(" 5 x +7", 7, 5)]
    [InlineData("5X7", 0, 0)]
    [InlineData("5x7x1", 0, 0)]
    [InlineData("x7", 0, 0)]
    public void Grid_size_of_a_level_is_parsed_as_columns_x_rows(string size, int rows, int columns) =>
        Assert.Equal((rows, columns), new Level { gridSize = size }.GetGridDimensions());

    [Fact]
    public void Starting_layouts_of_a_level_are_parsed_only_once()
    {
        var level = new Level { layoutsRaw = """[{"name":"init","useEncryption":false,"l":[3,4]}]""" };

        var first = level.GetSequences();
        // This text is not valid JSON, so the second call could not succeed if it parsed again.
        level.layoutsRaw = "gone";

        // The JSON says false, but the parsed sequence must still report true.
        Assert.True(first[0].useEncryption);
        Assert.Same(first, level.GetSequences());
    }

    /// <summary>
    /// An entry counts only if it has content: the second case has a glue entry without groups, and
    /// planks without screwdrivers. In the third, one filled glue entry is enough although the
    /// first is empty.
    /// </summary>
    [Theory]
    [InlineData("[]", "[]", false, false)]
    [InlineData("""[{"l":[]}]""", """[{"p":[1],"s":[]}]""", false, false)]
    [InlineData("""[{"l":[]},{"l":[{"g":[1,2]}]}]""", """[{"p":[1],"s":[2]}]""", true, true)]
    public void Level_with_empty_obstacle_lists_has_no_obstacles(
        string glued,
        string screwdriver,
        bool hasGlue,
        bool hasPlanks
    )
    {
        var level = new Level { gluedRaw = glued, screwdriverRaw = screwdriver };

        Assert.Equal((hasGlue, hasPlanks), (level.HasGluedGroups(), level.HasScrewdriverLayout()));
    }

    /// <summary>
    /// The plain quote is itself a string of JSON that holds "two", so this also shows that it is
    /// not used when levelQuote is present.
    /// </summary>
    [Fact]
    public void Quote_given_as_a_JSON_object_overrides_the_plain_text_quote_of_a_level() =>
        Assert.Equal("one", Read("""{"levelQuote":{"q":"one"},"quote":"{\"q\":\"two\"}"}""").QuoteText);

    [Fact]
    public void Hash_of_the_level_words_is_the_SHA_256_of_their_original_JSON()
    {
        // The hash covers the text as given, so reformatting the JSON or reordering its keys would
        // change it. The result is lowercase hex.
        Assert.Equal(
            "74dc4383141c7faeb96449af8698d17ff9de254d35ab1bac51e19144c6ff0139",
            LevelsIO.ComputeLevelWordsSHA("""[{"t":"APPLE","c":"FRUIT"}]""")
        );
        Assert.Equal("", LevelsIO.ComputeLevelWordsSHA(null));
    }

    [Fact]
    public void Compressed_level_file_is_rejected_if_it_is_damaged_or_too_large()
    {
        // Each é takes two bytes in UTF-8, so 5000 characters unpack to 10000 bytes. The size
        // limit counts bytes, and 9999 is just one too few.
        var packed = LevelsIO.CompressGzip(new string('é', 5000));

        Assert.Equal(10000, LevelsIO.DecompressGzip(packed).Length);
        Assert.Empty(LevelsIO.DecompressGzip(LevelsIO.CompressGzip("")));
        Assert.Throws<InvalidDataException>(() => LevelsIO.DecompressGzip(packed, maxUnpackedSize: 9999));
        Assert.Throws<InvalidDataException>(() => LevelsIO.DecompressGzip([1, 2, 3, 4]));
        // The cuts leave nothing, part of the header, only the 10-byte header, half the data, all
        // but the 8-byte trailer, and all but the last byte.
        Assert.All([0, 1, 10, packed.Length / 2, packed.Length - 8, packed.Length - 1], length =>
            Assert.Throws<InvalidDataException>(() => LevelsIO.DecompressGzip(packed[..length]))
        );

        // Compressed data ends with its uncompressed size, which must be correct.
        Assert.All([0, 1, 9999, 10001], size =>
            Assert.Throws<InvalidDataException>(() =>
                LevelsIO.DecompressGzip([.. packed[..^4], .. BitConverter.GetBytes(size)])
            )
        );
    }

    [Fact]
    public void Level_collection_validation_lists_every_duplicate_level_ID_and_number()
    {
        var collection = new LevelCollectionSO();
        foreach (var id in (int[])[1, 2, 1, 1])
        {
            // LevelCount grows with each call, so the numbers are 1+0, 2+1, 1+2 and 1+3, that is
            // 1, 3, 3 and 4. ID 1 occurs three times and gives two errors, one for each repeat,
            // and these precede the error for number 3.
            collection.AddLevel(new() { levelId = id, levelNumber = id + collection.LevelCount });
        }

        Assert.False(collection.ValidateCollection(out var errors));
        Assert.Equal(
            ["Duplicate level ID found: 1", "Duplicate level ID found: 1", "Duplicate order number found: 3"],
            errors
        );
    }

    [Fact]
    public void Analytics_names_of_level_types_and_level_results_are_unique()
    {
        // The values come from the enum itself, so a new member that shares a name with another
        // one fails here without any change to the test.
        Assert.Distinct(Enum.GetValues<LevelType>().Select(type => type.ToAnalyticsString()));
        Assert.Distinct(Enum.GetValues<LevelOverType>().Select(type => type.ToAnalyticsString()));
    }
}
