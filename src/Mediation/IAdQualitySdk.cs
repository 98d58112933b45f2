namespace Lexora.Mediation;

/// <summary>Watches over what the shown adverts are like.</summary>
public interface IAdQualitySdk
{
    /// <param name="callback">Is told once how it went, a frame later at the earliest; none when nobody wants to know.</param>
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

/// <summary>Logs write these names as they stand.</summary>
public enum AdQualityLogLevel
{
    NONE,
    ERROR,
    WARNING,
    INFO,
    DEBUG,
    VERBOSE,
}
