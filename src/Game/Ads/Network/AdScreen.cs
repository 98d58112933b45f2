using Lexora.Mediation;

namespace Lexora.Services;

/// <summary>Shows full-screen ads, which pause the game, and banners at the bottom of the window.</summary>
public sealed class AdScreen : Component, IAdScreen
{
    private const double LoadingIndicatorDelay = 0.5;

    private readonly FullscreenAdView fullscreen;
    private readonly BannerAdView banner = new();
    private readonly SceneObject spinner = LoadingSpinner.Build(150);
    private readonly SceneObject inputBlocker;
    private readonly SceneObject notice = ToastMessage.Build(
        Box.Sized(760, 120, Anchor.Bottom, 0, 220),
        LocallyKeys.CHECK_CONNECTION
    );

    /// <summary>
    /// Reward of the requested ad. It is stored here, because the ad network doesn't know it and may show an
    /// interstitial instead of a rewarded ad.
    /// </summary>
    private AdReward? requestedReward;

    public AdScreen()
    {
        inputBlocker = new("Wait")
        {
            new Group
            {
                Order = Layers.Ads,
                IgnoresBlocker = true,
                IgnoresRestriction = true,
            },
            new SystemBackHandler { Priority = FullscreenAdView.BackPriority },
            new Shape(Bodies.Flat(SKColors.Transparent, 0)) { BlocksPointer = true },
            spinner,
        };
        fullscreen = new() { IsGameWaiting = () => inputBlocker.Active };
    }

    /// <inheritdoc cref="FullscreenAdView.RewardReady"/>
    public event Action? RewardReady
    {
        add => fullscreen.RewardReady += value;
        remove => fullscreen.RewardReady -= value;
    }

    public bool IsOpen => fullscreen.IsOpen;

    public bool IsRewardEarned => fullscreen.IsRewardEarned;

    /// <summary>
    /// Whether the player closed the last ad before earning its reward. The network can't know this for an interstitial
    /// that replaced a rewarded ad.
    /// </summary>
    public bool WasLeftEarly => fullscreen.WasLeftEarly;

    public SceneObject Build()
    {
        inputBlocker.Active = false;
        return new("Adverts")
        {
            this,
            banner.Build(),
            inputBlocker,
            fullscreen.Build(),
            new("Notice")
            {
                Box.Canvas(),
                new Group { Order = Layers.Ads, BlocksPointer = false },
                notice,
            },
        };
    }

    /// <summary>Shows a message that no ad is available.</summary>
    public void ShowNoAdNotice() => notice.Get<ToastMessage>()!.Show();

    /// <summary>Blocks input until the requested ad has a result.</summary>
    /// <param name="reward">The ad's reward, or null for ads without one.</param>
    public void StartWaiting(AdReward? reward)
    {
        requestedReward = reward;
        fullscreen.ResetReward();
        spinner.Active = false;
        inputBlocker.Active = true;
        Tween.Delay((float)LoadingIndicatorDelay, () => spinner.Active = !IsOpen, this);
    }

    public void StopWaiting()
    {
        requestedReward = null;
        Tween.Kill(this);
        inputBlocker.Active = false;
    }

    public bool Open(HouseAd ad, bool isRewarded, IAdShowListener show)
    {
        if (IsOpen)
        {
            return false;
        }

        spinner.Active = false;
        fullscreen.Open(ad, requestedReward ?? (isRewarded ? default(AdReward) : null), isRewarded, show);
        return true;
    }

    public void ShowBanner(HouseAd ad, BannerPosition position) => banner.Show(ad);

    public void HideBanner() => banner.Hide();
}
