namespace Lexora.Transition;

/// <summary>Switches between the main screens. An animation can cover the change.</summary>
public sealed class ScreenTransitionManager
    : Component,
        IEventObserver<ScreenTransitionEvent>,
        IEventObserver<LevelLoadedEvent>,
        IEventObserver<LevelErrorEvent>
{
    private bool isLevelAwaited;

    /// <summary>
    /// The current main screen. The lobby and the board become the current screen after all observers of
    /// <see cref="ScreenTransitionCompletedEvent"/> were notified, a bonus level before that.
    /// </summary>
    public static TransitionScreenType CurrentScreen { get; private set; }

    public required MainMenuManager mainMenuScreen { get; init; }

    public required GameplayController gameplayScreen { get; init; }

    public required TransitionScreen transitionScreen { get; init; }

    public void OnNotify(ScreenTransitionEvent transition)
    {
        var (screen, isCovered) = transition;
        Log.Info($"[LevelOverFlow] OnNotify: {screen} {isCovered}");
        isLevelAwaited = false;
        transitionScreen.TargetMode = screen switch
        {
            ScreenType.Gameplay => Mode.Of(GameMode.Current.NextLevelMode),
            ScreenType.MainMenu => GameMode.Current is SeasonEventMode ? Mode.Season : Mode.Normal,
            _ => null,
        };
        if (!isCovered && screen != ScreenType.BonusLevel)
        {
            Switch(screen, isCovered);
            return;
        }

        // Fade out the music while the cover rises, because it stops at once when the next track starts.
        AudioService.Instance.FadeOutBefore(GetMusicName(screen), TransitionScreen.CoverTime);
        if (screen == ScreenType.MainMenu)
        {
            transitionScreen.Show(() => Switch(screen, isCovered));
        }
        else
        {
            transitionScreen.ShowAndHold(() => Switch(screen, isCovered));
        }
    }

    public void OnNotify(LevelLoadedEvent loaded) => Uncover();

    public void OnNotify(LevelErrorEvent error) => Uncover();

    /// <summary>
    /// Opens the first screen. New players start on the board. So do players who closed the game after winning a level
    /// but before the win was shown. In the lobby, they could change the language, which would discard the won level.
    /// </summary>
    protected override void OnStarted()
    {
        CurrentScreen = TransitionScreenType.Lobby;
        var isNew =
            !FTUEManager.Instance.skipFTUE
            && ConfigController.Instance.GetConfig<GameplaySettings>().SkipLobbyUntilLevel >= SaveManager.CurrentLevel;
        var isWon =
            SaveManager.Instance.GetBoardState(GameType.MainGame) is { isWon: true } board
            && board.level == SaveManager.CurrentLevel;
        EventManager.Instance.Notify(
            new ScreenTransitionEvent(isNew || isWon ? ScreenType.Gameplay : ScreenType.MainMenu, playAnimation: false)
        );
    }

    private static string GetMusicName(ScreenType nextScreen)
    {
        var isHard =
            nextScreen == ScreenType.Gameplay
            && GameMode.Current.NextLevelMode == LevelModeUI.Hard
            && ConfigController.Instance.GetConfig<GameplaySettings>().HardLevelsEnabled;
        return AudioService.GetMusicNameForDifficulty(isHard ? LevelDifficultyState.Hard : LevelDifficultyState.Normal);
    }

    private void Switch(ScreenType screen, bool isCovered)
    {
        Log.Info($"[LevelOverFlow] OnTransitionCallback: {screen}");
        var current = TransitionScreenType.BonusLevel;
        switch (screen)
        {
            case ScreenType.MainMenu:
                current = TransitionScreenType.Lobby;
                AudioService.Instance.PlayMusic("background_music");
                mainMenuScreen.Show();
                gameplayScreen.Hide();
                break;
            case ScreenType.Gameplay:
                current = TransitionScreenType.Gameplay;
                mainMenuScreen.Hide();
                isLevelAwaited = isCovered;
                gameplayScreen.Show();
                break;
            default:
                mainMenuScreen.Hide();
                break;
        }

        Numbers.SendUserProperty(UserPropertyKeys.CurrentScreen, current.ToAnalyticsString());
        if (screen == ScreenType.BonusLevel)
        {
            CurrentScreen = current;
            EventManager.Instance.Notify(new ScreenTransitionCompletedEvent(screen));
            return;
        }

        EventManager.Instance.Notify(new ScreenTransitionCompletedEvent(screen));
        CurrentScreen = current;
    }

    /// <summary>Ends the transition when the level has been loaded or has failed to load.</summary>
    private void Uncover()
    {
        if (isLevelAwaited)
        {
            isLevelAwaited = false;
            transitionScreen.Hide();
        }
    }
}
