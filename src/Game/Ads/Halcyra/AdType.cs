namespace OrreryGames.Halcyra;

/// <summary>The kind of an advert.</summary>
public enum AdType
{
    Banner,
    Interstitial,
    Rewarded,
    Unknown,
}

public static class AdTypeExtensions
{
    /// <summary>The kind as analytics names it.</summary>
    public static string ToAnalyticsString(this AdType type) =>
        type switch
        {
            AdType.Banner => "banner",
            AdType.Interstitial => "interstitial",
            AdType.Rewarded => "rewarded",
            _ => $"{type}",
        };
}
