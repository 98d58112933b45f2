namespace EmberwickGames.Ads;

/// <summary>
/// Ad type. The game, the backend and this module number the types differently, so convert them instead of casting.
/// </summary>
public enum AdUnitType
{
    Banner = 0,
    Rewarded = 1,
    Interstitial = 2,
}

/// <summary>How ads are loaded: according to the game's settings (v2.6), or controlled by the backend (v3.0).</summary>
public enum AdUnitLoadStrategy
{
    Pooling_v2_6 = 2,
    Pooling_v3_0 = 3,
}
