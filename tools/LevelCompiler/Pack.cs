using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Playing;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler;

/// <summary>The levels of one collection in one language.</summary>
/// <param name="Lack">What the language still lacks to have any.</param>
internal sealed record Pack(Collection Collection, Language Language, IReadOnlyList<Level> Levels, string? Lack)
{
    public string Name => $"{Collection.Folder}/{Language.Code}";

    /// <summary>The packs of the given folders of words, made side by side.</summary>
    public static List<Pack> MakeAll(IEnumerable<string> languageFolders) =>
        [.. languageFolders.AsParallel().AsOrdered().Select(Language.Read).SelectMany(language =>
            Collection.All.Select(collection => Make(collection, language)))];

    /// <summary>What the levels are refused for; all their arrangements are played to find it out.</summary>
    public List<string> Refusals()
    {
        new LevelCollectionSO { LevelCollectionData = new() { levels = [.. Levels] } }.ValidateCollection(out var errors);
        var broken = Levels.AsParallel().AsOrdered()
            .SelectMany(level => LevelRules.BrokenBy(level).Select(rule => $"{level} breaks the rule that {rule}"));
        return [.. errors.Concat(broken).Select(error => $"{Name}: error: {error}")];
    }

    /// <summary>What is in it, for the person who edits the words.</summary>
    public string Describe()
    {
        if (Levels.Count == 0)
        {
            return $"{Name}: no levels yet, {Lack}";
        }

        var used = Levels.SelectMany(level => level.GetUniqueCategories()).Distinct().Count();
        var byMoves = Levels.Where(level => level.type != "color").OrderBy(level => Solver.Moves(level, 0)).ToList();
        return $"""
            {Name}: {Levels.Count} levels from {used} of {Language.Categories.Count} categories
              {Count("hard", level => level.levelDifficulty == "hard")}, {Count("colour", level => level.type == "color")}, {Count("with pictures", level => level.GetPictureCategories().Count > 0)}, {Count("with glue", level => level.HasGluedGroups())}, {Count("with planks", level => level.HasScrewdriverLayout())}
              easiest {Describe(byMoves[0])}
              hardest {Describe(byMoves[^1])}
            """;
    }

    private static Pack Make(Collection collection, Language language)
    {
        try
        {
            return new(collection, language, collection.Make(language), "levels.json asks for none");
        }
        catch (TooFewCategoriesException lack)
        {
            return new(collection, language, [], lack.Message);
        }
    }

    private string Count(string kind, Func<Level, bool> condition) => $"{Levels.Count(condition)} {kind}";

    private static string Describe(Level level) =>
        $"{level.levelNumber}, {Solver.Moves(level, 0)} moves: {string.Join(", ", level.GetUniqueCategories())}";
}
