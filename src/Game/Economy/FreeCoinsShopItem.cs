/*
 * Switches a shop panel between two views: a button that starts a rewarded ad while coins can be
 * claimed, and a countdown otherwise. FreeCoinsController holds the cooldown and the amount;
 * Refresh asks it and sets both views. Refresh runs on enabling, on the controller's timer event,
 * at the end of the countdown, when an ad loads and when an ad ends. A click passes through
 * OnClaimButtonClicked to AdsManager, which reports back to OnAdEnded.
 */
namespace Lexora.Shop;

/// <summary>Shop entry for free coins. Shows the remaining cooldown after a claim.</summary>
public sealed class FreeCoinsShopItem : Component, IEventObserver<RewardedAdLoadedEvent>
{
    private readonly SceneObject rewardsText = ShopOfferPanel.Text();
    private readonly SceneObject claimButton;
    private readonly SceneObject timerContainer;
    /// <summary>
    /// Initialized before the constructor body, which hands it to TimeLeft.Build. The with
    /// expression copies the first element, so the shared HoursMinutesSeconds stays unchanged.
    /// </summary>
    private readonly VexTimer timer = new()
    {
        Elements =
        [
            VexTimer.HoursMinutesSeconds[0] with
            {
                IsOptional = true,
            },
            .. VexTimer.HoursMinutesSeconds.Skip(1),
        ],
    };
    private readonly CoinFlight vfxParticles;
    private readonly SceneObject flight = CoinFlight.Build();

    private FreeCoinsShopItem()
    {
        claimButton = Button.Price(
            Box.Sized(250, 120),
            LocallyKeys.FREE,
            OnClaimButtonClicked,
            SurfaceStyle.Leaf,
            "advert"
        );
        timerContainer = new("Wait")
        {
            Box.Sized(250, 100),
            new Shape(Bodies.Flat(Palette.Leaf.Fade(0.14f), 36)),
            TimeLeft.Build(Box.Sized(250, 100), timer, 40, Palette.InkSoft),
        };
        vfxParticles = flight.Get<CoinFlight>()!;
    }

    private static FreeCoinsController freeCoinsController => FreeCoinsController.Instance;

    public static SceneObject Build()
    {
        var item = new FreeCoinsShopItem();
        var panel = ShopOfferPanel.Build(
            Palette.Mint,
            "coin",
            SKColors.White,
            ShopOfferPanel.Title(LexoraKeys.FREE_COINS),
            item.rewardsText,
            item.claimButton,
            item.timerContainer
        );
        panel.Add(item);
        panel.Add(item.flight);
        return panel;
    }

    public void OnNotify(RewardedAdLoadedEvent loaded) => Refresh();

    [Unused]
    public void ResetTimer()
    {
        freeCoinsController.ResetTimer();
        Refresh();
        Log.Info("[FreeCoinsShopItem] Timer reset via context menu");
    }

    /// <summary>
    /// Refreshes all wallets. Not needed after a claim, because wallets refresh by themselves when the coins arrive.
    /// </summary>
    [Unused]
    public void UpdateCoinsUI() => EventManager.Instance.Notify(new CoinWalletUpdateEvent());

    protected override void OnEnabled()
    {
        Subscribe(
            Refresh,
            on => freeCoinsController.OnTimerUpdated += on,
            off => freeCoinsController.OnTimerUpdated -= off
        );
        timer.OnTimerEnd = Refresh;
        // Passes the method, not its result, so that the timer can ask for the remaining time
        // again after a claim.
        timer.Initialize(freeCoinsController.GetTimeUntilNextClaim);
        rewardsText.Get<Caption>()!.Words = $"+{freeCoinsController.GetFreeCoinsAmount()}";
        Refresh();
    }

    /// <summary>
    /// Exactly one of the two views is active afterwards. While coins are locked, CanClaimFreeCoins
    /// is false as well, so the countdown side is chosen even if no time is left.
    /// </summary>
    private void Refresh()
    {
        var canClaim = freeCoinsController.CanClaimFreeCoins();
        claimButton.Active = canClaim;
        timerContainer.Active = !canClaim;

        // Gray out the button if no ad is available. It can still be clicked, and then explains why.
        var button = claimButton.Get<Button>()!;
        // Also lifts the block set by OnClaimButtonClicked if a claim is still possible.
        button.Interactable = canClaim;
        button.SetButtonEnabled(AdsManager.Instance.IsFreeCoinsRewardedAdAvailable, disableInput: false);
    }

    private void OnClaimButtonClicked()
    {
        if (!freeCoinsController.CanClaimFreeCoins())
        {
            Log.Warning("[FreeCoinsShopItem] Cannot claim free coins at this time");
            return;
        }

        // Blocks a second click while the ad is pending, until Refresh sets the state again.
        claimButton.Get<Button>()!.Interactable = false;
        AdsManager.Instance.FreeCoinsButtonClicked(OnAdEnded);
    }

    private void OnAdEnded(AdStatus status)
    {
        Log.Info($"[FreeCoinsShopItem] Ad callback: {status}");
        if (status == AdStatus.Success)
        {
            // Read when the ad ends, so it can differ from the text written in OnEnabled if the
            // settings have changed since.
            var coins = freeCoinsController.GetFreeCoinsAmount();
            vfxParticles.Load(coins);
            vfxParticles.Fly(claimButton.Box, coins);
        }
        else
        {
            freeCoinsController.OnAdWatchedFailed();
        }

        Refresh();
    }
}
