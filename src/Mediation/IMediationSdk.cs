namespace Lexora.Mediation;

/// <summary>
/// The advertising network. It never calls back inside a call: a frame later at the earliest, always on the main thread.
/// Whatever it is told before its start holds from the start on.
/// </summary>
public interface IMediationSdk
{
    /// <summary>The network has started. Who asks later looks at <see cref="IsInitialized"/>.</summary>
    event Action<MediationConfiguration>? Initialized;

    bool IsInitialized { get; }

    /// <summary>Who uses the network; never written to a log.</summary>
    string SdkKey { set; }

    string UserId { set; }

    /// <summary>Whether adverts may be chosen for the player. Later changes hold at once.</summary>
    bool HasUserConsent { set; }

    /// <summary>Whether the player was asked at all.</summary>
    bool IsUserConsentSet { get; }

    /// <summary>Whether the player's data may not be sold. Later changes hold at once.</summary>
    bool DoNotSell { set; }

    bool IsMuted { set; }

    bool IsVerboseLoggingEnabled { set; }

    bool IsCreativeDebuggerEnabled { set; }

    /// <summary>Whether the screen is large: banners may be larger there.</summary>
    bool IsTablet { get; }

    IFullscreenAds Interstitials { get; }

    IFullscreenAds RewardedAds { get; }

    IBannerAds Banners { get; }

    /// <param name="adUnitIds">What will be loaded; none when that is not known yet. Others are served too.</param>
    void Initialize(IReadOnlyCollection<string>? adUnitIds = null);

    /// <summary>A parameter for the network as a whole.</summary>
    void SetExtraParameter(string key, string? value);

    /// <summary>The height that a banner has on a screen of this width, both in units of 1/160 inch.</summary>
    float GetAdaptiveBannerHeight(float width);

    /// <summary>Tells the network of something that happened in the game.</summary>
    void TrackEvent(string name, IReadOnlyDictionary<string, string>? parameters = null);

    /// <summary>Shows what there is of each ad unit.</summary>
    void ShowMediationDebugger();

    /// <summary>Shows which adverts the player has seen last.</summary>
    void ShowCreativeDebugger();
}
