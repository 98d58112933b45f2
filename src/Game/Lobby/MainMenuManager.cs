namespace Lexora.UI;

/// <summary>The place to come home to: the way so far, the way ahead, and the next level.</summary>
public sealed partial class MainMenuManager
    : Component,
        IEventObserver<LevelStartedEvent>,
        IEventObserver<LevelCompletedEvent>,
        IEventObserver<LanguageChangedEvent>,
        IEventObserver<ScreenTransitionEvent>,
        IEventObserver<LevelUnlockAnimCompleted>
{
    /// <summary>The kind of play that the player comes from.</summary>
    private GameType lastGameType;

    /// <summary>Whether no level was played yet since the start.</summary>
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

    /// <summary>Whether the window stands there from which the last level was begun, and not the lobby.</summary>
    private bool IsCoveredByEventWindow =>
        lastGameType switch
        {
            GameType.SeasonEvent => SeasonEventManager.Instance.HasWindow,
            GameType.DailyChallenge => DailyChallengeManager.Instance.JustCompletedChallenge,
            _ => false,
        };

    public void Hide() => mainMenu.Active = false;

    /// <summary>The word mark makes room for the doors, or takes it back.</summary>
    public void RefreshLogo()
    {
        if (ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby && animator.IsSet(LOGO) != IsLogoShown)
        {
            Appear(isFirst: false);
        }
    }

    /// <summary>Something may have come that the lobby tells of.</summary>
    public void ShowPendingPopUps()
    {
        if (mainMenu.Active && mainMenu.Get<Group>()!.Interactable && popUpFlow is not { IsRunning: true })
        {
            StartPopUpFlow();
        }
    }

    /// <summary>What has come just now has its turn when all is done that the lobby tells of already.</summary>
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

    public void OnNotify(LevelStartedEvent started) =>
        (isInitialLoad, playAnimation, lastGameType) = (false, false, started.gameType);

    /// <summary>The path has moved on, once for each win.</summary>
    public void OnNotify(LevelUnlockAnimCompleted unlocked) => playAnimation = false;

    public void OnNotify(LevelCompletedEvent completed)
    {
        (isInitialLoad, lastGameType) = (false, completed.gameType);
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

    /// <summary>Whoever leaves for a level must not be followed there.</summary>
    public void OnNotify(ScreenTransitionEvent transition)
    {
        if (transition.screen != ScreenType.MainMenu)
        {
            popUpFlow?.Stop();
        }
    }

    protected override void OnEnabled()
    {
        LevelsRepositoryService.Instance.OnInitialized += OnLevelsChanged;
        PlayerSave.OnNewerSave += ShowNewerSave;
        Object.Stage!.FocusChanged += OnApplicationFocus;
        Object.Stage.Reopened += OnLinkOpened;
        Object.Stage.Resized += ShowNextGift;
    }

    protected override void OnStarted() => Run(WatchEventCalendar);

    protected override void OnDisabled()
    {
        LevelsRepositoryService.Instance.OnInitialized -= OnLevelsChanged;
        PlayerSave.OnNewerSave -= ShowNewerSave;
        Object.Stage!.FocusChanged -= OnApplicationFocus;
        Object.Stage.Reopened -= OnLinkOpened;
        Object.Stage.Resized -= ShowNextGift;
    }

    /// <summary>The player has come here, or back to the window. Much may have changed meanwhile.</summary>
    private void OnReturned()
    {
        hasReturned = true;
        EventCalendar.Instance.RequestUpdateIfDue(QueuePendingPopUps);
    }

    /// <summary>Another language has other levels, and hard ones in other places.</summary>
    private void OnLevelsChanged()
    {
        if (mainMenu.Active)
        {
            BuildPath();
        }
    }

    /// <summary>The player has come further on another device.</summary>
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
    /// The doors look after themselves whenever the lobby comes, and whoever turned back before it had gone finds a play button that
    /// waits for a press again.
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
