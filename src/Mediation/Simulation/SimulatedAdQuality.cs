namespace Lexora.Mediation;

/// <summary>Simulates the initialization of the ad quality service. No ads are monitored.</summary>
internal sealed class SimulatedAdQuality(SimulationContext network) : IAdQualitySdk
{
    public void Initialize(
        string appKey,
        string userId,
        AdQualityLogLevel logLevel,
        IAdQualityInitCallback? callback = null
    )
    {
        var fault = network.BeginOperation("adQuality");
        network.Respond("adQuality", network.NextLatency(), () =>
        {
            if (fault.Fails || fault.Refuses || appKey.Length == 0)
            {
                callback?.AdQualitySdkInitFailed(
                    fault.Fails ? AdQualityInitError.NoNetwork : AdQualityInitError.InvalidAppKey,
                    "The simulated service doesn't start"
                );
            }
            else
            {
                callback?.AdQualitySdkInitSuccess();
            }
        });
    }
}
