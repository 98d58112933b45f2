/*
 * Keeps the look of the hint button in step with the player's hint count and turns a click into a
 * hint, a purchase pop-up, a rewarded ad or a refusal. Level, ad and hint events either recompute
 * the state through UpdateUI or set one directly. OnClick checks the same sources in the same
 * order as UpdateUI, so the two must change together for the button to do what it displays. A hint
 * is paid for in ShowHint, only after WordManager has accepted the request.
 */
namespace Lexora.Gameplay;

/// <summary>The hint button. Uses a hint, or offers to buy or earn one if the player has none.</summary>
public sealed partial class HintButton
    : Component,
        IEventObserver<LevelLoadedEvent>,
        IEventObserver<RewardedAdLoadedEvent>,
        IEventObserver<HintUsedEvent>,
        IEventObserver<FTUEHintCompletedEvent>
{
    /// <summary>Clicks are ignored for this many seconds after the last accepted click.</summary>
    private const double cooldownTime = 0.5;

    private readonly HintPurchaseController hintPurchaseController = new();
    private bool areMarkersShown;
    private bool isColumn;
    /// <summary>
    /// Negative infinity makes the elapsed time infinite, so the first click passes the cooldown.
    /// </summary>
    private double lastHintTime = double.NegativeInfinity;

    private static bool CanBuyHints => EconomyManager.Instance.AreHintsForSale;

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>
    /// Refreshes the button's state. Does nothing after the level is won, because hints that the player gets for the
    /// win are shown in the next level.
    /// </summary>
    public void UpdateUI()
    {
        // The pattern also lets a null GameManager through, so the button can refresh before one
        // exists.
        if (GameManager.Instance is not { IsCompleted: true })
        {
            // The first match wins: with 0 hints, hints for sale and an ad ready, the state is
            // AvailableWithCoins.
            UpdateState(
                SaveManager.Hints > 0 ? HintButtonState.Available
                : CanBuyHints ? HintButtonState.AvailableWithCoins
                : AdsManager.Instance.IsHintRewardedAdAvailable ? HintButtonState.AvailableWithRewardedAd
                : HintButtonState.NotAvailable
            );
        }
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        areMarkersShown = LevelManager.IsCurrentColorLevel();
        ApplyHintPlacement();
        UpdateUI();
        // Must follow UpdateUI, which would otherwise replace the FTUE state with one based on the
        // hint count.
        if (
            !SaveManager.IsHintCompleted
            && loaded.gameType == GameType.MainGame
            && loaded.level == Settings.HintUnlockLevel
        )
        {
            UpdateState(HintButtonState.FTUE);
        }

        PlayNewHintsAnimation();
    }

    public void OnNotify(RewardedAdLoadedEvent loaded)
    {
        Log.Info(
            $"[HintButton] OnNotify RewardedAdLoadedEvent — isRewardedAdAvailable: {AdsManager.Instance.IsHintRewardedAdAvailable}"
        );
        UpdateUI();
    }

    public void OnNotify(HintUsedEvent used) => UpdateState(HintButtonState.Activated);

    public void OnNotify(FTUEHintCompletedEvent completed) => UpdateUI();

    protected override void OnEnabled() => UpdateUI();

    private void OnClick()
    {
        if (GameManager.Instance.IsCompleted || !GameManager.AcceptInput || Clock.Game - lastHintTime < cooldownTime)
        {
            return;
        }

        if (LevelManager.IsCurrentColorLevel() && !MarkersManager.Interactable)
        {
            Get<BlockedPressFeedback>()!.Play();
            return;
        }

        // Reached only by clicks that pass the checks above, so a blocked press doesn't start the
        // cooldown. Pop-ups, ads and refusals do start it.
        lastHintTime = Clock.Game;
        if (SaveManager.Hints > 0)
        {
            ShowHint();
        }
        else if (CanBuyHints)
        {
            PopUpsManager.ShowPopUp<HintPurchasePopup>()?.Initialize(hintPurchaseController);
        }
        else if (AdsManager.Instance.IsHintRewardedAdAvailable)
        {
            AdsManager.Instance.HintButtonClicked(HandleHintCallback);
        }
        else
        {
            Refuse(LexoraKeys.NO_HINTS);
        }
    }

    private void ShowHint()
    {
        if (!WordManager.Instance.ShowHint())
        {
            Log.Info("[HintButton] No hint found");
            // While an earlier hint is still being shown, the click is dropped without a message.
            // Either way no hint is spent.
            if (!WordManager.Instance.IsShowingHint)
            {
                Refuse(LexoraKeys.NO_NEW_HINT);
            }

            return;
        }

        if (!LevelManager.IsCurrentColorLevel())
        {
            AudioService.PlaySFX("hint_appear");
        }

        var gameType = GameManager.Instance.CurrentGameType;
        // The count drops before the event goes out, so observers that read it see the new value.
        SaveManager.Hints--;
        SaveManager.HintUsed++;
        SaveManager.IncrementHintUsedInLevel(gameType, 1);
        EventManager.Instance.Notify(new HintUsedEvent(LevelManager.CurrentLevelIndex(gameType)));
        HintsManager.Instance.RaiseBoosterUsedEvent();
    }

    /// <summary>Plays an animation if the rewarded ad granted a hint.</summary>
    public void HandleHintCallback(AdStatus status)
    {
        if (status == AdStatus.Success)
        {
            Animator.CrossFade("Added", 0.1f);
        }
    }
}
