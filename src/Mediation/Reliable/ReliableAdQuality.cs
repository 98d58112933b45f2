namespace Lexora.Mediation;

/// <summary>
/// Wraps the ad quality service, so that its exceptions don't reach the caller. The game doesn't wait for it.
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
