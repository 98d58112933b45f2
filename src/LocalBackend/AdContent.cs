namespace Lexora.LocalBackend;

/// <summary>
/// The ad backend's settings for the game's ads, from content/backend/adverts.json. If a value is 0 or an empty list,
/// the ad module uses its own default. The times between interstitials are an exception: 0 means no waiting time.
/// </summary>
public sealed record AdContent
{
    /// <summary>Default time in seconds between two interstitials.</summary>
    private const int DefaultInterval = 300;

    public required IReadOnlyList<string> Banners { get; init; }

    public required Format Interstitials { get; init; }

    public required Format RewardedAds { get; init; }

    /// <summary>Timeout of a request to the ad backend in seconds, including retries.</summary>
    public required int RequestBudget { get; init; }

    /// <summary>Seconds from the first request to the first interstitial.</summary>
    public required int FirstInterstitialAfter { get; init; }

    /// <summary>Seconds between two interstitials.</summary>
    public required int NextInterstitialAfter { get; init; }

    /// <param name="notify">
    /// Called with an error message for each invalid value in the file. Invalid values are ignored.
    /// </param>
    public static AdContent Read(string path, Action<string> notify)
    {
        var file = LenientJson.Read(path, notify);
        return new()
        {
            Banners = file["banners"].List(static id => id.As(ContentJsonContext.Default.String)),
            Interstitials = ReadFormat(file["interstitials"]),
            RewardedAds = ReadFormat(file["rewardedAds"]),
            RequestBudget = file["requestBudget"].As(ContentJsonContext.Default.Int32),
            FirstInterstitialAfter = file["firstInterstitialAfter"].As(ContentJsonContext.Default.NullableInt32)
                ?? DefaultInterval,
            NextInterstitialAfter = file["nextInterstitialAfter"].As(ContentJsonContext.Default.NullableInt32)
                ?? DefaultInterval,
        };

        static Format ReadFormat(LenientJson format) =>
            new(
                format["loadsAtOnce"].As(ContentJsonContext.Default.Int32),
                format["recacheAfter"].As(ContentJsonContext.Default.Int32),
                format["units"]
                    .ToDictionary(
                        static (_, unit) =>
                            new Unit(
                                unit["floors"].As(ContentJsonContext.Default.ListDecimal) ?? [],
                                unit["delays"].As(ContentJsonContext.Default.ListInt32) ?? []
                            )
                    )
            );
    }

    /// <param name="LoadsAtOnce">Maximum number of simultaneous loads.</param>
    /// <param name="RecacheAfter">Seconds between two checks whether a loaded ad can still be shown.</param>
    public sealed record Format(int LoadsAtOnce, int RecacheAfter, IReadOnlyDictionary<string, Unit> Units);

    /// <summary>
    /// How to load an ad unit. Both lists contain one value per attempt. The last value also applies to all further
    /// attempts.
    /// </summary>
    /// <param name="Floors">Minimum revenue for showing an ad 1000 times, in US dollars.</param>
    /// <param name="Delays">Seconds to wait after a failed load.</param>
    public sealed record Unit(IReadOnlyList<decimal> Floors, IReadOnlyList<int> Delays);
}
