using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Checking;

/// <summary>Finds words and levels that an editor should check, although the levels can be played.</summary>
internal static class Warnings
{
    /// <summary>
    /// If a word is part of another word in its category, there is only a warning if it has at least this many letters.
    /// Shorter words are part of many others by chance.
    /// </summary>
    private const int ShortestPart = 4;

    /// <summary>
    /// If at least half of a category's words share a sequence of this many letters, the category is about letters
    /// rather than meanings.
    /// </summary>
    private const int Syllable = 3;

    /// <summary>Finds all warnings about a language.</summary>
    /// <param name="folder">The folder with the language's word files and its <c>levels.generated</c>.</param>
    public static IEnumerable<string> FindAll(Language language, IReadOnlyList<Pack> packs, string folder)
    {
        var changed = GeneratedLevels.FindChanges(folder, packs.Select(pack => (pack.Collection, pack.Levels)));
        return
        [
            .. FindAll(language),
            .. packs.SelectMany(FindAll),
            .. changed.Count == 0
                ? []
                : new[]
                {
                    $"{language.Code}/levels.generated: warning: not recorded yet: {string.Join(", ", changed)}",
                },
        ];
    }

    /// <summary>
    /// Finds words that are part of another word in the same category. Players would see at once that the two belong
    /// together.
    /// </summary>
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

    /// <summary>
    /// Finds levels that may have a second solution, and levels whose words also form a category that isn't in the
    /// level.
    /// </summary>
    private static IEnumerable<string> FindAll(Pack pack)
    {
        var categories = pack.Language.Categories.ToDictionary(category => category.Name);
        var accidentalRows = new AccidentalRows(pack.Language.Categories);
        foreach (var level in pack.Levels)
        {
            var rows = level
                .GetUniqueCategories()
                .ConvertAll(name => (categories[name], Words(level, categories[name])));
            if (accidentalRows.Find(rows) is { } accidental)
            {
                yield return $"{pack.Name}: warning: in level {level.levelNumber} {string.Join(", ", accidental.Words.Select(word => word.Word.Text))} also form {accidental.Category.Name}";
            }

            if (AlternativeSolutions.FindAll(rows) is { } steps)
            {
                yield return $"{pack.Name}: warning: level {level.levelNumber} may also have {string.Join(", ", steps.Select(step => $"{step.Word.Text} in {step.Place.Name}"))}";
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
