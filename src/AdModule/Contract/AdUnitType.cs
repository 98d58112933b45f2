namespace EmberwickGames.Ads;

/// <summary>The kind of an advert. The game, the backend and this module number them differently: convert, never cast.</summary>
public enum AdUnitType
{
    Banner = 0,
    Rewarded = 1,
    Interstitial = 2,
}

/// <summary>The two generations of loading: by the game's settings, or as the backend wants it.</summary>
public enum AdUnitLoadStrategy
{
    Pooling_v2_6 = 2,
    Pooling_v3_0 = 3,
}
