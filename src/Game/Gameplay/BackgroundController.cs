namespace Lexora.Gameplay;

/// <summary>The landscape behind everything: that of the lobby, or that of the level's kind.</summary>
public sealed class BackgroundController : Component,
    IEventObserver<LevelLoadedEvent>, IEventObserver<ScreenTransitionCompletedEvent>
{
    private readonly SceneObject menuBackground = new("Lobby") { new Landscape(Mode.Normal, Horizon.Lobby) };

    /// <summary>Holds one landscape: each keeps a picture as large as the window.</summary>
    private readonly SceneObject gameplayBackgroundParent = new("Level");
    private Mode? shown;

    public static SceneObject Build()
    {
        var background = new BackgroundController();
        background.Show(Mode.Normal);
        return new("Background") { background, background.menuBackground, background.gameplayBackgroundParent };
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        Log.Info($"[BackgroundController] Level loaded: {loaded.level}");
        Show(LevelManager.Instance.CurrentMode);
    }

    public void OnNotify(ScreenTransitionCompletedEvent completed)
    {
        menuBackground.Active = completed.screen != ScreenType.Gameplay;
        gameplayBackgroundParent.Active = completed.screen == ScreenType.Gameplay;
    }

    protected override void OnEnabled() => EventManager.Instance.SubscribeAll(this);

    protected override void OnDisabled() => EventManager.Instance.UnsubscribeAll(this);

    private void Show(Mode mode)
    {
        if (mode == shown)
        {
            return;
        }

        shown = mode;
        foreach (var former in gameplayBackgroundParent.Children)
        {
            former.Destroy();
        }

        gameplayBackgroundParent.Add(new SceneObject("Landscape") { new Landscape(mode, Horizon.Board) });
    }
}
