/*
 * Names the ad formats and maps them to lowercase analytics names; a value without its own case,
 * such as Unknown, yields its member name unchanged.
 */
namespace OrreryGames.Halcyra;

/// <summary>Ad format.</summary>
public enum AdType
{
    Banner,
    Interstitial,
    Rewarded,
    Unknown,
}

public static class AdTypeExtensions
{
    /// <summary>Returns the format's name in analytics.</summary>
    public static string ToAnalyticsString(this AdType type) =>
        type switch
        {
            AdType.Banner => "banner",
            AdType.Interstitial => "interstitial",
            AdType.Rewarded => "rewarded",
            _ => $"{type}",
        };
}
