using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Playing;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler;

/// <summary>The levels of one collection in one language, and the categories they were made from.</summary>
internal sealed record Pack(
    Collection Collection, string Language, IReadOnlyList<Category> Categories, IReadOnlyList<Level> Levels)
{
    /// <summary>The packs of every language that has a folder of words.</summary>
    public static List<Pack> MakeAll(string wordsFolder) =>
        [.. Directory.GetDirectories(wordsFolder).Order(StringComparer.Ordinal).SelectMany(folder =>
        {
            var categories = WordFiles.Read(folder);
            return Collection.All.Select(collection =>
                new Pack(collection, Path.GetFileName(folder), categories, collection.Make(categories)));
        })];

    /// <summary>What the levels are refused for; all their arrangements are played to find it out.</summary>
    public List<string> Refusals()
    {
        new LevelCollectionSO { LevelCollectionData = new() { levels = [.. Levels] } }.ValidateCollection(out var errors);
        var broken = Levels.AsParallel().AsOrdered()
            .SelectMany(level => LevelRules.BrokenBy(level).Select(rule => $"{level} breaks the rule that {rule}"));
        return [.. errors.Concat(broken).Select(error => $"{Collection.Folder}/{Language}: error: {error}")];
    }

    /// <summary>What is in it, for the person who edits the words.</summary>
    public string Describe()
    {
        var used = Levels.SelectMany(level => level.GetUniqueCategories()).Distinct().Count();
        var byMoves = Levels.Where(level => level.type != "color").OrderBy(level => Solver.Moves(level, 0)).ToList();
        return $"""
            {Collection.Folder}/{Language}: {Levels.Count} levels from {used} of {Categories.Count} categories
              {Count("hard", level => level.levelDifficulty == "hard")}, {Count("colour", level => level.type == "color")}, {Count("with pictures", level => level.GetPictureCategories().Count > 0)}, {Count("with glue", level => level.HasGluedGroups())}, {Count("with planks", level => level.HasScrewdriverLayout())}
              easiest {Describe(byMoves[0])}
              hardest {Describe(byMoves[^1])}
            """;
    }

    private string Count(string kind, Func<Level, bool> condition) => $"{Levels.Count(condition)} {kind}";

    private static string Describe(Level level) =>
        $"{level.levelNumber}, {Solver.Moves(level, 0)} moves: {string.Join(", ", level.GetUniqueCategories())}";
}
