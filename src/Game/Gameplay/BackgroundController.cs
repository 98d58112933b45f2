namespace Lexora.Gameplay;

/// <summary>The landscape behind everything: that of the lobby, or that of the level's kind.</summary>
public sealed class BackgroundController
    : Component,
        IEventObserver<LevelLoadedEvent>,
        IEventObserver<ScreenTransitionCompletedEvent>
{
    private const float OpeningTime = 0.25f;

    private readonly SceneObject menuBackground = new("Lobby")
    {
        new Group(),
        new Landscape(Mode.Normal, Horizon.Lobby),
    };

    /// <summary>The name on the splash. Whoever comes straight to the board sees the splash until the first level is there.</summary>
    private SceneObject? splashMark = WordMark.Build(WordMark.SplashHeight);

    /// <summary>Holds one landscape: each keeps a picture as large as the window.</summary>
    private readonly SceneObject gameplayBackgroundParent = new("Level");
    private Mode? shown;

    public static SceneObject Build()
    {
        var background = new BackgroundController();
        background.Show(Mode.Normal);
        background.menuBackground.Add(background.splashMark!);
        return new("Background") { background, background.gameplayBackgroundParent, background.menuBackground };
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        Log.Info($"[BackgroundController] Level loaded: {loaded.level}");
        Show(LevelManager.Instance.CurrentMode);
        if (splashMark != null)
        {
            Tween.Fade(
                menuBackground.Get<Group>()!,
                0,
                OpeningTime,
                completed: () => SetLobbyVisible(false),
                target: this
            );
        }
    }

    public void OnNotify(ScreenTransitionCompletedEvent completed)
    {
        var isBoard = completed.screen == ScreenType.Gameplay;
        gameplayBackgroundParent.Active = isBoard;
        if (!isBoard || splashMark == null)
        {
            Tween.Kill(this);
            SetLobbyVisible(!isBoard);
        }
    }

    private void SetLobbyVisible(bool isShown)
    {
        splashMark?.Destroy();
        splashMark = null;
        menuBackground.Get<Group>()!.Alpha = 1;
        menuBackground.Active = isShown;
    }

    private void Show(Mode mode)
    {
        if (mode == shown)
        {
            return;
        }

        shown = mode;
        foreach (var previous in gameplayBackgroundParent.Children)
        {
            previous.Destroy();
        }

        gameplayBackgroundParent.Add(new SceneObject("Landscape") { new Landscape(mode, Horizon.Board) });
        if (mode == Mode.Season)
        {
            gameplayBackgroundParent.Add(SeasonEventScreen.BoardForeground());
        }
    }
}
