namespace Lexora.UI;

/// <summary>Manages the lobby with the level path, the play button and the buttons of other features.</summary>
public sealed partial class MainMenuManager
    : Component,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<LevelCompletedEvent>,
        IEventObserver<LanguageChangedEvent>,
        IEventObserver<ScreenTransitionEvent>,
        IEventObserver<LevelUnlockAnimCompleted>
{
    /// <summary>The game mode of the last level that was started or won.</summary>
    private GameType lastGameType;

    /// <summary>Whether no level has been started since the game was opened.</summary>
    private bool isInitialLoad = true;

    public void Show()
    {
        Reload(isInitialLoad);
        if (!IsCoveredByEventWindow)
        {
            AnalyticsHelpers.SendScreenShownAnalyticsEvent(TransitionScreenType.Lobby, "");
        }

        OnReturned();
        StartPopUpFlow();
    }

    /// <summary>
    /// Whether the window of an event or the calendar opens instead of the lobby, because the last level was started
    /// there.
    /// </summary>
    private bool IsCoveredByEventWindow =>
        lastGameType switch
        {
            GameType.SeasonEvent => SeasonEventManager.Instance.HasWindow,
            GameType.DailyChallenge => DailyChallengeManager.Instance.JustCompletedChallenge,
            _ => false,
        };

    public void Hide() => mainMenu.Active = false;

    /// <summary>Shows or hides the logo when a lobby button appears or disappears.</summary>
    public void RefreshLogo()
    {
        if (ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby && animator.IsSet(LOGO) != IsLogoShown)
        {
            Appear(isFirst: false);
        }
    }

    /// <summary>Opens the popups that the lobby shows automatically, unless it is already doing so.</summary>
    public void ShowPendingPopUps()
    {
        if (mainMenu.Active && mainMenu.Get<Group>()!.Interactable && popUpFlow is not { IsRunning: true })
        {
            StartPopUpFlow();
        }
    }

    /// <summary>
    /// Waits until the lobby has shown the current automatic popups, and then checks for further ones.
    /// </summary>
    public void QueuePendingPopUps() =>
        Run(async _ =>
        {
            await Until(() => popUpFlow is not { IsRunning: true });
            ShowPendingPopUps();
        });

    public void LoadLevelSelectScreen() => levelSelectScreen.Show();

    public void OnSettingButtonClicked()
    {
        PopUpsManager.ShowPopUp(PopUpType.Settings);
        AnalyticsHelpers.SendScreenShownAnalyticsEvent(TransitionScreenType.Settings, "");
    }

    public void OnNotify(LevelStartedEvent started)
    {
        isInitialLoad = false;
        playAnimation = false;
        lastGameType = started.gameType;
    }

    /// <summary>Marks the level path's animation as finished, so that it plays only once per won level.</summary>
    public void OnNotify(LevelUnlockAnimCompleted unlocked) => playAnimation = false;

    public void OnNotify(LevelCompletedEvent completed)
    {
        isInitialLoad = false;
        lastGameType = completed.gameType;
        playAnimation |= completed.gameType == GameType.MainGame;
    }

    public void OnNotify(LanguageChangedEvent changed)
    {
        if (ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby)
        {
            Appear(isFirst: false);
            if (popUpFlow is not { IsRunning: true })
            {
                StartPopUpFlow(isAfterChangeOfLanguage: true);
            }
        }
    }

    /// <summary>Stops opening automatic popups when the player leaves the lobby.</summary>
    public void OnNotify(ScreenTransitionEvent transition)
    {
        if (transition.screen != ScreenType.MainMenu)
        {
            popUpFlow?.Stop();
        }
    }

    protected override void OnEnabled()
    {
        var levels = LevelsRepositoryService.Instance;
        var stage = Object.Stage!;
        Subscribe(OnLevelsChanged, on => levels.OnInitialized += on, off => levels.OnInitialized -= off);
        Subscribe(ShowNewerSave, on => PlayerSave.OnNewerSave += on, off => PlayerSave.OnNewerSave -= off);
        Subscribe(OnApplicationFocus, on => stage.FocusChanged += on, off => stage.FocusChanged -= off);
        Subscribe(OnLinkOpened, on => stage.Reopened += on, off => stage.Reopened -= off);
        Subscribe(OnResized, on => stage.Resized += on, off => stage.Resized -= off);
        PlaceLobbyButtons();
    }

    protected override void OnStarted() => Run(WatchEventCalendar);

    private void OnResized()
    {
        PlaceLobbyButtons();
        ShowNextGift();
    }

    /// <summary>Called when the player returns to the lobby or to the window.</summary>
    private void OnReturned()
    {
        hasReturned = true;
        EventCalendar.Instance.RequestUpdateIfDue(QueuePendingPopUps);
    }

    /// <summary>Rebuilds the path, because the level types differ between languages.</summary>
    private void OnLevelsChanged()
    {
        if (mainMenu.Active)
        {
            BuildPath();
        }
    }

    /// <summary>Updates the lobby after progress from another device has been merged.</summary>
    private void ShowNewerSave()
    {
        OnLevelsChanged();
        Run(async token =>
        {
            await PopUpsManager.WhenAllClosed(token);
            if (mainMenu.Active && !PlayButton.LevelStartInProgress)
            {
                Reload(isFirst: false);
                QueuePendingPopUps();
            }
        });
    }

    /// <summary>
    /// Rebuilds the lobby. Deactivating and activating it makes the lobby buttons update, and resets the play button if
    /// the player returned before the transition to a level had ended.
    /// </summary>
    private void Reload(bool isFirst)
    {
        mainMenu.Active = false;
        mainMenu.Active = true;
        Appear(isFirst);
        BuildPath();
    }

    private void OnApplicationFocus(bool focused)
    {
        if (focused)
        {
            OnReturned();
            ShowPendingPopUps();
        }
    }

    private void OnLinkOpened(string link) => QueuePendingPopUps();
}
