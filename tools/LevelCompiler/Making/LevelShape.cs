using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>The planned properties of a level.</summary>
internal sealed record LevelShape(int Rows)
{
    public const int Columns = 4;

    /// <summary>
    /// The number of best-known words in a category. They are listed first, and everybody who speaks the language knows
    /// them.
    /// </summary>
    public const int BestKnown = 6;

    /// <summary>Value of <see cref="Moves"/> that selects the arrangements with the fewest moves.</summary>
    public const int FewestMoves = 0;

    /// <summary>The grid size in the format of level records.</summary>
    public string Size => $"{Columns}x{Rows}";

    /// <summary>The type of the level: "basic", "color" or "emoji".</summary>
    public string Type { get; init; } = "basic";

    public bool IsHard { get; init; }

    /// <summary>The number of picture categories, in addition to the categories of the rows.</summary>
    public int Pictures { get; init; }

    /// <summary>
    /// The number of misleading words. Each of them fits two rows of the level, but only one of these rows needs it to
    /// be complete.
    /// </summary>
    public int MisleadingWords { get; init; }

    /// <summary>
    /// If the level in <c>levels.generated</c> has fewer misleading words than this, it gets more when the levels are
    /// recorded again.
    /// </summary>
    public int MinMisleadingWords { get; init; }

    /// <summary>Whether the level should have no rows that a child sorts at once, see <see cref="ObviousRows"/>.</summary>
    public bool AvoidsObviousRows { get; init; }

    /// <summary>How many categories should have a clever rule, such as a gap to fill or a play on letters.</summary>
    public int CleverRows { get; init; }

    /// <summary>The categories that the level must have, from the levels file or for an event.</summary>
    public IReadOnlyList<string> RequiredCategories { get; init; } = [];

    /// <summary>
    /// The version of this level in <c>levels.generated</c>, or null. People have reviewed it, so it only changes if
    /// its words do.
    /// </summary>
    public LevelContent? Recorded { get; init; }

    /// <summary>
    /// The layout of the first level: a letter for the category of each word, row by row from the bottom. P is the
    /// picture category. Null for other levels.
    /// </summary>
    public string? TutorialLayout { get; init; }

    /// <summary>The number of glued groups.</summary>
    public int Glue { get; init; }

    /// <summary>Whether the glued group that spans several rows has three words rather than two.</summary>
    public bool HasGlueOfThree { get; init; }

    /// <summary>The number of words with planks.</summary>
    public int BoardedWords { get; init; }

    /// <summary>
    /// The number of swaps between the start of an easy level and its solution. 0 for a random arrangement.
    /// </summary>
    public int SwapsFromSolution { get; init; }

    /// <summary>The average difficulty of the categories, from 1 to 3.</summary>
    public double Difficulty { get; init; } = 1;

    /// <summary>
    /// If the categories of the level in <c>levels.generated</c> are easier on average, some are replaced with harder
    /// ones when the levels are recorded again.
    /// </summary>
    public double MinDifficulty { get; init; } = 1;

    /// <summary>The maximum difficulty of a category, from 1 to 3.</summary>
    public int MaxDifficulty { get; init; } = 3;

    /// <summary>How many moves a good player should need. The arrangements that come closest are chosen.</summary>
    public double Moves { get; init; } = FewestMoves;

    /// <summary>
    /// The level's position in the game, from 0 for the first levels to 1 for the last one that is shipped.
    /// </summary>
    public double Progress { get; init; }

    /// <summary>How often players should win on the first try, from 0 to 1.</summary>
    public double TargetWinRate { get; init; } = 1;

    /// <summary>How many moves the level gives for each move that a good player needs.</summary>
    public double MovesPerMove { get; init; } = 2;

    /// <summary>
    /// Whether the required categories have a common theme. They can then be similar, and aren't replaced by others.
    /// </summary>
    public bool HasSingleTheme { get; init; }

    /// <summary>Whether the level only has the best-known words of its categories.</summary>
    public bool HasBestKnownWords { get; init; }

    /// <summary>Whether every word fits on a single line.</summary>
    public bool HasShortWords { get; init; }

    /// <summary>The words of a category that are allowed on a level of this shape.</summary>
    public IEnumerable<Word> GetPossibleWords(Category category) =>
        category
            .Words.Take(HasBestKnownWords ? BestKnown : category.Words.Count)
            .Where(word => !HasShortWords || !word.IsLong);

    /// <summary>The total number of categories.</summary>
    public int Categories => Rows + Pictures;

    /// <summary>
    /// The day of the week, from 0, and the number of days in a week. Each theme is preferred on one of these days.
    /// Null except for daily challenges.
    /// </summary>
    public (int Day, int Days)? ThemeCycle { get; init; }
}
