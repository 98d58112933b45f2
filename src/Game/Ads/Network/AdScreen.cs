using Lexora.Mediation;

namespace Lexora.Services;

/// <summary>Shows the adverts: over the whole game, which stands still meanwhile, and as a banner at the foot of the window.</summary>
public sealed class AdScreen : Component, IAdScreen
{
    private const double WaitBeforeTiles = 0.5;

    private readonly FullscreenAdView fullscreen;
    private readonly BannerAdView banner = new();
    private readonly SceneObject tiles = WaitingTiles.Build(150);
    private readonly SceneObject curtain;
    private readonly SceneObject notice = ToastMessage.Build(
        Box.Sized(760, 120, Anchor.Bottom, 0, 220),
        LocallyKeys.CHECK_CONNECTION
    );

    /// <summary>What the advert brings that was asked for; the network doesn't know, and may take another format for it.</summary>
    private AdReward? awaited;

    public AdScreen()
    {
        curtain = new("Wait")
        {
            new Group
            {
                Order = Layers.Adverts,
                IgnoresBlocker = true,
                IgnoresRestriction = true,
            },
            new SystemBackHandler { Priority = FullscreenAdView.BackPriority },
            new Shape(Bodies.Flat(SKColors.Transparent, 0)) { StopsPointer = true },
            tiles,
        };
        fullscreen = new() { IsAwaited = () => curtain.Active };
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
        curtain.Active = false;
        return new("Adverts")
        {
            this,
            banner.Build(),
            curtain,
            fullscreen.Build(),
            new("Notice")
            {
                Box.Canvas(),
                new Group { Order = Layers.Adverts, BlocksPointer = false },
                notice,
            },
        };
    }

    /// <summary>Tells who wished for an advert that there is none.</summary>
    public void TellNone() => notice.Get<ToastMessage>()!.Show();

    /// <summary>From a wish for an advert to its answer, nothing else can be pressed.</summary>
    /// <param name="reward">What it brings, if the player does it for a reward.</param>
    public void Await(AdReward? reward)
    {
        awaited = reward;
        fullscreen.Forget();
        (tiles.Active, curtain.Active) = (false, true);
        Tween.Delay((float)WaitBeforeTiles, () => tiles.Active = !IsOpen, this);
    }

    public void StopWaiting()
    {
        awaited = null;
        Tween.Kill(this);
        curtain.Active = false;
    }

    public bool Open(HouseAd advert, bool isRewarded, IAdShow show)
    {
        if (IsOpen)
        {
            return false;
        }

        tiles.Active = false;
        fullscreen.Open(advert, awaited ?? (isRewarded ? default(AdReward) : null), isRewarded, show);
        return true;
    }

    public void ShowBanner(HouseAd advert, BannerPosition position) => banner.Show(advert);

    public void HideBanner() => banner.Hide();
}
