namespace Lexora.Services;

/// <summary>Shows adverts where the game has a place for them, and tells each caller how it went.</summary>
public sealed class AdsManager : SceneSingleton<AdsManager>
{
    /// <summary>How every wish for a rewarded advert ends. There are none to watch yet.</summary>
    public AdStatus Answer { get; set; } = AdStatus.NotAvailable;

    public bool IsHintRewardedAdAvailable => IsRewardedAdAvailable;

    public bool IsOutOfEnergyRewardedAdAvailable => IsRewardedAdAvailable;

    public bool IsDoubleCoinsRewardedAdAvailable => IsRewardedAdAvailable;

    /// <summary>Whether an advert covers the whole game.</summary>
    public bool IsFullscreenAdShowing { get; set; }

    /// <summary>Where the banner on the screen came from; none without a banner.</summary>
    public WaterfallInfo? BannerWaterfall { get; init; }

    private bool IsRewardedAdAvailable => Answer != AdStatus.NotAvailable;

    /// <summary>A level starts without an advert.</summary>
    public void PlayButtonClicked(int level, Action<AdStatus> callback) => callback(AdStatus.Disabled);

    /// <summary>What a banner takes at the foot of a level, in units of the canvas. There are no banners yet.</summary>
    public static float BannerHeight => 0;

    /// <summary>Takes the banner away. There are none yet.</summary>
    public void HideBanner()
    {
    }

    /// <summary>Tells analytics how long the player is free of adverts. It isn't asked yet.</summary>
    public static void SendNoAdsBalanceUserProperty()
    {
    }

    /// <summary>A restart comes without an advert.</summary>
    public void RestartButtonClicked(Action<AdStatus> callback) => callback(AdStatus.Disabled);

    /// <summary>The player goes on from a won level.</summary>
    /// <param name="level">The number that the game has come to.</param>
    public void LevelCompleted(int level, GameType gameType, Action<AdStatus> callback) => callback(AdStatus.Disabled);

    public void HintButtonClicked(Action<AdStatus> callback) => callback(Answer);

    public void OutOfEnergyButtonClicked(Action<AdStatus> callback) => callback(Answer);

    public void FreeCoinsButtonClicked(Action<AdStatus> callback) => callback(Answer);

    public void DoubleCoinsButtonClicked(Action<AdStatus> callback) => callback(Answer);
}
