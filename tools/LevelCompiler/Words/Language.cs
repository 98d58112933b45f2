/*
 * Loads one language's word folder into an object that the level compiler can work from. Reading
 * goes from the optional levels file to the word files, then to a cross-check of the two, and
 * finally to the previously generated levels, which are resolved against the same categories.
 * Invalid input in the levels file, whether malformed JSON or an unknown name, surfaces as a
 * WordFileException that names the file.
 */
using System.Text.Json;
using Lexora.LevelCompiler.Making;

namespace Lexora.LevelCompiler.Words;

/// <summary>
/// The categories of a language, the levels that it requests, and the levels that were generated before.
/// </summary>
internal sealed record Language(string Code, IReadOnlyList<Category> Categories, LevelsFile Requests)
{
    /// <summary>
    /// Unknown properties raise a JsonException, so a misspelled setting stops the build rather
    /// than leaving its default in force.
    /// </summary>
    private static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow,
    };

    /// <summary>
    /// The levels recorded in <c>levels.generated</c>, by the folder of their collection and their number.
    /// </summary>
    public IReadOnlyDictionary<(string Collection, int Number), LevelContent> Generated { get; init; } =
        new Dictionary<(string, int), LevelContent>();

    /// <summary>
    /// Built on first access and then kept. A with-expression copies the cached index too, even if
    /// it replaces the categories.
    /// </summary>
    public CategoryIndex Index => field ??= new(Categories);

    /// <summary>Reads a folder of words. A language without <c>levels.json</c> has no levels yet.</summary>
    public static Language Read(string folder)
    {
        var file = Path.Combine(folder, "levels.json");
        var requests = File.Exists(file) ? ReadLevelsFile(file) : new();
        // Needs the requests first, because their clever list decides how categories are flagged.
        var categories = WordFiles.Read(folder, requests.Clever);
        Check(file, requests, categories);
        return new(Path.GetFileName(folder), categories, requests)
        {
            Generated = GeneratedLevels.Read(folder, categories),
        };
    }

    private static LevelsFile ReadLevelsFile(string file)
    {
        try
        {
            return JsonSerializer.Deserialize<LevelsFile>(File.ReadAllText(file), Json) ?? new();
        }
        catch (JsonException error)
        {
            throw new WordFileException([$"{file}({error.LineNumber + 1}): error: {error.Message}"]);
        }
    }

    /// <summary>
    /// Collects every mismatch before throwing, so one run shows them all. Names are compared
    /// exactly, including case.
    /// </summary>
    private static void Check(string file, LevelsFile requests, List<Category> categories)
    {
        var names = categories.Select(category => category.Name).ToHashSet();
        var themes = categories.Select(category => category.Theme).ToHashSet();
        List<string> errors =
        [
            .. requests
                .First.Concat(requests.Themes)
                .SelectMany(level => level)
                .Where(name => !names.Contains(name))
                .Select(name => $"{file}: error: there is no category {name}"),
            .. requests
                .Clever.Concat(requests.Memorable)
                .Where(theme => !themes.Contains(theme))
                .Select(theme => $"{file}: error: there is no word file {theme}.txt"),
            .. requests
                .Themes.Where(theme => theme.Count is < 5 or > 6)
                .Select(theme =>
                    $"{file}: error: a theme has 5 or 6 categories, not {theme.Count}: {string.Join(", ", theme)}"
                ),
        ];
        if (errors.Count > 0)
        {
            throw new WordFileException(errors);
        }
    }
}
