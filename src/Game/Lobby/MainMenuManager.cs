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
        ComeAnew(isInitialLoad);
        if (!IsCovered)
        {
            AnalyticsHelpers.SendScreenShownAnalyticsEvent(TransitionScreenType.Lobby, "");
        }

        Return();
        StartPopUpFlow();
    }

    /// <summary>Whether the window stands there from which the last level was begun, and not the lobby.</summary>
    private bool IsCovered =>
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
    public void ShowWhatIsDue()
    {
        if (mainMenu.Active && mainMenu.Get<Group>()!.Interactable && popUpFlow is not { IsRunning: true })
        {
            StartPopUpFlow();
        }
    }

    /// <summary>What has come just now has its turn when all is done that the lobby tells of already.</summary>
    public void ShowNext() =>
        Run(async _ =>
        {
            await Until(() => popUpFlow is not { IsRunning: true });
            ShowWhatIsDue();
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
        LevelsRepositoryService.Instance.OnInitialized += LevelsChanged;
        PlayerSave.OnNewerSave += ShowNewer;
        Object.Stage!.FocusChanged += OnApplicationFocus;
        Object.Stage.Reopened += FollowLink;
        Object.Stage.Resized += ShowNextGift;
    }

    protected override void OnStarted() => Run(FollowCalendar);

    protected override void OnDisabled()
    {
        LevelsRepositoryService.Instance.OnInitialized -= LevelsChanged;
        PlayerSave.OnNewerSave -= ShowNewer;
        Object.Stage!.FocusChanged -= OnApplicationFocus;
        Object.Stage.Reopened -= FollowLink;
        Object.Stage.Resized -= ShowNextGift;
    }

    /// <summary>The player has come here, or back to the window. Much may have changed meanwhile.</summary>
    private void Return()
    {
        hasReturned = true;
        EventCalendar.Instance.Ask(ShowNext);
    }

    /// <summary>Another language has other levels, and hard ones in other places.</summary>
    private void LevelsChanged()
    {
        if (mainMenu.Active)
        {
            BuildPath();
        }
    }

    /// <summary>The player has come further on another device.</summary>
    private void ShowNewer()
    {
        LevelsChanged();
        Run(async token =>
        {
            await PopUpsManager.AllClosed(token);
            if (mainMenu.Active && !PlayButton.LevelStartInProgress)
            {
                ComeAnew(isFirst: false);
                ShowNext();
            }
        });
    }

    /// <summary>
    /// The doors look after themselves whenever the lobby comes, and whoever turned back before it had gone finds a play button that
    /// waits for a press again.
    /// </summary>
    private void ComeAnew(bool isFirst)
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
            Return();
            ShowWhatIsDue();
        }
    }

    private void FollowLink(string link) => ShowNext();
}
