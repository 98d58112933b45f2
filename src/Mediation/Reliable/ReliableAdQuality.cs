namespace Lexora.Mediation;

/// <summary>
/// Wraps the ad quality service, so that its exceptions don't reach the caller. It has no timeout, because the game
/// doesn't wait for the service.
/// </summary>
public sealed class ReliableAdQuality(IAdQualitySdk sdk) : IAdQualitySdk
{
    public void Initialize(
        string appKey,
        string userId,
        AdQualityLogLevel logLevel,
        IAdQualityInitCallback? callback = null
    ) => SafeCall.Try(() => sdk.Initialize(appKey, userId, logLevel, callback), "The ad quality");
}
