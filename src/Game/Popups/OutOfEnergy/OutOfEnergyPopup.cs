/*
 * Runs the choice a player faces when the moves run out: leave, restart, or get extra moves for
 * free, for an ad or for coins. Each activation calls Initialize, which picks the coin mode and
 * updates the view, and then reports that the popup was shown. Home and restart pass through
 * TryConfirm before they act. The other choices end in Continue, which closes with its own
 * animation. Ad and coin results arrive in callbacks, where a failure refreshes the popup and
 * leaves it open for another choice.
 */
namespace Lexora.Popups;

/// <summary>
/// Offers additional moves when the player has none left: for free the first time, later for watching an ad or for
/// coins.
/// </summary>
public sealed partial class OutOfEnergyPopup : PopUp, IEventObserver<RewardedAdLoadedEvent>
{
    /// <summary>
    /// Price that CoinsCost falls back to when the coin economy is on but there is no revive
    /// controller.
    /// </summary>
    private const int DefaultCost = 100;

    /// <summary>How often the player has pressed the home or restart button since the popup opened.</summary>
    private int popUpPhase;
    /// <summary>
    /// Taken from EconomyManager in Initialize, so an unlock while the popup is open has no effect
    /// until Initialize runs again.
    /// </summary>
    private bool useCoinEconomy;
    private ReviveController? reviveController;

    /// <summary>
    /// Makes the base class ignore early clicks and lock buttons with a price, even when the
    /// presentation queue isn't showing automatic popups.
    /// </summary>
    protected override bool OpensAutomatically => true;

    private static GameType GameType => GameManager.Instance.CurrentGameType;

    private EnergySystemSettings Settings => ConfigController.ConfigNullChecker(ref field);

    private AdAllowance Ads => field ??= new MovesAdAllowance(Settings);

    private static int ExtraMoves => EnergyManager.Instance.ExtraMoves;

    private bool CoinsEnabled => useCoinEconomy || Settings.CoinsPayment;

    /// <summary>
    /// In the coin economy the price comes from the revive controller, or is 100 without one;
    /// otherwise Settings.CoinPrice applies.
    /// </summary>
    private int CoinsCost =>
        useCoinEconomy ? reviveController?.GetCurrentReviveCost() ?? DefaultCost : Settings.CoinPrice;

    /// <summary>Does nothing, because the player has to choose one of the options.</summary>
    public override void OnSystemBackHandler() { }

    public override void AppearSound() => AudioService.PlaySFX("out_of_energy");

    /// <summary>
    /// Runs at each activation through OnEnabled. An extra call would raise the saved out-of-energy
    /// count by another 1 and forget earlier home or restart presses.
    /// </summary>
    public override void Initialize()
    {
        base.Initialize();
        useCoinEconomy = EconomyManager.Instance.IsFeatureUnlocked();
        if (useCoinEconomy)
        {
            // A closed popup is reused, so the controller is added once and kept for later
            // openings.
            reviveController ??= Object.Add(new ReviveController());
            reviveController.OnInsufficientCoins = reviveController.OpenShopForInsufficientCoins;
        }

        if (CoinsEnabled)
        {
            Ads.Refill();
        }

        popUpPhase = 0;
        SaveManager.IncrementOutOfEnergyInLevel(GameType, 1);
        Refresh();
    }

    public void OnHomeButtonClicked()
    {
        if (TryConfirm(homeButton, LocallyKeys.ARE_YOU_SURE))
        {
            Report(OutOfEnergyPopUpTapType.Home);
            EventManager.Instance.Notify(new HomeButtonClickedEvent());
            EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.MainMenu, playAnimation: true));
            // Closing comes after the transition request, because StartClosing keeps the popup
            // visible if a transition cover is already rising.
            Close();
        }
    }

    public void OnRestartLevelClicked()
    {
        if (TryConfirm(restartLevel, RestartTooltip.RestartQuestion))
        {
            Report(OutOfEnergyPopUpTapType.Restart);
            Close();
            EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.OutOfEnergy, GameType));
        }
    }

    /// <summary>
    /// Grants the moves at once, with a callback that records no coins or purchased moves, unlike
    /// the coin purchase.
    /// </summary>
    public void OnFreeEnergyClicked()
    {
        SaveManager.IsFirstOutOfMovesCompleted = true;
        Report(OutOfEnergyPopUpTapType.FreeEnergy);
        EnergyManager.Instance.Refill(GameType, ExtraMoves, static _ => { });
        Continue();
    }

    public void OnWatchAdClicked()
    {
        // Create the analytics report before the ad. Afterwards, it would already include the additional moves.
        var choice = Describe(OutOfEnergyPopUpTapType.WatchAdEnergy);
        if (useCoinEconomy && reviveController != null)
        {
            reviveController.ReviveWithAd(isWatched => HandleReviveWithAdCallback(isWatched, choice));
        }
        else
        {
            // Any status other than Success counts as a failed ad.
            AdsManager.Instance.OutOfEnergyButtonClicked(status =>
                HandleReviveWithAdCallback(status == AdStatus.Success, choice)
            );
        }
    }

    public void OnPurchaseEnergyClicked()
    {
        // Reported on the click, before the result is known, whereas the ad choice is reported
        // only after success.
        Report(OutOfEnergyPopUpTapType.PurchaseEnergy);
        if (useCoinEconomy && reviveController != null)
        {
            reviveController.ReviveWithCoins(HandlePurchaseMovesWithCoinsCallback);
        }
        else
        {
            Log.Warning("OutOfEnergyPopup: Coin purchase not implemented for legacy mode");
        }
    }

    public void PlayEnergyIncreaseSound() => AudioService.PlaySFX("energy_add_click");

    public void OnNotify(RewardedAdLoadedEvent loaded) => Refresh();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Get<Group>()!.BlocksPointer = true;
        Initialize();
        AnalyticsHelpers.Send<PreFailPopUpShownAnalyticsEvent, PreFailPopUpShownEventData>(
            Describe<PreFailPopUpShownEventData>
        );
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        // Initialize sets this handler again at the next opening.
        reviveController?.OnInsufficientCoins = null;
    }

    private bool TryConfirm(SceneObject button, string question)
    {
        var isSure = tooltip.TryConfirm(button.Get<Button>()!, question);
        // Counts the confirming press too, so a report sent after a confirmed press sees at least
        // 1.
        popUpPhase++;

        // Don't interrupt the opening animation, or the buttons with a price would stay locked.
        if (!isSure && !IsOpening)
        {
            PopUpAnimator!.Trigger(RESTART_HOME_ANIMATION_TRIGGER);
        }

        return isSure;
    }

    /// <summary>
    /// Doesn't call Refill, because the ad flow has already added the moves by the time it reports
    /// success.
    /// </summary>
    private void HandleReviveWithAdCallback(bool success, PreFailPopUpActionEventData choice)
    {
        if (!success)
        {
            Refresh();
            return;
        }

        Report(choice);
        Continue();
    }

    private void HandlePurchaseMovesWithCoinsCallback(bool success, int chargedCost)
    {
        if (!success)
        {
            Refresh();
            return;
        }

        // Read once, so that the granted and the recorded number agree. For 5 moves at 100 coins,
        // the callback adds 5 and 100 to the attempt's totals.
        var moves = ExtraMoves;
        EnergyManager.Instance.Refill(GameType, moves, added =>
        {
            added.addEnergyCoinsInLevelAttempt += moves;
            added.energyCoinsSpentInLevelAttempt += chargedCost;
        });
        Continue();
    }

    /// <summary>Closes the popup and continues the level.</summary>
    private void Continue()
    {
        GameManager.Input.ReleaseAll();
        FlyToCounter();
        // Does nothing if the popup is already closing.
        StartClosing(CONTINUE_ANIMATION_TRIGGER);
    }

    private void Report(OutOfEnergyPopUpTapType choice) => Report(Describe(choice));

    /// <summary>
    /// The data is built before Send is called, so the event keeps the state from the moment of
    /// Describe.
    /// </summary>
    private static void Report(PreFailPopUpActionEventData choice) =>
        AnalyticsHelpers.Send<PreFailPopUpActionAnalyticsEvent, PreFailPopUpActionEventData>(() => choice);

    /// <summary>
    /// The confirmation flag covers every choice: free moves taken after one unconfirmed home press
    /// are reported with true, and without such a press with false.
    /// </summary>
    private PreFailPopUpActionEventData Describe(OutOfEnergyPopUpTapType choice) =>
        Describe<PreFailPopUpActionEventData>() with
        {
            isRestartConfirmation = popUpPhase > 0,
            result = choice,
        };

    private static T Describe<T>()
        where T : LevelEventData, new() =>
        LevelManager.Instance.CreateEventData<T>(LevelManager.Instance.GetCurrentLevel(GameType), GameType);
}
