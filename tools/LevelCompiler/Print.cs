using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Playing;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler;

/// <summary>
/// Describes each level in one line of text: either its board without the solution, for testers, or its solution.
/// </summary>
internal static class Print
{
    /// <summary>
    /// The visible words in random order, then the hidden ones. Words that the game shows as an emoji are printed as this
    /// emoji.
    /// </summary>
    public static string Board(Level level, IReadOnlyDictionary<string, string> emojis)
    {
        var pictures = level.GetPictureCategories();
        var words = new LevelPlay(level, 0).Board.Cells.OrderBy(cell => cell.SequenceIndex).ToList();
        new SeededRandom(level.levelId).Shuffle(words);
        return $"{Title(level)}: {level.themeCount} rows of {words.Count / level.themeCount}: {GetWords(isHidden: false)}"
            + (pictures.Count > 0 ? $" | later: {GetWords(isHidden: true)}" : "");

        string GetWords(bool isHidden) =>
            string.Join(
                " | ",
                words
                    .Where(word => word.IsHidden == isHidden)
                    .Select(word => word.WordText)
                    .Select(word => level.type == "emoji" || pictures.Contains(word) ? emojis[word] : word)
            );
    }

    /// <summary>
    /// Describes the solution of a level: its rows, the words that also fit another row, and the fact that is shown at
    /// the end of the level.
    /// </summary>
    public static string Solution(Level level, IReadOnlyDictionary<string, Category> categories)
    {
        var misleading = string.Join(
            ", ",
            MisleadingWords.FindAll(level, categories).Select(pair => $"{pair.Word.Text} also fits {pair.Lure.Name}")
        );
        return $"{Title(level)}: {GeneratedLevels.RowsOf(level)}"
            + (misleading == "" ? "" : $" | ({misleading})")
            + (level.QuoteText == "" ? "" : $" | \"{level.QuoteText}\"");
    }

    private static string Title(Level level)
    {
        var kinds = new (string Name, bool Has)[]
        {
            ("hard", level.levelDifficulty == "hard"),
            ("color", level.type == "color"),
            ("pictures", level.GetPictureCategories().Count > 0),
            ("glue", level.HasGluedGroups()),
            ("planks", level.HasScrewdriverLayout()),
        };
        return $"{level.levelNumber} {string.Join(' ', kinds.Where(kind => kind.Has).Select(kind => kind.Name))}".TrimEnd();
    }
}
