using Lexora.Game.Tests.Save;

namespace Lexora.Game.Tests.LevelFlow;

/// <summary>Base class of tests that play shipped levels from start to win without drawing them.</summary>
public abstract class FlowTest : SaveTest, IDisposable
{
    public new void Dispose()
    {
        LevelServer.Close();
        base.Dispose();
    }

    protected static LevelManager Levels => LevelManager.Instance;

    /// <summary>The open popups.</summary>
    protected IEnumerable<PopUp> PopUps => Stage.FindAll<PopUp>();

    protected static GameManager Game => GameManager.Instance;

    /// <summary>Starts the parts of the game that a level needs. Keeps the save of an earlier start.</summary>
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

    /// <summary>Presses the first button of the open popup and waits until the popup has closed.</summary>
    protected void AnswerMessage()
    {
        Run(0.3);
        for (; !PopUps.Single().InputEnabled; Run(0.1)) { }

        var button = TestGame.PositionOf(PopUps.Single().Object.Find<Button>()!);
        Stage.Pointer.Press(button);
        Run();
        Stage.Pointer.Release(button);
        Run(0.3);
    }

    protected static void Select(int level) =>
        EventManager.Instance.Notify(new LevelSelectedEvent(level, GameType.MainGame));

    protected static void Restart() =>
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));

    /// <summary>Simulates the reveal of the last category, which wins the level.</summary>
    protected static void Win() => EventManager.Instance.Notify(new CategoryRevealedEvent("FRUIT", false, 0));

    /// <summary>Swaps two tiles of different categories, so that no row is completed.</summary>
    protected static void Move()
    {
        var word = WordManager.Instance.visibleWords[0];
        var other = WordManager.Instance.visibleWords[^1];
        EventManager.Instance.Notify(new MoveMadeEvent());
        EventManager.Instance.Notify(new SwapWordsEvent(word, word, other, true));
    }

    /// <summary>Returns the sequence index of the word in each cell of the board, ordered by grid index.</summary>
    protected static int[] Order() =>
        [.. WordManager.Instance.BoardModel!.Cells.OrderBy(cell => cell.GridIndex).Select(cell => cell.SequenceIndex)];

    /// <summary>Records every event of a type.</summary>
    protected List<T> Record<T>()
    {
        var heard = new List<T>();
        EventManager.Instance.Subscribe(new EventListener<T>(heard.Add));
        return heard;
    }
}
