namespace Lexora.Popups;

/// <summary>Shows the rewards of a completed level and leads to the next one or to the lobby.</summary>
public sealed partial class LevelCompletePopup : LevelEndPopup
{
    private readonly LevelCompletePopCoinHandler coinHandler = new();
    private readonly LevelCompletePopEnergyHandler energyHandler = new();
    private bool _isCollectCoinsButtonClicked;
    private bool _isContinueClicked;

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    private static GameType GameType => GameManager.Instance.CurrentGameType;

    /// <summary>
    /// The player's level in the main game. Until the win is processed, this is still the level just won.
    /// </summary>
    private static int MainLevel => LevelManager.CurrentLevelIndex(GameType.MainGame);

    public override void AppearSound() =>
        AudioService.PlaySFX(
            LevelManager.Instance.GetCurrentLevelType() switch
            {
                LevelType.Emoji => "emoji_level_complete",
                LevelType.Color => "color_level_complete",
                _ => "level_complete_appear",
            }
        );

    /// <summary>Escape does the same as the Collect button or, if that is hidden, the Continue button.</summary>
    public override void OnSystemBackHandler()
    {
        if (!InputEnabled)
        {
            return;
        }

        if (collectCoinsBtn.Active)
        {
            OnCollectCoinsButtonClicked();
        }
        else
        {
            OnContinueClicked();
        }
    }

    public void OnCollectCoinsButtonClicked()
    {
        if (!_isCollectCoinsButtonClicked)
        {
            _isCollectCoinsButtonClicked = true;
            animator.Trigger(CONTINUE);
            Log.Info("[LevelOverFlow] OnCollectCoinsButtonClicked");
        }
    }

    public void OnContinueClicked()
    {
        Log.Info("[LevelOverFlow] OnContinueClicked");
        if (_isContinueClicked)
        {
            return;
        }

        _isContinueClicked = true;
        InputLocked(true);
        var wonLevel = MainLevel - 1;
        if (GameType == GameType.MainGame && RatingService.Instance.CanShowRating(wonLevel))
        {
            Run(token => AskForRating(wonLevel, token));
            return;
        }

        AdsManager.Instance.LevelCompleted(LevelManager.CurrentLevelIndex(GameType), GameType, _ => Disappear());
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        _isCollectCoinsButtonClicked = _isContinueClicked = false;
        LevelCompleteRewardHandler.Instance.Refresh();
        ShowTitle(GameMode.Current.TitleKey);
        Numbers.SendUserProperty(UserPropertyKeys.CurrentPopup, "level_complete");
        ShowQuote();
        animator.Set(COINS, LevelCompleteRewardHandler.Instance.TotalBaseReward > 0);
        coinHandler.Initialize(() =>
        {
            // Hide the button that collects the coins, because doubled coins are collected automatically.
            collectCoinsBtn.Active = false;
            animator.Reset(REWARDED_AD);
            animator.Trigger(REWARDED_AD);
        });
        energyHandler.Initialize(animator);
        animator.Set(
            CLICK_NEXT,
            GameType == GameType.MainGame
                && Settings.ContinueButtonBehaviour switch
                {
                    ContinueButtonBehaviour.ShowEveryLevel => true,
                    ContinueButtonBehaviour.ShowInLastLevelBeforeLobby => MainLevel == Settings.SkipLobbyUntilLevel,
                    _ => false,
                }
        );
        ShowButtons();
    }

    /// <summary>Opens the next level or the lobby. The popup closes once the transition covers the screen.</summary>
    protected override void Disappear()
    {
        Log.Info("[LevelOverFlow] Disappear");
        LevelsRepositoryService.Instance.GetLevelTypeAroundAsync(MainLevel).Forget();
        if (GameType == GameType.MainGame && MainLevel < Settings.SkipLobbyUntilLevel)
        {
            Log.Info("[LevelOverFlow] Disappear: Move to next level");
            PlayButton.LevelToLoad = MainLevel;
            EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.Gameplay, playAnimation: true));
        }
        else
        {
            Log.Info("[LevelOverFlow] Disappear: Move to menu");
            EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.MainMenu, playAnimation: true));
        }
    }

    /// <summary>Opens the rating popup as soon as the last coins have reached the player's balance.</summary>
    /// <param name="wonLevel">
    /// The level just won. The player's level can change during the wait, because of progress on another device.
    /// </param>
    private async Task AskForRating(int wonLevel, CancellationToken token)
    {
        await Frame.Until(() => !coinHandler.AreCoinsFlying, token);
        if (RatingService.Instance.RequestRating(wonLevel, Disappear))
        {
            // Hide the card, because the rating popup replaces it.
            animator.Trigger(HIDE);
        }
        else
        {
            Disappear();
        }
    }

    /// <summary>Called after the opening animation, and after the coins have been collected.</summary>
    private void OnAppearAnimationComplete()
    {
        if (!animator.IsSet(CLICK_NEXT))
        {
            animator.Trigger(DISAPPEAR);
        }
        else if (animator.IsSet(COINS))
        {
            reward.Active = collectCoinsBtn.Active = coinHandler.adCoinButtonObject.Active = false;
            continueButton.Active = true;
            animator.CrossFade(GoingOn, 0);
        }
    }
}
