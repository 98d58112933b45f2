using Lexora.Game.Tests.Save;

namespace Lexora.Game.Tests.LevelFlow;

/// <summary>The game from a started level to a won one, with the shipped levels and without anything to see.</summary>
public abstract class FlowTest : SaveTest, IDisposable
{
    public new void Dispose()
    {
        LevelHost.Close();
        base.Dispose();
    }

    protected static LevelManager Levels => LevelManager.Instance;

    /// <summary>The messages that wait for the player.</summary>
    protected IEnumerable<PopUp> Messages => Stage.FindAll<PopUp>();

    protected static GameManager Game => GameManager.Instance;

    /// <summary>Starts the game as far as a level needs it, with what the last run has left.</summary>
    protected void StartGame()
    {
        foreach (var left in Stage.Root.Children.ToArray())
        {
            left.DestroyNow();
        }

        Start();
        Stage.Open(
            new Scene("Gameplay")
            {
                new SceneObject("Canvas") { Box.Canvas(), GridController.Build() },
                PopUpsCanvas.Build(),
                new SaveManager { Enabled = true },
                new GameManager(),
                new LevelManager(),
                new EnergyManager(),
                new WordManager(),
                new CategoryManager(),
            }
        );
        LocallyService.Instance.Initialize();
        Finish(LevelsRepositoryService.Instance.InitializeLevelsRepository());
        Run();
    }

    /// <summary>Presses the button of the open message and waits until it is gone.</summary>
    protected void AnswerMessage()
    {
        Run(0.3);
        for (; !Messages.Single().InputEnabled; Run(0.1)) { }

        var button = PlayedGame.PlaceOf(Messages.Single().Object.Find<Button>()!);
        Stage.Pointer.Press(button);
        Run();
        Stage.Pointer.Release(button);
        Run(0.3);
    }

    protected static void Select(int level) =>
        EventManager.Instance.Notify(new LevelSelectedEvent(level, GameType.MainGame));

    protected static void Restart() =>
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));

    /// <summary>The last row has been seen to light up.</summary>
    protected static void Win() => EventManager.Instance.Notify(new CategoryRevealedEvent("FRUIT", false, 0));

    /// <summary>Drops a tile on another one that is not of its category, so that no row completes.</summary>
    protected static void Move()
    {
        var word = WordManager.Instance.visibleWords[0];
        var other = WordManager.Instance.visibleWords[^1];
        EventManager.Instance.Notify(new MoveMadeEvent());
        EventManager.Instance.Notify(new SwapWordsEvent(word, word, other, true));
    }

    /// <summary>The words as they lie, place by place.</summary>
    protected static int[] Order() =>
        [.. WordManager.Instance.BoardModel!.Cells.OrderBy(cell => cell.GridIndex).Select(cell => cell.SequenceIndex)];

    /// <summary>Writes down every event of a kind.</summary>
    protected List<T> Hear<T>()
    {
        var heard = new List<T>();
        EventManager.Instance.Subscribe(new Ear<T>(heard.Add));
        return heard;
    }
}
