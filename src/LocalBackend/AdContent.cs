namespace Lexora.LocalBackend;

/// <summary>What the advertising backend wants of the game's adverts, from content/backend/adverts.json.</summary>
public sealed record AdContent
{
    public required IReadOnlyList<string> Banners { get; init; }

    public required Kind Interstitials { get; init; }

    public required Kind RewardedAds { get; init; }

    /// <summary>Seconds for one call with all its attempts.</summary>
    public required int RequestBudget { get; init; }

    /// <summary>Seconds from the first call to the first interstitial.</summary>
    public required int FirstInterstitialAfter { get; init; }

    /// <summary>Seconds from one interstitial to the next.</summary>
    public required int NextInterstitialAfter { get; init; }

    /// <param name="LoadsAtOnce">Loads that may run at one time.</param>
    /// <param name="RecacheAfter">Seconds from one look at a loaded advert to the next.</param>
    public sealed record Kind(int LoadsAtOnce, int RecacheAfter, IReadOnlyDictionary<string, Unit> Units);

    /// <summary>The numbers go by attempt, and the last ones count for all further attempts.</summary>
    /// <param name="Floors">Dollars that a thousand shown adverts have to pay at least.</param>
    /// <param name="Delays">Seconds to wait after a load that failed.</param>
    public sealed record Unit(IReadOnlyList<decimal> Floors, IReadOnlyList<int> Delays);
}
