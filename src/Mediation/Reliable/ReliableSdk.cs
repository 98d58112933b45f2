/*
 * Presents a network through its own interface, with protection that depends on the kind of call.
 * Settings and plain calls go through Try or GetOrFalse, which log an exception and carry on,
 * while ads are handed to wrappers that also track pending loads and shows. Both full-screen
 * formats share the given screen, whose Opening objects tell their wrappers when an ad was opened,
 * rewarded and closed.
 */
namespace Lexora.Mediation;

/// <summary>
/// Wraps an ad network, so that its exceptions don't reach the caller, and loading and showing an ad always complete.
/// The initialization has no timeout.
/// </summary>
/// <param name="screen">The same screen that was passed to the wrapped network.</param>
public sealed class ReliableSdk(IMediationSdk sdk, ReliableScreen screen) : IMediationSdk
{
    public event Action<MediationConfiguration>? Initialized
    {
        add => sdk.Initialized += value;
        remove => sdk.Initialized -= value;
    }

    public bool IsInitialized => GetOrFalse(() => sdk.IsInitialized);

    public string SdkKey
    {
        set => Try(() => sdk.SdkKey = value);
    }

    public string UserId
    {
        set => Try(() => sdk.UserId = value);
    }

    public bool HasUserConsent
    {
        set => Try(() => sdk.HasUserConsent = value);
    }

    public bool IsUserConsentSet => GetOrFalse(() => sdk.IsUserConsentSet);

    public bool DoNotSell
    {
        set => Try(() => sdk.DoNotSell = value);
    }

    public bool IsMuted
    {
        set => Try(() => sdk.IsMuted = value);
    }

    public bool IsVerboseLoggingEnabled
    {
        set => Try(() => sdk.IsVerboseLoggingEnabled = value);
    }

    public bool IsCreativeDebuggerEnabled
    {
        set => Try(() => sdk.IsCreativeDebuggerEnabled = value);
    }

    public bool IsTablet => GetOrFalse(() => sdk.IsTablet);

    /// <summary>
    /// Created once, because the wrapper subscribes to the network's events and holds the state of
    /// its loads and of the current show.
    /// </summary>
    public IFullscreenAds Interstitials { get; } = new ReliableFullscreenAds(sdk.Interstitials, screen);

    public IFullscreenAds RewardedAds { get; } = new ReliableFullscreenAds(sdk.RewardedAds, screen);

    public IBannerAds Banners { get; } = new ReliableBannerAds(sdk.Banners);

    /// <summary>
    /// An exception is only logged and no failure is raised, so a caller can't count on Initialized
    /// to follow.
    /// </summary>
    public void Initialize(IReadOnlyCollection<string>? adUnitIds = null) => Try(() => sdk.Initialize(adUnitIds));

    public void SetExtraParameter(string key, string? value) => Try(() => sdk.SetExtraParameter(key, value));

    /// <summary>
    /// Returns 0 if the network throws, so a layout has to cope with a banner without height.
    /// </summary>
    public float GetAdaptiveBannerHeight(float width) =>
        SafeCall.GetOrDefault(() => sdk.GetAdaptiveBannerHeight(width), 0, "The network");

    public void TrackEvent(string name, IReadOnlyDictionary<string, string>? parameters = null) =>
        Try(() => sdk.TrackEvent(name, parameters));

    public void ShowMediationDebugger() => Try(sdk.ShowMediationDebugger);

    public void ShowCreativeDebugger() => Try(sdk.ShowCreativeDebugger);

    private static void Try(Action call) => SafeCall.Try(call, "The network");

    /// <summary>
    /// An exception reads as false, for example as not initialized or not a tablet.
    /// </summary>
    private static bool GetOrFalse(Func<bool> call) => SafeCall.GetOrDefault(call, false, "The network");
}
