using Lexora.Mediation;

namespace Lexora.Services;

/// <summary>Shows the adverts: over the whole game, which stands still meanwhile, and as a banner at the foot of the window.</summary>
public sealed class AdScreen : Component, IAdScreen
{
    private const double LoadingIndicatorDelay = 0.5;

    private readonly FullscreenAdView fullscreen;
    private readonly BannerAdView banner = new();
    private readonly SceneObject tiles = LoadingSpinner.Build(150);
    private readonly SceneObject inputBlocker;
    private readonly SceneObject notice = ToastMessage.Build(
        Box.Sized(760, 120, Anchor.Bottom, 0, 220),
        LocallyKeys.CHECK_CONNECTION
    );

    /// <summary>What the advert brings that was asked for; the network doesn't know, and may take another format for it.</summary>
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
            new Shape(Bodies.Flat(SKColors.Transparent, 0)) { StopsPointer = true },
            tiles,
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

    /// <summary>The player went before the reward of the last advert was earned. The network doesn't know of one that stood in for another format.</summary>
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

    /// <summary>Tells who wished for an advert that there is none.</summary>
    public void ShowNoAdNotice() => notice.Get<ToastMessage>()!.Show();

    /// <summary>From a wish for an advert to its answer, nothing else can be pressed.</summary>
    /// <param name="reward">What it brings, if the player does it for a reward.</param>
    public void StartWaiting(AdReward? reward)
    {
        requestedReward = reward;
        fullscreen.ResetReward();
        (tiles.Active, inputBlocker.Active) = (false, true);
        Tween.Delay((float)LoadingIndicatorDelay, () => tiles.Active = !IsOpen, this);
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

        tiles.Active = false;
        fullscreen.Open(ad, requestedReward ?? (isRewarded ? default(AdReward) : null), isRewarded, show);
        return true;
    }

    public void ShowBanner(HouseAd ad, BannerPosition position) => banner.Show(ad);

    public void HideBanner() => banner.Hide();
}
