namespace Lexora.Mediation;

/// <summary>Behavior of the simulated ad network. Never create it from remote settings.</summary>
public sealed record MediationScenario
{
    /// <summary>
    /// The same seed leads to the same sequence of delays, revenue and unfilled requests. The first ad is always
    /// random.
    /// </summary>
    public int Seed = 1;

    /// <summary>Fraction of ad requests that are successful, from 0 to 1.</summary>
    public double FillRate = 1;

    /// <summary>Seconds until the network responds.</summary>
    public Range Latency = new(0.3, 1.5);

    /// <summary>Revenue for showing an ad, in US dollars.</summary>
    public Range Revenue = new(0.002, 0.02);

    /// <summary>Seconds until a loaded ad expires.</summary>
    public double Expiry = 3600;

    /// <summary>Seconds until a visible banner is replaced by the next one.</summary>
    public double BannerRefresh = 60;

    public bool IsTablet;

    public IReadOnlyList<HouseAd> FullscreenAds = [];

    public IReadOnlyList<HouseAd> Banners = [];

    /// <summary>Whether an ad may currently be shown to the player.</summary>
    public Predicate<HouseAd> IsEligible = static _ => true;

    /// <summary>
    /// Simulated faults by operation: "initialize", "adQuality", "preBid.request", or an operation of a format
    /// ("interstitial", "rewarded", "banner") such as "rewarded.show". "show" alone applies to all formats, and "*" to
    /// all other operations.
    /// </summary>
    public Dictionary<string, Fault> Faults = [];

    /// <summary>
    /// How an operation fails. Events of the network ("displayed", "reward", "hidden") can only be missing or late.
    /// </summary>
    public sealed record Fault
    {
        /// <summary>The operation starts but fails.</summary>
        public bool Fails;

        /// <summary>The operation is refused immediately.</summary>
        public bool Refuses;

        /// <summary>The call throws an exception.</summary>
        public bool Throws;

        /// <summary>The operation is ignored and never responds.</summary>
        public bool Silent;

        /// <summary>Seconds until the response.</summary>
        public double? Delay;
    }

    public readonly record struct Range(double Min, double Max)
    {
        internal double At(double fraction) => Min + (Max - Min) * fraction;
    }
}
