namespace EmberwickGames.Ads.Internal;

/// <summary>State of a full-screen ad unit.</summary>
internal enum AdState
{
    NotInitialized = 0,
    ReadyToLoad = 1,
    DelayedToLoad = 2,
    Loading = 3,
    Ready = 4,
    Playing = 5,
    Error = 6,
}

/// <summary>Thrown when a selected ad can't be shown.</summary>
internal sealed class AdDisplayFailedException(CustomErrorAdInfo error, Guid loadId) : Exception($"{error}")
{
    public CustomErrorAdInfo CustomErrorAdInfo { get; } = error;

    public Guid LoadId { get; } = loadId;
}
