using Lexora.Mediation;

namespace Lexora.Configs;

/// <summary>How the advertising network behaves on this machine, and its adverts. A developer has it otherwise in MediationSettings.local.json.</summary>
public sealed class MediationSettings : AbstractConfig
{
    public int seed = 1;

    /// <summary>How many of the wishes for an advert are granted, from 0 to 1.</summary>
    public double fillRate = 1;

    /// <summary>From the least to the most, in seconds.</summary>
    public double[] latency = [0.3, 1.5];

    /// <summary>From the least to the most, in dollars for one showing.</summary>
    public double[] revenue = [0.002, 0.02];

    /// <summary>Seconds until a loaded advert is too old.</summary>
    public double expiry = 3600;

    /// <summary>Seconds that a banner stays.</summary>
    public double bannerRefresh = 60;

    public bool isTablet;

    /// <summary>Shows screens that only say that they are adverts, and no network.</summary>
    public bool isFake;

    /// <summary>By the name of their text.</summary>
    public Dictionary<string, string> fullscreenAds = [];

    /// <inheritdoc cref="fullscreenAds"/>
    public Dictionary<string, string> banners = [];

    /// <summary>The level that a player must have won to see an advert: it tells of something that begins there.</summary>
    public Dictionary<string, int> afterLevel = [];

    /// <summary>What operations do wrong, by their names ("rewarded.show", "load"); "*" stands for all the others.</summary>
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

    /// <summary>What an operation does wrong.</summary>
    public sealed class OperationFault
    {
        public bool fails;
        public bool refuses;
        public bool throws;
        public bool silent;

        /// <summary>Seconds until it answers.</summary>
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
