namespace Lexora.Game.Tests;

/// <summary>A hand that takes what it wants to, or anything, and lets it go somewhere near the place.</summary>
internal sealed class ClumsyHand(HeadlessGame game, Random random)
{
    private static WordManager Board => WordManager.Instance;

    /// <summary>Whether every tile lies where the rules have its word, and can be used.</summary>
    public static bool IsBoardAsTheRulesHaveIt =>
        Board is { words.Count: > 0, BoardModel: { } rules } && rules.Cells.Where(static cell => !cell.IsHidden).All(static cell =>
            Board.GetWordBySequenceIndex(cell.SequenceIndex) is { currentWordState: WordState.None, canvasGroup: { Alpha: 1, BlocksPointer: true } } tile
            && (tile.GridIndex, tile.IsRevealed) == (cell.GridIndex, cell.IsRevealed)
            && Vector2.Distance(tile.Box.Position, tile.GridPosition) < 0.1f);

    /// <summary>Drags any tile onto any other, if there are some.</summary>
    public void DragAnything()
    {
        if (Board is { visibleWords: { Count: > 0 } tiles })
        {
            Drag(tiles[random.Next(tiles.Count)], tiles[random.Next(tiles.Count)]);
        }
    }

    /// <summary>Helps a category into the row that has most of it, or paints it. False when there is none.</summary>
    public bool DragWell()
    {
        if (Board is not { visibleWords.Count: > 0 } board)
        {
            return false;
        }

        int Row(WordItem tile) => tile.GridIndex / board.Grid.VisibleColumns;
        var category = board.visibleWords.FindAll(static tile => !tile.IsRevealed).GroupBy(static tile => tile.Category)
            .FirstOrDefault(tiles => tiles.Count() == board.Grid.VisibleColumns)?.ToList() ?? [];
        var row = category.CountBy(Row).OrderByDescending(static row => row.Value).FirstOrDefault().Key;
        var word = category.Find(tile => LevelManager.IsCurrentColorLevel() ? !tile.IsPainted() : Row(tile) != row);
        var target = board.visibleWords.Find(tile => Row(tile) == row && !category.Contains(tile));
        if (word == null || target == null)
        {
            return false;
        }

        Drag(word, target);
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
