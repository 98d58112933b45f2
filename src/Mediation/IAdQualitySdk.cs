namespace Lexora.Mediation;

/// <summary>Monitors the quality of the shown ads.</summary>
public interface IAdQualitySdk
{
    /// <param name="callback">Notified of the result once, at least one frame after the call.</param>
    void Initialize(string appKey, string userId, AdQualityLogLevel logLevel, IAdQualityInitCallback? callback = null);
}

public interface IAdQualityInitCallback
{
    void AdQualitySdkInitSuccess();

    void AdQualitySdkInitFailed(AdQualityInitError error, string message);
}

public enum AdQualityInitError
{
    Unknown,
    InvalidAppKey,
    NoNetwork,
    Timeout,
}

/// <summary>Log level of the ad quality service.</summary>
public enum AdQualityLogLevel
{
    NONE,
    ERROR,
    WARNING,
    INFO,
    DEBUG,
    VERBOSE,
}
