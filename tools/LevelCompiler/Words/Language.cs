using System.Text.Json;
using Lexora.LevelCompiler.Making;

namespace Lexora.LevelCompiler.Words;

/// <summary>The categories of a language, and the levels that are to be made from them.</summary>
internal sealed record Language(string Code, IReadOnlyList<Category> Categories, LevelsFile Wishes)
{
    private static readonly JsonSerializerOptions Json = new(JsonSerializerDefaults.Web)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        UnmappedMemberHandling = System.Text.Json.Serialization.JsonUnmappedMemberHandling.Disallow,
    };

    /// <summary>Its levels as they were dealt last, by their collection's folder and number.</summary>
    public IReadOnlyDictionary<(string Collection, int Number), LevelContent> Generated { get; init; } =
        new Dictionary<(string, int), LevelContent>();

    /// <summary>Reads a folder of words. Without wishes it is to have no levels yet.</summary>
    public static Language Read(string folder)
    {
        var categories = WordFiles.Read(folder);
        var file = Path.Combine(folder, "levels.json");
        var requests = File.Exists(file) ? Read(file, categories) : new();
        return new(Path.GetFileName(folder), categories, requests)
        {
            Generated = GeneratedLevels.Read(folder, categories),
        };
    }

    private static LevelsFile Read(string file, List<Category> categories)
    {
        LevelsFile requests;
        try
        {
            requests = JsonSerializer.Deserialize<LevelsFile>(File.ReadAllText(file), Json) ?? new();
        }
        catch (JsonException error)
        {
            throw new WordFileException([$"{file}({error.LineNumber + 1}): error: {error.Message}"]);
        }

        var names = categories.Select(category => category.Name).ToHashSet();
        var unknown = requests
            .First.Concat(requests.Themes)
            .SelectMany(level => level)
            .Where(name => !names.Contains(name))
            .ToList();
        var faults = unknown.ConvertAll(name => $"{file}: error: there is no category {name}");
        faults.AddRange(
            requests
                .Themes.Where(theme => theme.Count is < 5 or > 6)
                .Select(theme =>
                    $"{file}: error: a theme has 5 or 6 categories, not {theme.Count}: {string.Join(", ", theme)}"
                )
        );
        return faults.Count == 0 ? requests : throw new WordFileException(faults);
    }
}
