/*
 * Builds one full-screen placeholder and one banner up front, and then only switches them on and
 * off. Interstitials and rewarded ads share the full-screen object: Show sets its text and selects
 * the buttons for the kind of ad. The buttons lead to the Close methods, which report to the
 * callback properties and hide the screen.
 */
namespace Lexora.Services;

/// <summary>
/// Placeholder ads for testing without an ad network. Enabled by <see cref="MediationSettings.isFake"/>.
/// </summary>
public sealed class FakeAdsController : SceneSingleton<FakeAdsController>
{
    /// <summary>
    /// Kept in a field because Show replaces its words for each ad.
    /// </summary>
    private readonly SceneObject text = Caption.Build(
        Box.Stretch(60, 24, 60, 24),
        "",
        TextStyles.Sentence with
        {
            MaxLines = 3,
        }
    );
    private readonly SceneObject fullScreenAd;
    private readonly SceneObject bannerAd;
    private readonly SceneObject buttonWatchVideo;
    private readonly SceneObject buttonCloseInterstitial;
    private readonly SceneObject buttonCloseRewarded;

    public FakeAdsController()
    {
        // Pressing this button is what counts as watching the ad to the end. The close button of
        // rewarded ads reports false instead.
        buttonWatchVideo = Button.Build(
            Box.At(220, 1510, 640, 172),
            LexoraKeys.WATCH,
            () => CloseRewardedVideo(watched: true),
            SurfaceStyle.Leaf,
            "advert"
        );
        buttonCloseInterstitial = CloseButton(CloseInterstitial);
        buttonCloseRewarded = CloseButton(() => CloseRewardedVideo(watched: false));
        // Holds the buttons of both kinds of ads, so Show has to choose the active ones each time.
        fullScreenAd = new("Full screen")
        {
            new Group
            {
                Order = Layers.Ads,
                IgnoresBlocker = true,
                IgnoresRestriction = true,
            },
            new("Scenery") { new Landscape(Mode.Emoji, new(1010, 780)) { BlocksPointer = true } },
            new("Canvas")
            {
                Box.Canvas(),
                new("Card") { Box.At(70, 1170, 940, 280), new Shape(Bodies.Card(Mode.Normal, 48)), text },
                buttonWatchVideo,
                buttonCloseInterstitial,
                buttonCloseRewarded,
            },
        };
        bannerAd = new("Banner")
        {
            Box.Sized(Stage.CanvasWidth, 150, Anchor.Bottom),
            new Group { Order = Layers.Banner },
            new Shape(Bodies.Flat(Palette.Paper, 0)),
        };
        // Both start hidden, so nothing appears until one of the Show methods is called.
        fullScreenAd.Active = bannerAd.Active = false;
    }

    /// <summary>
    /// A property rather than an event, so listeners should be combined with += because a plain
    /// assignment would remove the others.
    /// </summary>
    public Action? OnInterstitialClosed { get; set; }

    /// <summary>Called when a rewarded ad was closed, with true if the player watched it to the end.</summary>
    public Action<bool>? OnRewardedVideoClosed { get; set; }

    public void ShowBannerAd() => bannerAd.Active = true;

    public void HideBannerAd() => bannerAd.Active = false;

    public void ShowInterstitial() => Show("This is a Full screen ad, trust me!", isRewarded: false);

    public void ShowRewardedVideo() =>
        Show("Howdy, I am a Rewarded ad. Click below to pretend you watched me ;)", isRewarded: true);

    public void CloseInterstitial()
    {
        // Listeners run while the ad is still active; the screen is hidden after they return.
        OnInterstitialClosed?.Invoke();
        fullScreenAd.Active = false;
    }

    public void CloseRewardedVideo(bool watched)
    {
        OnRewardedVideoClosed?.Invoke(watched);
        fullScreenAd.Active = false;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        Object.Add(fullScreenAd);
        Object.Add(bannerAd);
    }

    private static SceneObject CloseButton(Action clicked) =>
        Button.Build(Box.Square(112, Anchor.TopRight, -40, -40), "", clicked, SurfaceStyle.Porcelain, "close");

    private void Show(string words, bool isRewarded)
    {
        text.Get<Caption>()!.Words = words;
        // One flag sets all three buttons, so whatever the previous ad left active is corrected,
        // and a rewarded ad never offers the interstitial's close button.
        buttonWatchVideo.Active = buttonCloseRewarded.Active = isRewarded;
        buttonCloseInterstitial.Active = !isRewarded;
        fullScreenAd.Active = true;
    }
}
