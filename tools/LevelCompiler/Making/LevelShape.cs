using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>What a level is to be like, before it has words.</summary>
internal sealed record LevelShape(int Rows)
{
    public const int Columns = 4;

    /// <summary>How many words of a category everybody knows who speaks the language.</summary>
    public const int BestKnown = 6;

    /// <summary>Takes the easiest arrangements.</summary>
    public const int FewestMoves = 0;

    /// <summary>The grid size as the game writes it.</summary>
    public string Size => $"{Columns}x{Rows}";

    /// <summary>"basic", "color" or "emoji".</summary>
    public string Type { get; init; } = "basic";

    public bool IsHard { get; init; }

    /// <summary>How many picture categories it has, beside those that stay in its rows.</summary>
    public int Pictures { get; init; }

    /// <summary>How many of its words fit two of its rows. One of these rows is full without the word.</summary>
    public int MisleadingWords { get; init; }

    /// <summary>Whether one of its rows should have a clever rule.</summary>
    public bool HasCleverRow { get; init; }

    /// <summary>The categories that it shall have: wishes of the language, or what is written for an event.</summary>
    public IReadOnlyList<string> RequiredCategories { get; init; } = [];

    /// <summary>The level as it was dealt last. People have read it, so it stays as far as its words allow.</summary>
    public LevelContent? Before { get; init; }

    /// <summary>
    /// For the level that teaches the game: the categories of its words, row by row from the bottom. P is the picture.
    /// </summary>
    public string? TutorialLayout { get; init; }

    /// <summary>How many groups of words are glued together.</summary>
    public int Glue { get; init; }

    /// <summary>Whether the glued group that takes several rows has three words.</summary>
    public bool HasGlueOfThree { get; init; }

    /// <summary>How many words are boarded up.</summary>
    public int BoardedWords { get; init; }

    /// <summary>For easy levels: how many swaps away from its solution the level begins. 0 shuffles it well.</summary>
    public int SwapsFromSolution { get; init; }

    /// <summary>The difficulty that its categories should have on average, from 1 to 3.</summary>
    public double Difficulty { get; init; } = 1;

    /// <summary>No category is more difficult, from 1 to 3.</summary>
    public int MaxDifficulty { get; init; } = 3;

    /// <summary>How many moves a good player should need: of the arrangements that play well it gets those that come nearest.</summary>
    public double Moves { get; init; } = FewestMoves;

    /// <summary>How far up the climb it is, from 0 to 1 at the summit.</summary>
    public double Progress { get; init; }

    /// <summary>How often players win it at the first try, from 0 to 1.</summary>
    public double TargetWinRate { get; init; } = 1;

    /// <summary>How many moves it gives for each move that a good player needs.</summary>
    public double MovesPerMove { get; init; } = 2;

    /// <summary>Whether the wanted categories are all near each other, and no others may stand in for them.</summary>
    public bool HasSingleTheme { get; init; }

    /// <summary>Whether it only has the best-known words of its categories.</summary>
    public bool HasBestKnownWords { get; init; }

    /// <summary>Whether no word is so long that it takes two lines.</summary>
    public bool HasShortWords { get; init; }

    /// <summary>The words of a category that the level can have, as far as the shape decides it.</summary>
    public IEnumerable<Word> GetPossibleWords(Category category) =>
        category
            .Words.Take(HasBestKnownWords ? BestKnown : category.Words.Count)
            .Where(word => !HasShortWords || !word.IsLong);

    /// <summary>How many categories it has.</summary>
    public int Categories => Rows + Pictures;

    /// <summary>For levels with a rhythm: the day of it, counted from 0, and how many days it has.</summary>
    public (int Day, int Days)? ThemeCycle { get; init; }
}
