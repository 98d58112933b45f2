using Lexora.Game.Tests.Save;
using Lexora.Gameplay;
using Lexora.Gameplay.Grid;
using Lexora.Managers;
using Lexora.Observer;
using Lexora.Services;

namespace Lexora.Game.Tests.LevelFlow;

/// <summary>The game from a started level to a won one, with the shipped levels and without anything to see.</summary>
public abstract class FlowTest : SaveTest
{
    protected static LevelManager Levels => LevelManager.Instance;

    protected static GameManager Game => GameManager.Instance;

    /// <summary>Starts the game as far as a level needs it, with what the last run has left.</summary>
    protected void StartGame()
    {
        Start();
        Stage.Open(new Scene("Gameplay")
        {
            new SceneObject("Canvas") { Box.Canvas(), GridController.Build() },
            new SaveManager { Enabled = true }, new GameManager(), new LevelManager(), new EnergyManager(), new WordManager(), new CategoryManager(),
        });
        Finish(LevelsRepositoryService.Instance.InitializeLevelsRepository());
        Run();
    }

    /// <summary>Runs frames until work on other threads is done too.</summary>
    protected void Finish(Task work)
    {
        for (var patience = 0; !work.IsCompleted && patience < 5000; patience++)
        {
            Run();
            Thread.Sleep(1);
        }

        work.GetAwaiter().GetResult();
    }

    protected static void Select(int level) => EventManager.Instance.Notify(new LevelSelectedEvent(level, GameType.MainGame));

    /// <summary>Writes down every event of a kind.</summary>
    protected List<T> Hear<T>()
    {
        var ear = new Ear<T>();
        EventManager.Instance.Subscribe(ear);
        return ear.Heard;
    }

    private sealed class Ear<T> : IEventObserver<T>
    {
        public List<T> Heard { get; } = [];

        public void OnNotify(T eventData) => Heard.Add(eventData);
    }
}
