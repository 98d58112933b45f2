using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// The chances that players misjudge the words of a level at first. The same values apply to all levels and languages.
/// Don't tune them to improve the reported win rates.
/// </summary>
internal sealed class MistakeChances
{
    /// <summary>The chance to misjudge a word, in percent. All values that apply to the word are added up.</summary>
    private const int AnyWord = 5,
        DifficultRow = 7,
        VeryDifficultRow = 15,
        LessKnownWord = 5;

    /// <summary>
    /// Percentage points that are added for a word that fits two rows, because half of the players put it into the
    /// wrong one.
    /// </summary>
    private const int FitsTwoRows = 50;

    /// <summary>
    /// Percentage points that are added for glued words and words with planks, because players can't freely try these
    /// in different rows.
    /// </summary>
    public const int Held = 5;

    /// <summary>The chance that players correct a mistake when they reconsider a word, in percent.</summary>
    public const int SecondLook = 50;

    /// <summary>The number of well-known words in a category. They are listed first.</summary>
    private const int WellKnown = 5;

    private readonly int[] percentages;
    private readonly int[] lures;

    /// <param name="categoryOf">Returns a category of the level by its name.</param>
    public MistakeChances(Level level, Func<string, Category> categoryOf)
    {
        var names = level.GetUniqueCategories();
        var there = names.ConvertAll(name => categoryOf(name));
        var words = level.GetWords();
        percentages = new int[words.Count];
        lures = new int[words.Count];
        foreach (var (index, cell) in words.Index())
        {
            var own = categoryOf(cell.GetCategoryText());
            lures[index] = there.FindIndex(other =>
                other != own && !other.IsPicture && other.Fits(own.Find(cell.GetWordText())!)
            );
            percentages[index] =
                AnyWord
                + own.Difficulty switch
                {
                    1 => 0,
                    2 => DifficultRow,
                    _ => VeryDifficultRow,
                }
                + (own.Words.Take(WellKnown).Any(word => word.Text == cell.GetWordText()) ? 0 : LessKnownWord)
                + (lures[index] < 0 ? 0 : FitsTwoRows);
        }
    }

    /// <summary>Returns the chance that a player assigns a word to a wrong category, in percent.</summary>
    public int GetPercentage(int word) => percentages[word];

    /// <summary>Returns the index of the other category that a word fits, or -1.</summary>
    public int LureOf(int word) => lures[word];
}
