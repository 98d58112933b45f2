namespace Lexora.Mediation;

/// <summary>
/// The ad network's SDK. Callbacks arrive on the main thread, at least one frame after the call. Settings can be
/// changed before the initialization.
/// </summary>
public interface IMediationSdk
{
    /// <summary>
    /// Raised once, when the initialization has finished. Later subscribers must check <see cref="IsInitialized"/>.
    /// </summary>
    event Action<MediationConfiguration>? Initialized;

    bool IsInitialized { get; }

    /// <summary>API key of the ad network. Never written to a log.</summary>
    string SdkKey { set; }

    string UserId { set; }

    /// <summary>Whether ads may be personalized. Changes take effect immediately.</summary>
    bool HasUserConsent { set; }

    /// <summary>Whether the player was asked for consent.</summary>
    bool IsUserConsentSet { get; }

    /// <summary>Whether the player's data must not be sold. Changes take effect immediately.</summary>
    bool DoNotSell { set; }

    bool IsMuted { set; }

    bool IsVerboseLoggingEnabled { set; }

    bool IsCreativeDebuggerEnabled { set; }

    /// <summary>Whether the screen is large enough for tablet-sized banners.</summary>
    bool IsTablet { get; }

    IFullscreenAds Interstitials { get; }

    IFullscreenAds RewardedAds { get; }

    IBannerAds Banners { get; }

    /// <param name="adUnitIds">Ad units that will be loaded; null if unknown. Others can be loaded as well.</param>
    void Initialize(IReadOnlyCollection<string>? adUnitIds = null);

    /// <summary>Sets a parameter for the whole network.</summary>
    void SetExtraParameter(string key, string? value);

    /// <summary>
    /// Returns the height of a banner for a screen width, both in density-independent pixels (1/160 inch).
    /// </summary>
    float GetAdaptiveBannerHeight(float width);

    /// <summary>Reports an event in the game to the ad network.</summary>
    void TrackEvent(string name, IReadOnlyDictionary<string, string>? parameters = null);

    /// <summary>Shows debug information about each ad unit.</summary>
    void ShowMediationDebugger();

    /// <summary>Shows debug information about the most recently shown ads.</summary>
    void ShowCreativeDebugger();
}
