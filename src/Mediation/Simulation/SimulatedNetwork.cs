using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>An ad network on this machine. It shows house ads and simulates the faults of its scenario.</summary>
public sealed class SimulatedNetwork : IMediationSdk
{
    private readonly SimulationContext network;
    private readonly SimulatedFullscreenAds interstitials;
    private readonly SimulatedFullscreenAds rewardedAds;
    private readonly SimulatedBannerAds banners;

    public SimulatedNetwork(MediationScenario scenario, IAdScreen screen)
    {
        network = new(scenario, screen);
        interstitials = new(network, "interstitial", "INTER", isRewarded: false);
        rewardedAds = new(network, "rewarded", "REWARDED", isRewarded: true);
        banners = new(network);
        PreBid = new SimulatedPreBid(network);
        AdQuality = new SimulatedAdQuality(network);
    }

    public event Action<MediationConfiguration>? Initialized;

    public IPreBidSdk PreBid { get; }

    public IAdQualitySdk AdQuality { get; }

    /// <summary>The simulated behavior. It can be changed at any time.</summary>
    public MediationScenario Scenario
    {
        get => network.Scenario;
        set => network.Scenario = value;
    }

    /// <summary>
    /// The parameters that were set, by ad unit and key. The ad unit is empty for parameters of the whole network.
    /// </summary>
    public IReadOnlyDictionary<(string AdUnit, string Key), object?> Parameters => network.Parameters;

    public bool IsInitialized => network.IsInitialized;

    public string SdkKey
    {
        set => Set(nameof(SdkKey), value);
    }

    public string UserId
    {
        set => Set(nameof(UserId), value);
    }

    public bool HasUserConsent
    {
        set => Set(nameof(HasUserConsent), value);
    }

    public bool IsUserConsentSet => network.Parameters.ContainsKey(("", nameof(HasUserConsent)));

    public bool DoNotSell
    {
        set => Set(nameof(DoNotSell), value);
    }

    public bool IsMuted
    {
        set => Set(nameof(IsMuted), value);
    }

    public bool IsVerboseLoggingEnabled
    {
        set => network.IsVerbose = value;
    }

    public bool IsCreativeDebuggerEnabled
    {
        set => Set(nameof(IsCreativeDebuggerEnabled), value);
    }

    public bool IsTablet => network.Scenario.IsTablet;

    public IFullscreenAds Interstitials => interstitials;

    public IFullscreenAds RewardedAds => rewardedAds;

    public IBannerAds Banners => banners;

    public void Initialize(IReadOnlyCollection<string>? adUnitIds = null)
    {
        if (IsInitialized || network.BeginOperation("initialize") is { Fails: true } or { Refuses: true })
        {
            return;
        }

        network.Respond("initialize", network.NextLatency(), () =>
        {
            network.IsInitialized = true;
            network.LogVerbose($"The network has started for {adUnitIds?.Count ?? 0} ad units");
            Initialized?.Invoke(new("", IsTestMode: true));
        });
    }

    public void SetExtraParameter(string key, string? value) => Set(key, value);

    public float GetAdaptiveBannerHeight(float width) => width * 5 / 36;

    public void TrackEvent(string name, IReadOnlyDictionary<string, string>? parameters = null)
    {
        network.BeginOperation("trackEvent");
        network.LogVerbose($"The game reports the event \"{name}\"");
    }

    /// <summary>Writes the state of every ad unit to the log.</summary>
    public void ShowMediationDebugger() =>
        Write([.. interstitials.States(), .. rewardedAds.States(), .. banners.States()]);

    public void ShowCreativeDebugger() => Write(network.Shown);

    private static void Write(List<string> lines) => lines.ForEach(static line => Log.Info($"[Mediation] {line}"));

    private void Set(string key, object? value)
    {
        network.BeginOperation("parameter");
        network.Parameters[("", key)] = value;
    }
}
