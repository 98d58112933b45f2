using Lexora.Mediation;

namespace Lexora.Configs;

/// <summary>
/// Settings of the simulated ad network, including its ads and simulated failures. Developers can override them in
/// MediationSettings.local.json.
/// </summary>
public sealed class MediationSettings : AbstractConfig
{
    public int seed = 1;

    /// <summary>Share of ad requests that succeed, from 0 to 1.</summary>
    public double fillRate = 1;

    /// <summary>Min and max latency in seconds.</summary>
    public double[] latency = [0.3, 1.5];

    /// <summary>Min and max revenue in dollars per impression.</summary>
    public double[] revenue = [0.002, 0.02];

    /// <summary>Seconds until a loaded ad expires.</summary>
    public double expiry = 3600;

    /// <summary>Seconds between banner refreshes.</summary>
    public double bannerRefresh = 60;

    public bool isTablet;

    /// <summary>Whether to show placeholder ads instead of using the simulated network.</summary>
    public bool isFake;

    /// <summary>
    /// The simulated ads. The key is the text key of the ad, and the value is the emoji that it shows.
    /// </summary>
    public Dictionary<string, string> fullscreenAds = [];

    /// <inheritdoc cref="fullscreenAds"/>
    public Dictionary<string, string> banners = [];

    /// <summary>
    /// Level after which an ad can be shown, by the ad's text key. Ads for a feature aren't shown before it is
    /// unlocked.
    /// </summary>
    public Dictionary<string, int> afterLevel = [];

    /// <summary>
    /// Simulated failures by operation, such as "rewarded.show" or "load". "*" applies to all other operations.
    /// </summary>
    public Dictionary<string, OperationFault> faults = [];

    public MediationSettings() => _IsRemote = false;

    public MediationScenario ToScenario() =>
        new()
        {
            Seed = seed,
            FillRate = fillRate,
            Latency = new(latency.FirstOrDefault(), latency.LastOrDefault()),
            Revenue = new(revenue.FirstOrDefault(), revenue.LastOrDefault()),
            Expiry = expiry,
            BannerRefresh = bannerRefresh,
            IsTablet = isTablet,
            FullscreenAds = ToHouseAds(fullscreenAds),
            Banners = ToHouseAds(banners),
            IsEligible = ad => LevelManager.CurrentLevelIndex(GameType.MainGame) > afterLevel.GetValueOrDefault(ad.Id),
            Faults = faults.ToDictionary(static fault => fault.Key, static fault => fault.Value.ToFault()),
        };

    private static List<HouseAd> ToHouseAds(Dictionary<string, string> ads) =>
        [.. ads.Where(static ad => ad.Value is not null).Select(static ad => new HouseAd(ad.Key, ad.Value))];

    /// <summary>A simulated failure of an operation.</summary>
    public sealed class OperationFault
    {
        public bool fails;
        public bool refuses;
        public bool throws;
        public bool silent;

        /// <summary>Response delay in seconds.</summary>
        public double? delay;

        internal MediationScenario.Fault ToFault() =>
            new()
            {
                Fails = fails,
                Refuses = refuses,
                Throws = throws,
                Silent = silent,
                Delay = delay,
            };
    }
}
