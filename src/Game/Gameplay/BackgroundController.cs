using Lexora.Engine;
using Lexora.Kit;
using Lexora.Managers;
using Lexora.Observer;
using OrreryGames.Utils;

namespace Lexora.Gameplay;

/// <summary>The landscape behind everything: that of the lobby, or that of the level's kind.</summary>
public sealed class BackgroundController : Component, IEventObserver<LevelLoadedEvent>, IEventObserver<ScreenTransitionCompletedEvent>
{
    private readonly SceneObject menuBackground = new("Lobby") { new Landscape(Mode.Normal, Horizon.Lobby) };
    private readonly SceneObject gameplayBackgroundParent = new("Levels");

    public static SceneObject Build()
    {
        var background = new BackgroundController();
        foreach (var mode in Mode.OfLevels)
        {
            background.gameplayBackgroundParent.Add(new SceneObject("Landscape") { new Landscape(mode, Horizon.Board) });
        }

        background.gameplayBackgroundParent.EnableChild(0);
        background.gameplayBackgroundParent.Active = false;
        return new("Background") { background, background.menuBackground, background.gameplayBackgroundParent };
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        Log.Info($"[BackgroundController] Level loaded: {loaded.level}");
        gameplayBackgroundParent.EnableChild((int)LevelManager.Instance.GetCurrentLevelModeUI(levelComplete: false));
    }

    public void OnNotify(ScreenTransitionCompletedEvent completed)
    {
        menuBackground.Active = completed.screen != ScreenType.Gameplay;
        gameplayBackgroundParent.Active = completed.screen == ScreenType.Gameplay;
    }

    protected override void OnEnabled()
    {
        EventManager.Instance.Subscribe<LevelLoadedEvent>(this);
        EventManager.Instance.Subscribe<ScreenTransitionCompletedEvent>(this);
    }

    protected override void OnDisabled()
    {
        EventManager.Instance.Unsubscribe<LevelLoadedEvent>(this);
        EventManager.Instance.Unsubscribe<ScreenTransitionCompletedEvent>(this);
    }
}
