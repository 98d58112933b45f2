namespace Lexora.Mediation;

/// <summary>A watch over the adverts whose faults reach nobody. The game doesn't wait for it.</summary>
public sealed class ReliableAdQuality(IAdQualitySdk sdk) : IAdQualitySdk
{
    public void Initialize(
        string appKey,
        string userId,
        AdQualityLogLevel logLevel,
        IAdQualityInitCallback? callback = null
    ) => SafeCall.Try(() => sdk.Initialize(appKey, userId, logLevel, callback), "The ad quality");
}
