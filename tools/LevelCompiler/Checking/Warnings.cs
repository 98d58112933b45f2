using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Checking;

/// <summary>What keeps no level from being played, but what somebody should look at.</summary>
internal static class Warnings
{
    /// <summary>A shorter word stands in many others by chance.</summary>
    private const int ShortestPart = 4;

    /// <summary>So many letters in a row are what words have in common when their category is about letters.</summary>
    private const int Syllable = 3;

    /// <summary>All that there is to say about a language.</summary>
    /// <param name="folder">The folder of its words, which has the levels as they were dealt last.</param>
    public static IEnumerable<string> FindAll(Language language, IReadOnlyList<Pack> packs, string folder)
    {
        var anew = GeneratedLevels.Changed(folder, packs.Select(pack => (pack.Collection, pack.Levels)));
        return
        [
            .. FindAll(language),
            .. packs.SelectMany(FindAll),
            .. anew.Count == 0
                ? []
                : new[] { $"{language.Code}/levels.generated: warning: dealt anew: {string.Join(", ", anew)}" },
        ];
    }

    /// <summary>The words that stand in another one of their row, which tells where both belong.</summary>
    private static IEnumerable<string> FindAll(Language language) =>
        from category in language.Categories
        where !category.IsEmoji && !category.IsGap
        from word in category.Words
        where word.Text.Length >= ShortestPart && !IsAboutLettersOf(category, word)
        from longer in category.Words
        where
            longer != word
            && $"{longer.Text} ".Contains($"{word.Text} ", StringComparison.Ordinal)
            && !category.IsLookedAt(longer)
        select $"{language.Code}/{category.Theme}.txt: warning: {category.Name} has {word.Text} and {longer.Text}";

    /// <summary>The levels that may have another solution, or a row that nobody has meant: one of a theme may, or a word that has to be there.</summary>
    private static IEnumerable<string> FindAll(Pack pack)
    {
        var categories = pack.Language.Categories.ToDictionary(category => category.Name);
        var chances = new AccidentalRows(pack.Language.Categories);
        foreach (var level in pack.Levels)
        {
            var rows = level
                .GetUniqueCategories()
                .ConvertAll(name => (categories[name], Words(level, categories[name])));
            if (chances.In(rows) is { } chance)
            {
                yield return $"{pack.Name}: warning: in level {level.levelNumber} {string.Join(", ", chance.Words.Select(word => word.Word.Text))} also make up {chance.Category.Name}";
            }

            if (AlternativeSolutions.FindAll(rows) is { } way)
            {
                yield return $"{pack.Name}: warning: level {level.levelNumber} may also have {string.Join(", ", way.Select(step => $"{step.Word.Text} in {step.Place.Name}"))}";
            }
        }

        static IReadOnlyList<Word> Words(Level level, Category category) =>
            [.. level.GetCellsByCategory(category.Name).Select(cell => category.Find(cell.GetWordText())!)];
    }

    private static bool IsAboutLettersOf(Category category, Word word) =>
        Enumerable
            .Range(0, word.Text.Length - Syllable + 1)
            .Select(start => word.Text.Substring(start, Syllable))
            .Any(letters =>
                category.Words.Count(other => other.Text.Contains(letters, StringComparison.Ordinal)) * 2
                >= category.Words.Count
            );
}
