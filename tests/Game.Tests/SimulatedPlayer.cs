namespace Lexora.Game.Tests;

/// <summary>Simulates a player who makes good or random moves and drops tiles inexactly.</summary>
internal sealed class SimulatedPlayer(HeadlessGame game, Random random)
{
    private static WordManager Board => WordManager.Instance;

    /// <summary>Whether the position and state of every tile match the board model.</summary>
    public static bool IsBoardConsistent =>
        Board is { words.Count: > 0, BoardModel: { } rules }
        && rules
            .Cells.Where(static cell => !cell.IsHidden)
            .All(static cell =>
                Board.GetWordBySequenceIndex(cell.SequenceIndex)
                    is { currentWordState: WordState.None, canvasGroup: { Alpha: 1, BlocksPointer: true } } tile
                && (tile.GridIndex, tile.IsRevealed) == (cell.GridIndex, cell.IsRevealed)
                && Vector2.Distance(tile.Box.Position, tile.GridPosition) < 0.1f
            );

    /// <summary>Drags a random tile onto another one. Does nothing without tiles.</summary>
    public void MakeRandomMove()
    {
        if (Board is { visibleWords: { Count: > 0 } tiles })
        {
            Drag(tiles[random.Next(tiles.Count)], tiles[random.Next(tiles.Count)]);
        }
    }

    /// <summary>
    /// The next good move, or null if there is none. It moves a word into the row that already has the most words of
    /// its category. On color levels, <c>Word</c> is the next word to paint.
    /// </summary>
    public static (WordItem Word, WordItem Target)? GoodMove
    {
        get
        {
            int Row(WordItem tile) => tile.GridIndex / Board.Grid.VisibleColumns;
            var category = Board
                .visibleWords.FindAll(static tile => !tile.IsRevealed)
                .GroupBy(static tile => tile.Category)
                .FirstOrDefault(tiles => tiles.Count() == Board.Grid.VisibleColumns)
                ?.ToList()
                ?? [];
            var row = category.CountBy(Row).OrderByDescending(static row => row.Value).FirstOrDefault().Key;
            var word = category.Find(tile => LevelManager.IsCurrentColorLevel() ? !tile.IsPainted() : Row(tile) != row);
            var target = Board.visibleWords.Find(tile => Row(tile) == row && !category.Contains(tile));
            return word != null && target != null ? (word, target) : null;
        }
    }

    /// <summary>Makes the move in <see cref="GoodMove"/>. Returns false if there is none.</summary>
    public bool MakeGoodMove()
    {
        if (Board is not { visibleWords.Count: > 0 } || GoodMove is not { } move)
        {
            return false;
        }

        Drag(move.Word, move.Target);
        return true;
    }

    private void Drag(WordItem word, WordItem target)
    {
        var pointer = game.Stage.Pointer;
        pointer.Press(word.Box.CanvasPosition);
        game.Wait();
        pointer.Move(target.Box.CanvasPosition + new Vector2(random.Next(-80, 80), random.Next(-60, 60)));
        game.Wait(random.NextDouble() * 0.2);
        pointer.Release(pointer.Position);
        game.Wait();
    }
}
