namespace Lexora.LocalBackend;

/// <summary>
/// What the advertising backend wants of the game's adverts, from content/backend/adverts.json. Where it says nothing, with 0 or an empty
/// list, the module has its own values.
/// </summary>
public sealed record AdContent
{
    /// <summary>Seconds between adverts that nobody asked for, where the file has no number.</summary>
    private const int DefaultInterval = 300;

    public required IReadOnlyList<string> Banners { get; init; }

    public required Kind Interstitials { get; init; }

    public required Kind RewardedAds { get; init; }

    /// <summary>Seconds for one call with all its attempts.</summary>
    public required int RequestBudget { get; init; }

    /// <summary>Seconds from the first call to the first interstitial.</summary>
    public required int FirstInterstitialAfter { get; init; }

    /// <summary>Seconds from one interstitial to the next.</summary>
    public required int NextInterstitialAfter { get; init; }

    /// <param name="notify">Hears of what is impossible in the file, and so left out.</param>
    public static AdContent Read(string path, Action<string> notify)
    {
        var file = LenientJson.Read(path, notify);
        return new()
        {
            Banners = file["banners"].List(static id => id.As(ContentJsonContext.Default.String)),
            Interstitials = KindIn(file["interstitials"]),
            RewardedAds = KindIn(file["rewardedAds"]),
            RequestBudget = file["requestBudget"].As(ContentJsonContext.Default.Int32),
            FirstInterstitialAfter = file["firstInterstitialAfter"].As(ContentJsonContext.Default.NullableInt32)
                ?? DefaultInterval,
            NextInterstitialAfter = file["nextInterstitialAfter"].As(ContentJsonContext.Default.NullableInt32)
                ?? DefaultInterval,
        };

        static Kind KindIn(LenientJson kind) =>
            new(
                kind["loadsAtOnce"].As(ContentJsonContext.Default.Int32),
                kind["recacheAfter"].As(ContentJsonContext.Default.Int32),
                kind["units"]
                    .ToDictionary(
                        static (_, unit) =>
                            new Unit(
                                unit["floors"].As(ContentJsonContext.Default.ListDecimal) ?? [],
                                unit["delays"].As(ContentJsonContext.Default.ListInt32) ?? []
                            )
                    )
            );
    }

    /// <param name="LoadsAtOnce">Loads that may run at one time.</param>
    /// <param name="RecacheAfter">Seconds from one look at a loaded advert to the next.</param>
    public sealed record Kind(int LoadsAtOnce, int RecacheAfter, IReadOnlyDictionary<string, Unit> Units);

    /// <summary>The numbers go by attempt, and the last ones count for all further attempts.</summary>
    /// <param name="Floors">Dollars that a thousand shown adverts have to pay at least.</param>
    /// <param name="Delays">Seconds to wait after a load that failed.</param>
    public sealed record Unit(IReadOnlyList<decimal> Floors, IReadOnlyList<int> Delays);
}
