using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;

namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// One attempt at a level, on the game's own board but without a view. It allows the same moves as the game, and
/// completed categories break glue and remove planks.
/// </summary>
public sealed class LevelPlay : IObstacles
{
    private readonly Func<(GluedGroups Glue, Planks Planks)> obstacles;
    private readonly GluedGroups glue;
    private readonly Planks planks;

    public LevelPlay(Level level, int attempt)
    {
        var (rows, columns) = level.GetGridDimensions();
        var (sequence, chosen) = StartingSequences.GetSequence(level, attempt);
        var shiftKey = StartingSequences.ComputeShiftKey(level);
        obstacles = () =>
            (
                level.HasGluedGroups() ? new(level, chosen, sequence, columns, shiftKey) : new(),
                level.HasScrewdriverLayout() ? new(level, chosen, shiftKey) : new()
            );
        (glue, planks) = obstacles();
        Board = BoardModel.FromLevelCells(
            level.GetWords(),
            MirrorHiddenRows(sequence, rows, columns),
            (rows, columns),
            sequence,
            this
        );
        Categories = [.. level.GetWords().Select(word => Board.GetCategoryIndex(word.GetCategoryText()))];
    }

    private LevelPlay(LevelPlay start)
    {
        obstacles = start.obstacles;
        Categories = start.Categories;
        (glue, planks) = obstacles();
        Board = start.Board.Snapshot(this);
    }

    public BoardModel Board { get; }

    /// <summary>The index of each word's category.</summary>
    public IReadOnlyList<int> Categories { get; }

    /// <summary>The number of moves made: drags, or painted words in color levels.</summary>
    public int Moves { get; private set; }

    /// <summary>
    /// The number of categories that were completed by words that appeared or fell, rather than by the player's move.
    /// </summary>
    public int AutoCompletedCount { get; private set; }

    /// <summary>The player's drags: each word with the word on which it was dropped.</summary>
    public List<(int Word, int Target)> Drags { get; } = [];

    /// <summary>The names of the painted categories, in the order in which they were painted.</summary>
    public List<string> Painted { get; } = [];

    public bool IsWon => Board.CompletedCategories.Count == Board.AllCategories.Count;

    /// <summary>Whether any row is complete before the first move.</summary>
    public bool HasCompleteRow => Board.HasPendingRow;

    /// <summary>Whether any word is still glued or has planks.</summary>
    public bool HasObstacles => !glue.IsEmpty || planks.HasLockedWords;

    public IReadOnlyList<GluedGroupData> Groups => glue.IsEmpty ? [] : glue.Copy();

    public ScrewdriverLevelData Planks => planks.Copy();

    /// <summary>Creates another attempt at the same arrangement. Only valid before the first move.</summary>
    public LevelPlay NewAttempt() => new(this);

    public int WordAt(int cell) => Board.TryGetCellAtGridIndex(cell)!.Value.SequenceIndex;

    public bool IsSequenceIndexGlued(int sequenceIndex) => glue.IsGlued(sequenceIndex);

    public bool IsSequenceIndexBoarded(int sequenceIndex) => planks.RemainingPlanks(sequenceIndex) > 0;

    /// <summary>
    /// Drags a word, with all words that are glued to it, onto another word. Returns false if the game doesn't allow
    /// it.
    /// </summary>
    public bool Drag(int word, int target)
    {
        if (IsSequenceIndexBoarded(word) || IsSequenceIndexBoarded(target))
        {
            return false;
        }

        List<(int Word, int Other)>? pairs = [(word, target)];
        if (glue.IsGlued(word))
        {
            pairs = glue.GetSwaps(Board, word, target, out _);
        }
        else if (glue.IsGlued(target))
        {
            return false;
        }

        if (pairs == null)
        {
            return false;
        }

        Drags.Add((word, target));
        // Remember the categories of the moved words, because any other category that is completed now counts as
        // completed automatically. This can only happen in levels with pictures, where words appear and fall.
        var touched =
            Board.AllPictureCategories.Count == 0
                ? null
                : pairs.ConvertAll(pair => (CategoryOf(pair.Word), CategoryOf(pair.Other)));
        return Finish(
            pairs.Count > 1 ? Board.TrySwapPairs(pairs) : Board.TrySwap(CellOf(word), CellOf(target)),
            moves: 1,
            category => touched?.Exists(pair => pair.Item1 == category || pair.Item2 == category) != false
        );
    }

    /// <summary>Paints all words of a category with one marker.</summary>
    public bool Paint(string category)
    {
        var words = Board.Cells.Where(cell => !cell.IsHidden && cell.Category == category).ToList();
        var marker = Board.CompletedCategories.Count;
        foreach (var word in words)
        {
            Board.TryPaint(word.GridIndex, marker);
        }

        // Find the categories whose words are all visible already. They don't count as completed automatically.
        var seen = Board
            .Cells.Where(cell => !cell.IsHidden)
            .CountBy(cell => cell.Category)
            .Where(found => found.Value == Board.Columns)
            .Select(found => found.Key)
            .ToHashSet();
        Painted.Add(category);
        return Finish(Board.TryCompletePaintedCategory(marker, null), words.Count, seen.Contains);
    }

    private int CellOf(int word) => Board.TryGetCellBySequenceIndex(word, out var cell) ? cell.GridIndex : -1;

    private string CategoryOf(int word) => Board.TryGetCellBySequenceIndex(word, out var cell) ? cell.Category : "";

    private bool Finish(BoardDelta delta, int moves, Func<string, bool> isMade)
    {
        if (delta.IsEmpty)
        {
            return false;
        }

        Moves += moves;
        AutoCompletedCount += delta.CategoryCompletions.Count(completion => !isMade(completion.Category));
        if (!HasObstacles)
        {
            return true;
        }

        var completed = new Queue<string>(delta.CategoryCompletions.Select(completion => completion.Category));
        while (completed.TryDequeue(out var category))
        {
            glue.RemoveCategory(Board, category);
            planks.Collect(category);
            foreach (var unlocked in Board.DetectCompletionsAfterUnlock().CategoryCompletions)
            {
                completed.Enqueue(unlocked.Category);
            }
        }

        return true;
    }

    /// <summary>
    /// Reverses the hidden rows, because the game fills them in the opposite direction when a level starts.
    /// </summary>
    private static List<int> MirrorHiddenRows(List<int> sequence, int rows, int columns) =>
        [.. sequence.Chunk(columns).SelectMany((row, number) => number < rows ? row : row.Reverse())];
}
