namespace Lexora.Mediation;

/// <summary>Monitors the quality of the shown ads.</summary>
public interface IAdQualitySdk
{
    /// <param name="callback">Notified once of the result, at least one frame later.</param>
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

/// <summary>The names are written to logs as they are.</summary>
public enum AdQualityLogLevel
{
    NONE,
    ERROR,
    WARNING,
    INFO,
    DEBUG,
    VERBOSE,
}
