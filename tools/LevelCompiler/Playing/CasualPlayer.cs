using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// Plays as people do: one row after another, without a plan. It doesn't see at once where every word belongs, tries words where it
/// believes them, pays for each mistake, and looks again after every row that is found or that turns out to be none.
/// </summary>
internal sealed class CasualPlayer : Player
{
    /// <summary>The moves of who was led into a dead end.</summary>
    public const int Stuck = int.MaxValue;

    /// <summary>For a word of which it has no idea.</summary>
    private const int Nowhere = -2;

    /// <summary>Nobody goes on for so long.</summary>
    private const int MaxIdeas = 60;

    /// <summary>For each category it thinks of no more rows.</summary>
    private const int Rows = 2;

    private readonly SeededRandom random;

    /// <summary>The category of each word, by its place in the board's list.</summary>
    private readonly int[] truths;

    /// <summary>The category to which it would put each word.</summary>
    private readonly int[] beliefs;

    /// <summary>For each word the first of those that are glued to it in its row: all know that these belong together.</summary>
    private readonly int[] leads;

    private int found;
    private int ideas;

    /// <summary>Moves that went into paint which had to come off again.</summary>
    private int wasted;

    private CasualPlayer(LevelPlay play, MistakeChances doubts, int seed)
    {
        random = new(seed);
        truths = [.. play.Categories];
        beliefs = new int[truths.Length];
        leads = [.. Enumerable.Range(0, truths.Length)];

        foreach (var group in play.Groups)
        {
            foreach (var word in group.SequenceIndices)
            {
                leads[word] = group.SequenceIndices.First(other => truths[other] == truths[word]);
            }
        }

        for (var word = 0; word < truths.Length; word++)
        {
            var isHeld = play.IsSequenceIndexGlued(word) || play.IsSequenceIndexBoarded(word);
            Believe(
                word,
                random.Next(100) >= doubts.GetPercentage(word) + (isHeld ? MistakeChances.Held : 0) ? truths[word]
                    : doubts.LureOf(word) is >= 0 and var lure ? lure
                    : random.Next(play.Board.AllCategories.Count) is var other && other != truths[word] ? other
                    : Nowhere
            );
        }
    }

    /// <summary>The moves that it takes to win at the first try, in many plays, the fewest first.</summary>
    public static List<int> Play(Level level, MistakeChances doubts, int plays, int lot = 0)
    {
        var start = new LevelPlay(level, 0);
        return
        [
            .. Enumerable
                .Range(0, plays)
                .Select(number => Moves(start.NewAttempt(), unchecked((level.levelId * 31 + lot) * 1009 + number)))
                .Order(),
        ];

        int Moves(LevelPlay play, int seed)
        {
            var player = new CasualPlayer(play, doubts, seed);
            return (level.type == "color" ? player.Paint(play) : player.Play(play))
                ? play.Moves + player.wasted
                : Stuck;
        }
    }

    protected override Grid ObserveBoard(LevelPlay play)
    {
        if (play.Board.CompletedCategories.Count > found)
        {
            found = play.Board.CompletedCategories.Count;
            CorrectMistakes(Words(play));
        }

        return new(play, beliefs);
    }

    protected override IEnumerable<Goal> Goals(LevelPlay play, Grid grid)
    {
        var rows = grid.OpenRows();
        foreach (var category in Candidates(grid))
        {
            foreach (var row in rows.OrderByDescending(row => grid.CountWords(category, row)).Take(Rows))
            {
                yield return new(grid.Rows, (category, row));
            }
        }
    }

    /// <summary>Without a row in sight it thinks until it sees one. Four words that are none it looks at again, else it doubts any of them.</summary>
    protected override bool TryAnotherIdea(LevelPlay play, Goal? goal)
    {
        if (ideas++ == MaxIdeas)
        {
            return false;
        }

        var tried =
            goal == null
                ? []
                : play
                    .Board.Cells.Where(cell =>
                        !cell.IsHidden
                        && !cell.IsRevealed
                        && goal.RowOf(beliefs[cell.SequenceIndex]) == cell.GridIndex / play.Board.Columns
                    )
                    .Select(cell => cell.SequenceIndex)
                    .ToArray();
        if (tried.Length < play.Board.Columns)
        {
            // Who sees where everything belongs, and still no way, begins to plan.
            return !IsMistaken()
                ? new StrongPlayer().Play(play)
                : CorrectMistakes(Words(play)) || TryAnotherIdea(play, null);
        }

        if (!CorrectMistakes(tried))
        {
            Believe(tried[random.Next(tried.Length)], Nowhere);
        }

        return true;

        bool IsMistaken() => !beliefs.SequenceEqual(truths);
    }

    /// <summary>The categories of which it believes to see a whole row, in a chance order.</summary>
    private List<int> Candidates(Grid grid)
    {
        var candidates = new List<int>();
        foreach (var (category, words) in grid.CountWords().Index())
        {
            if (words >= grid.Columns)
            {
                candidates.Add(category);
            }
        }

        random.Shuffle(candidates);
        return candidates;
    }

    /// <summary>Paints what it takes for a category. When it is none, the paint comes off all words.</summary>
    private bool Paint(LevelPlay play)
    {
        while (!play.IsWon)
        {
            var grid = ObserveBoard(play);
            if (Candidates(grid) is not [var category, ..])
            {
                if (!TryAnotherIdea(play, null))
                {
                    return false;
                }

                continue;
            }

            var words = Enumerable
                .Range(0, grid.Cells)
                .Where(cell => grid.Category(cell) == category)
                .Select(grid.Word)
                .ToList();
            random.Shuffle(words);
            if (words.Take(grid.Columns).All(word => truths[word] == truths[words[0]]))
            {
                play.Paint(play.Board.AllCategories[truths[words[0]]]);
                continue;
            }

            wasted += grid.Columns;
            if (!CorrectMistakes([.. Words(play).Where(words.Contains)]))
            {
                Believe(words[0], Nowhere);
            }
        }

        return true;
    }

    private void Believe(int word, int category)
    {
        for (var other = 0; other < beliefs.Length; other++)
        {
            if (leads[other] == leads[word])
            {
                beliefs[other] = category;
            }
        }
    }

    private static int[] Words(LevelPlay play)
    {
        var cells = play.Board.CellSpan;
        var words = new int[cells.Length];
        for (var place = 0; place < words.Length; place++)
        {
            words[place] = cells[place].SequenceIndex;
        }

        return words;
    }

    /// <summary>Sees some of its mistakes among these words, or none.</summary>
    private bool CorrectMistakes(int[] words)
    {
        var sees = false;
        foreach (var word in words)
        {
            if (beliefs[word] != truths[word] && random.Next(100) < MistakeChances.SecondLook)
            {
                Believe(word, truths[word]);
                sees = true;
            }
        }

        return sees;
    }
}
