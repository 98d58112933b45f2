/*
 * Holds one puzzle as plain serialized fields plus typed views of the JSON strings nested in them.
 * The getters for words, layouts, glued groups, planks and quote parse their raw string on demand
 * through Parse, mostly by way of Read, and keep the result. Callers receive the kept lists
 * themselves, so a change to such a list is seen by everyone who uses this level. The category and
 * word queries are computed anew from GetWords on each call.
 */
using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Lexora.Gameplay.Models;

/// <summary>
/// A puzzle, as stored in a level collection. Words, layouts, quote and obstacles are strings that contain JSON, which
/// is parsed at the first use. Invalid JSON causes an <see cref="InvalidDataException"/>.
/// </summary>
public class Level
{
    /// <summary>Serializer options for all level files.</summary>
    public static readonly JsonSerializerOptions Json = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        DefaultIgnoreCondition = JsonIgnoreCondition.WhenWritingDefault,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        TypeInfoResolver = LevelJsonContext.Default,
    };

    public int levelId;
    public int levelNumber;
    public string guid = "";
    public string? type = "basic";
    public string? levelDifficulty = "";
    public int themeCount;
    /// <summary>
    /// Columns come first: "4x6" means 4 columns and 6 rows. GetSize also uses this size if the
    /// text is null or empty.
    /// </summary>
    public string? gridSize = "";
    public int energy;
    /// <summary>
    /// A quote that is set here takes precedence over quoteRaw, which GetQuote reads only while
    /// this field is null.
    /// </summary>
    public LevelQuote? levelQuote;

    /// <summary>
    /// The JSON value is itself a string with JSON inside. Once GetWords has found words, changing
    /// this field no longer affects them.
    /// </summary>
    [JsonPropertyName("words")]
    public string? wordsRaw;

    [JsonPropertyName("layouts")]
    public string? layoutsRaw;

    [JsonPropertyName("quote")]
    public string? quoteRaw;

    [JsonPropertyName("glued")]
    public string? gluedRaw;

    [JsonPropertyName("screwdriver")]
    public string? screwdriverRaw;

    /// <summary>
    /// In these caches, an empty list means "not parsed yet". A source that yields no entries is
    /// therefore parsed again at each call.
    /// </summary>
    private List<LevelCell> _words = [];
    private List<LevelSequence> _layouts = [];
    private List<GluedLayout> _glued = [];
    private List<ScrewDriverLayout> _screwdriver = [];

    /// <summary>
    /// Has no setter, so IgnoreReadOnlyProperties keeps it out of written level files.
    /// </summary>
    public string QuoteText => GetQuote()?.GetText() ?? "";

    public string QuoteAuthor => GetQuote()?.GetAuthor() ?? "";

    /// <summary>
    /// Returns the level's words, without entries that have no text. The index in this list identifies a word in
    /// layouts and saved boards.
    /// </summary>
    public List<LevelCell> GetWords()
    {
        if (_words.Count == 0)
        {
            // Filtering comes before indexing, so later words move up: if the second of three
            // entries has no text, the third gets index 1. Layouts must count words in this way. A
            // null wordsRaw throws.
            _words = [.. Read<LevelCell>(wordsRaw, "words").Where(cell => cell.GetWordText() != "")];
        }

        return _words;
    }

    public string? GetWordsRaw() => wordsRaw;

    /// <summary>Returns the starting layouts, in the order in which restarts use them.</summary>
    public List<LevelSequence> GetSequences()
    {
        if (_layouts.Count == 0)
        {
            _layouts = Read<LevelSequence>(layoutsRaw, "layouts");
            foreach (var sequence in _layouts)
            {
                // Set after parsing, so a value in the JSON has no effect: layouts read from a
                // level count as stored in shifted form.
                sequence.useEncryption = true;
            }
        }

        return _layouts;
    }

    /// <summary>Returns the glued groups of each starting layout; empty if nothing is glued.</summary>
    public List<GluedLayout> GetGluedGroups()
    {
        // Glue is optional, unlike words and layouts. Without this check for missing text, Read
        // would throw for each level that has none.
        if (_glued.Count == 0 && !string.IsNullOrEmpty(gluedRaw))
        {
            _glued = Read<GluedLayout>(gluedRaw, "glued");
        }

        return _glued;
    }

    public bool HasGluedGroups() => GetGluedGroups().Any(layout => layout.l is { Count: > 0 });

    /// <summary>Returns the planks and screwdrivers of each starting layout; empty if there are no planks.</summary>
    public List<ScrewDriverLayout> GetScrewdriverLayouts()
    {
        if (_screwdriver.Count == 0 && !string.IsNullOrEmpty(screwdriverRaw))
        {
            _screwdriver = Read<ScrewDriverLayout>(screwdriverRaw, "screwdriver");
        }

        return _screwdriver;
    }

    /// <summary>
    /// Planks and screwdrivers must occur together in the same layout; one list without the other
    /// doesn't count.
    /// </summary>
    public bool HasScrewdriverLayout() =>
        GetScrewdriverLayouts().Any(layout => layout is { p.Count: > 0, s.Count: > 0 });

    public LevelQuote? GetQuote()
    {
        if (levelQuote == null && !string.IsNullOrEmpty(quoteRaw))
        {
            levelQuote = Parse<LevelQuote>(quoteRaw, "quote");
        }

        return levelQuote;
    }

    /// <summary>Returns the grid size as text: columns, "x", rows.</summary>
    public string GetSize() => string.IsNullOrEmpty(gridSize) ? "4x6" : gridSize;

    public void SetSize(string size) => gridSize = size;

    /// <summary>Returns the grid size as numbers; (0, 0) if the text is invalid.</summary>
    public (int rows, int cols) GetGridDimensions() =>
        GetSize().Split('x') is [var columns, var rows]
        && int.TryParse(columns, CultureInfo.InvariantCulture, out var cols)
        && int.TryParse(rows, CultureInfo.InvariantCulture, out var count)
            ? (count, cols)
            : (0, 0);

    public int GetId() => levelId;

    public int GetLevelNumber() => levelNumber;

    public string GetGUID() => guid;

    public string? GetDifficulty() => levelDifficulty;

    public void SetDifficulty(string difficulty) => levelDifficulty = difficulty;

    public string? GetLevelType() => type;

    public void SetLevelType(string type) => this.type = type;

    public int GetTotalCategories() => themeCount;

    public void SetTotalCategories(int categories) => themeCount = categories;

    public string GetExtraCategory() => "";

    public List<string> GetUniqueCategories() => Distinct(GetWords(), cell => cell.GetCategoryText());

    public List<string> GetUniqueLocalizedCategories() => Distinct(GetWords(), cell => cell.GetLocalizedCategoryText());

    /// <summary>
    /// Ignores case, whereas GetUniqueCategories compares exactly: "Fruit" and "fruit" are two
    /// entries there, but either name finds the words of both here.
    /// </summary>
    public List<LevelCell> GetCellsByCategory(string category) =>
        GetWords().FindAll(cell => cell.GetCategoryText().Equals(category, StringComparison.OrdinalIgnoreCase));

    public List<string> GetPictureCategories() => Distinct(PictureCells, cell => cell.GetCategoryText());

    public List<string> GetLocalizedPictureCategories() =>
        Distinct(PictureCells, cell => cell.GetLocalizedCategoryText());

    /// <summary>
    /// The category names follow the words, so a text that is both a word and a category appears
    /// twice.
    /// </summary>
    public List<string> GetAllWords() => [.. GetWords().Select(cell => cell.GetWordText()), .. GetUniqueCategories()];

    public List<string> GetNonPictureCategoryWords()
    {
        var pictures = GetPictureCategories();
        return [.. GetWords().Select(cell => cell.GetWordText()).Where(word => !pictures.Contains(word))];
    }

    public List<string> GetExtraCategoryWords() => [];

    public List<string> GetLocalizedExtraCategoryWords() => [];

    public override string ToString() =>
        $"Level: {levelNumber}, {guid}, {type}, {levelDifficulty}, {GetSize()}, {GetExtraCategory()}";

    private IEnumerable<LevelCell> PictureCells => GetWords().Where(cell => cell.IsPictureCategory);

    /// <summary>
    /// Drops empty texts and keeps the first occurrence of each value, so the result follows the
    /// order of the words.
    /// </summary>
    private static List<string> Distinct(IEnumerable<LevelCell> cells, Func<LevelCell, string> text) =>
        [.. cells.Select(text).Where(value => value != "").Distinct()];

    private List<T> Read<T>(string? json, string key)
    {
        // The JSON text "null" gives an empty list, but "[null]" is rejected, so callers can use
        // each item without a null check.
        var list = Parse<List<T>>(json, key) ?? [];
        return list.TrueForAll(item => item != null) ? list : throw Unreadable(key);
    }

    /// <summary>
    /// T needs metadata in LevelJsonContext. For an unregistered type, GetTypeInfo throws a
    /// NotSupportedException, which isn't converted here.
    /// </summary>
    private T? Parse<T>(string? json, string key)
    {
        try
        {
            // Missing text throws the InvalidDataException directly, which passes the catch below.
            // Empty text fails in the parser and is converted there.
            return JsonSerializer.Deserialize(
                json ?? throw Unreadable(key),
                (JsonTypeInfo<T>)Json.GetTypeInfo(typeof(T))
            );
        }
        catch (JsonException error)
        {
            throw Unreadable(key, error);
        }
    }

    private InvalidDataException Unreadable(string key, Exception? cause = null) =>
        new($"Level {levelNumber} ({levelId}) has no readable \"{key}\"", cause);
}
