using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// Plays as most people do: one row after another, without a plan. This player misjudges some words at first, which
/// costs moves, and reconsiders them after every completed row and every failed attempt.
/// </summary>
internal sealed class CasualPlayer : Player
{
    /// <summary>Returned instead of the number of moves if the player got stuck.</summary>
    public const int Stuck = int.MaxValue;

    /// <summary>The assumed category of a word that seems to fit nowhere.</summary>
    private const int NoCategory = -2;

    /// <summary>The number of failed attempts to complete a row after which the player gives up.</summary>
    private const int MaxIdeas = 60;

    /// <summary>The maximum number of rows that the player considers for each category.</summary>
    private const int MaxRows = 2;

    private readonly SeededRandom random;

    /// <summary>The actual category of each word.</summary>
    private readonly int[] truths;

    /// <summary>For each word, the category to which the player thinks it belongs.</summary>
    private readonly int[] beliefs;

    /// <summary>
    /// For each word, the first word of the same category in its glued group. Players know that these words belong
    /// together.
    /// </summary>
    private readonly int[] leads;

    private int found;
    private int ideas;

    /// <summary>Moves spent on painting wrong groups in color levels.</summary>
    private int wasted;

    private CasualPlayer(LevelPlay play, MistakeChances chances, int seed)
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
                random.Next(100) >= chances.GetPercentage(word) + (isHeld ? MistakeChances.Held : 0) ? truths[word]
                    : chances.LureOf(word) is >= 0 and var lure ? lure
                    : random.Next(play.Board.AllCategories.Count) is var other && other != truths[word] ? other
                    : NoCategory
            );
        }
    }

    /// <summary>Plays a level many times and returns the moves of each play, the fewest first.</summary>
    /// <param name="seed">Different values give different plays.</param>
    public static List<int> Play(Level level, MistakeChances chances, int plays, int seed = 0)
    {
        var start = new LevelPlay(level, 0);
        return
        [
            .. Enumerable
                .Range(0, plays)
                .Select(number => GetMoves(start.NewAttempt(), unchecked((level.levelId * 31 + seed) * 1009 + number)))
                .Order(),
        ];

        int GetMoves(LevelPlay play, int playSeed)
        {
            var player = new CasualPlayer(play, chances, playSeed);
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
            foreach (var row in rows.OrderByDescending(row => grid.CountWords(category, row)).Take(MaxRows))
            {
                yield return new(grid.Rows, (category, row));
            }
        }
    }

    /// <summary>
    /// Lets the player correct some of their mistakes. If a full row has turned out not to be a category, they only
    /// reconsider the words of this row. Otherwise, they reconsider all words on the board.
    /// </summary>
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
            // If the player has assigned all words correctly, only glue or planks can prevent the next row. Let a
            // StrongPlayer find the moves.
            return !IsMistaken()
                ? new StrongPlayer().Play(play)
                : CorrectMistakes(Words(play)) || TryAnotherIdea(play, null);
        }

        if (!CorrectMistakes(tried))
        {
            Believe(tried[random.Next(tried.Length)], NoCategory);
        }

        return true;

        bool IsMistaken() => !beliefs.SequenceEqual(truths);
    }

    /// <summary>The categories that seem to have all their words on the board, in random order.</summary>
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

    /// <summary>
    /// Plays a color level. If the player paints words of different categories, their paint is removed and the moves
    /// are lost.
    /// </summary>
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
                Believe(words[0], NoCategory);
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
        for (var index = 0; index < words.Length; index++)
        {
            words[index] = cells[index].SequenceIndex;
        }

        return words;
    }

    /// <summary>Corrects some of the mistakes among the given words. Returns whether it corrected any.</summary>
    private bool CorrectMistakes(int[] words)
    {
        var hasCorrected = false;
        foreach (var word in words)
        {
            if (beliefs[word] != truths[word] && random.Next(100) < MistakeChances.SecondLook)
            {
                Believe(word, truths[word]);
                hasCorrected = true;
            }
        }

        return hasCorrected;
    }
}
