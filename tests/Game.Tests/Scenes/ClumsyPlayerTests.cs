namespace Lexora.Game.Tests.Scenes;

/// <summary>Drags and taps at random, too early and too late, in a window that changes its size, loses the mouse and is hidden.</summary>
public sealed class ClumsyPlayerTests : IDisposable
{
    private const int Stretches = 8;
    private const int Actions = 25;

    private static readonly Vector2 Pause = new(88, 96);

    private readonly OwnFiles files = new();

    [Theory]
    [InlineData(11, "a picture that merges")]
    [InlineData(13, "paint")]
    [InlineData(20, "planks")]
    [InlineData(25, "glue")]
    [InlineData(32, "glue and planks")]
    public void Nothing_that_a_player_does_confuses_the_board(int level, string with)
    {
        using var game = new PlayedGame();
        game.Open(level);
        var random = new Random(level);
        for (var stretch = 0; stretch < Stretches; stretch++)
        {
            for (var action = 0; action < Actions; action++)
            {
                Act(game.Screen, random);
            }

            game.GoToBoard();
            game.WaitFor(() => GameManager.AcceptInput && IsAsTheRulesHaveIt(), $"{with} to rest");
        }

        Assert.Empty(game.Errors);
    }

    public void Dispose() => files.Dispose();

    private static void Act(HeadlessGame game, Random random)
    {
        var stage = game.Stage;
        switch (random.Next(20))
        {
            case 0:
                stage.Resize(random.Next(300, 1400), random.Next(400, 1400));
                break;
            case 1:
                stage.NotifyFocus(false);
                stage.NotifyFocus(true);
                break;
            case 2:
                stage.NotifyPause(true);
                game.Wait(0.3);
                stage.NotifyPause(false);
                break;
            case 3:
                EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
                break;
            case 4:
                game.Tap(Pause);
                break;
            case < 7:
                game.Tap(new Vector2(random.Next(1080), random.Next(1920)));
                break;
            case < 12 when WordManager.Instance.visibleWords is { Count: > 0 } tiles:
                Drag(game, random, tiles[random.Next(tiles.Count)], tiles[random.Next(tiles.Count)]);
                break;
            case >= 12 when FindMove() is { Word: { } word, Target: { } target }:
                Drag(game, random, word, target);
                break;
        }

        game.Wait(random.NextDouble() * 0.4);
    }

    private static void Drag(HeadlessGame game, Random random, WordItem word, WordItem target)
    {
        var pointer = game.Stage.Pointer;
        pointer.Press(word.Box.CanvasPosition);
        game.Wait();
        pointer.Move(target.Box.CanvasPosition + new Vector2(random.Next(-80, 80), random.Next(-60, 60)));
        game.Wait(random.NextDouble() * 0.2);
        pointer.Release(pointer.Position);
    }

    /// <summary>Brings a category together in the row that has most of it, or paints it.</summary>
    private static (WordItem? Word, WordItem? Target) FindMove()
    {
        var board = WordManager.Instance;
        int Row(WordItem tile) => tile.GridIndex / board.Grid.VisibleColumns;
        var category = board.visibleWords.FindAll(static tile => !tile.IsRevealed).GroupBy(static tile => tile.Category)
            .FirstOrDefault(tiles => tiles.Count() == board.Grid.VisibleColumns)?.ToList() ?? [];
        var row = category.CountBy(Row).OrderByDescending(static row => row.Value).FirstOrDefault().Key;
        return (
            category.Find(tile => LevelManager.IsCurrentColorLevel() ? !tile.IsPainted() : Row(tile) != row),
            board.visibleWords.Find(tile => Row(tile) == row && !category.Contains(tile)));
    }

    /// <summary>Whether every tile lies where the rules have its word, and can be used.</summary>
    private static bool IsAsTheRulesHaveIt() =>
        WordManager.Instance is { words.Count: > 0, BoardModel: { } board } && board.Cells.Where(static cell => !cell.IsHidden).All(static cell =>
            WordManager.Instance.GetWordBySequenceIndex(cell.SequenceIndex) is { currentWordState: WordState.None, canvasGroup: { Alpha: 1, BlocksPointer: true } } tile
            && (tile.GridIndex, tile.IsRevealed) == (cell.GridIndex, cell.IsRevealed)
            && Vector2.Distance(tile.Box.Position, tile.GridPosition) < 0.1f);
}
