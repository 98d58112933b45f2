namespace Lexora.Gameplay;

/// <summary>Shows the background landscape of the lobby or of the current level type.</summary>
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

    /// <summary>
    /// The logo of the splash screen, which stays visible until the first level has loaded if the game starts on the
    /// board. Null after that.
    /// </summary>
    private SceneObject? splashLogo = WordMark.Build(WordMark.SplashHeight);

    /// <summary>
    /// Contains the landscape of the current level type only, because each landscape caches an image as large as the
    /// window.
    /// </summary>
    private readonly SceneObject gameplayBackgroundParent = new("Level");
    private Mode? currentMode;

    public static SceneObject Build()
    {
        var background = new BackgroundController();
        background.Show(Mode.Normal);
        background.menuBackground.Add(background.splashLogo!);
        return new("Background") { background, background.gameplayBackgroundParent, background.menuBackground };
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        Log.Info($"[BackgroundController] Level loaded: {loaded.level}");
        Show(LevelManager.Instance.CurrentMode);
        if (splashLogo != null)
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
        if (!isBoard || splashLogo == null)
        {
            Tween.Kill(this);
            SetLobbyVisible(!isBoard);
        }
    }

    private void SetLobbyVisible(bool isVisible)
    {
        splashLogo?.Destroy();
        splashLogo = null;
        menuBackground.Get<Group>()!.Alpha = 1;
        menuBackground.Active = isVisible;
    }

    private void Show(Mode mode)
    {
        if (mode == currentMode)
        {
            return;
        }

        currentMode = mode;
        foreach (var previous in gameplayBackgroundParent.Children)
        {
            previous.Destroy();
        }

        gameplayBackgroundParent.Add(
            mode == Mode.Season
                ? SeasonBoardScenery.Build()
                : new SceneObject("Landscape") { new Landscape(mode, Horizon.Board) }
        );
    }
}
