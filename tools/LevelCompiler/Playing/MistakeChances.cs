using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// How likely people don't see at first where a word of a level belongs. There is one table for all levels and languages. Moves are
/// given by it, and it is not to be bent until their number pleases.
/// </summary>
internal sealed class MistakeChances
{
    /// <summary>What makes a word doubtful, in hundredths that add up.</summary>
    private const int AnyWord = 5,
        DifficultRow = 7,
        VeryDifficultRow = 15,
        LessKnownWord = 5;

    /// <summary>A word that fits two rows is put into the wrong one as often as not.</summary>
    private const int FitsTwoRows = 50;

    /// <summary>What is glued or boarded up can't be tried out.</summary>
    public const int Held = 5;

    /// <summary>Of what was wrong so much is seen at a second look.</summary>
    public const int SecondLook = 50;

    /// <summary>So many words of a row are the ones that come to everybody's mind.</summary>
    private const int WellKnown = 5;

    private readonly int[] hundredths;
    private readonly int[] lures;

    /// <param name="categoryOf">The categories of the level by their names.</param>
    public MistakeChances(Level level, Func<string, Category> categoryOf)
    {
        var names = level.GetUniqueCategories();
        var there = names.ConvertAll(name => categoryOf(name));
        var words = level.GetWords();
        (hundredths, lures) = (new int[words.Count], new int[words.Count]);
        foreach (var (index, cell) in words.Index())
        {
            var own = categoryOf(cell.GetCategoryText());
            lures[index] = there.FindIndex(other =>
                other != own && !other.IsPicture && other.Fits(own.Find(cell.GetWordText())!)
            );
            hundredths[index] =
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

    /// <summary>In how many of a hundred cases a word is taken for one of another category.</summary>
    public int GetPercentage(int word) => hundredths[word];

    /// <summary>The other category of the level that a word fits, by its place in the board's list, or -1.</summary>
    public int LureOf(int word) => lures[word];
}
