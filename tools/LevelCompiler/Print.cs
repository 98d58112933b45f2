using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Playing;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler;

/// <summary>Levels as text, a line for each: boards for somebody who looks for a second solution, and the solutions.</summary>
internal static class Print
{
    /// <summary>
    /// The words that lie there at first, in a chance order, and those that come up in the place of pictures. A picture stands there as its emoji.
    /// </summary>
    public static string Board(Level level, IReadOnlyDictionary<string, string> emojis)
    {
        var pictures = level.GetPictureCategories();
        var words = new LevelPlay(level, 0).Board.Cells.OrderBy(cell => cell.SequenceIndex).ToList();
        new SeededRandom(level.levelId).Shuffle(words);
        return $"{Title(level)}: {level.themeCount} rows of {words.Count / level.themeCount}: {Those(isHidden: false)}"
            + (pictures.Count > 0 ? $" | later: {Those(isHidden: true)}" : "");

        string Those(bool isHidden) =>
            string.Join(
                " | ",
                words
                    .Where(word => word.IsHidden == isHidden)
                    .Select(word => word.WordText)
                    .Select(word =>
                        pictures.Contains(word) ? emojis[word]
                        : level.type == "emoji" ? $"{emojis[word]} {word}"
                        : word
                    )
            );
    }

    /// <summary>The rows with their words, then the words that also fit another row, then the fact.</summary>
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
            ("colour", level.type == "color"),
            ("pictures", level.GetPictureCategories().Count > 0),
            ("glue", level.HasGluedGroups()),
            ("planks", level.HasScrewdriverLayout()),
        };
        return $"{level.levelNumber} {string.Join(' ', kinds.Where(kind => kind.Has).Select(kind => kind.Name))}".TrimEnd();
    }
}
