namespace Lexora.Mediation;

/// <summary>How the advertising network of this machine behaves. Nothing that comes from outside may reach it.</summary>
public sealed record MediationScenario
{
    /// <summary>The same seed brings the same adverts, delays and earnings in the same order.</summary>
    public int Seed = 1;

    /// <summary>How many of the wishes for an advert are granted, from 0 to 1.</summary>
    public double FillRate = 1;

    /// <summary>Seconds that an answer takes.</summary>
    public Range Latency = new(0.3, 1.5);

    /// <summary>Dollars that one showing pays.</summary>
    public Range Revenue = new(0.002, 0.02);

    /// <summary>Seconds until a loaded advert is too old to be shown.</summary>
    public double Expiry = 3600;

    /// <summary>Seconds until a banner on the screen makes room for the next.</summary>
    public double BannerRefresh = 60;

    public bool IsTablet;

    public IReadOnlyList<HouseAd> FullscreenAds = [];

    public IReadOnlyList<HouseAd> Banners = [];

    /// <summary>Which of them may be shown to the player at the moment.</summary>
    public Predicate<HouseAd> IsEligible = static _ => true;

    /// <summary>
    /// What goes wrong, by operation: "initialize", "preBid", "adQuality", or one of a format ("interstitial", "rewarded",
    /// "banner") such as "rewarded.show". "show" alone means it for every format, "*" stands for all the others.
    /// </summary>
    public Dictionary<string, Fault> Faults = [];

    /// <summary>How an operation misbehaves. What the network only tells ("displayed", "reward", "hidden") can be silent or late.</summary>
    public sealed record Fault
    {
        /// <summary>It begins and doesn't succeed.</summary>
        public bool Fails;

        /// <summary>It says at once that it doesn't do this.</summary>
        public bool Refuses;

        /// <summary>The call itself throws.</summary>
        public bool Throws;

        /// <summary>It does nothing and never answers.</summary>
        public bool Silent;

        /// <summary>Seconds until it answers.</summary>
        public double? Delay;
    }

    public readonly record struct Range(double Min, double Max)
    {
        internal double At(double part) => Min + (Max - Min) * part;
    }
}
