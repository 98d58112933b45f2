/*
 * Holds the ad unit IDs of each format and returns them as new lists, reading a missing array as
 * empty, so a caller can change a list without changing the settings.
 */
namespace Lexora.Configs;

/// <summary>Ad units of each format. The last one of each list also accepts pre-bids.</summary>
public sealed class AdUnitsSettings : AbstractConfig
{
    public string[]? androidBannerAdIds;
    public string[]? androidInterstitialAdIds;
    public string[]? androidRewardedAdIds;

    [Unused]
    public string[]? iosBannerAdIds;

    [Unused]
    public string[]? iosInterstitialAdIds;

    [Unused]
    public string[]? iosRewardedAdIds;

    public string[]? InterstitialAdIds => androidInterstitialAdIds;
    public string[]? RewardedAdIds => androidRewardedAdIds;
    public string[]? BannerAdIds => androidBannerAdIds;

    public List<string> GetInterstitialAdUnits() => [.. InterstitialAdIds ?? []];

    public List<string> GetRewardedAdUnits() => [.. RewardedAdIds ?? []];

    public List<string> GetBannerAdUnits() => [.. BannerAdIds ?? []];

    /// <summary>
    /// Leaves out the last ID of both lists: [a, b, c] and [d] give [a, b]. A list with one ID or
    /// none adds nothing.
    /// </summary>
    public List<string> GetAdUnitsWithoutB2B() =>
        [.. GetInterstitialAdUnits().SkipLast(1), .. GetRewardedAdUnits().SkipLast(1)];

    public List<string> GetAdUnitsWithoutRetry() => GetAdUnitsWithoutB2B();
}
