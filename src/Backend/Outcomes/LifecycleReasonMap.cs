namespace Skyloom;

public enum InitializeError
{
    InvalidApiKey = 0,
    Network = 1,
    Internal = 2,
}

public enum SetLogLevelError
{
    InvalidLevel = 0,
    Internal = 1,
}

/// <summary>Converts error reports to the errors of initializing the client and of setting its log level.</summary>
public static class LifecycleReasonMap
{
    public static InitializeError ToInitializeError(SdkErrorReport report) =>
        report.Domain switch
        {
            SdkErrorDomain.Input => InitializeError.InvalidApiKey,
            SdkErrorDomain.Networking => InitializeError.Network,
            _ => InitializeError.Internal,
        };

    public static SetLogLevelError ToSetLogLevelError(SdkErrorReport report) =>
        report.Domain is SdkErrorDomain.Input ? SetLogLevelError.InvalidLevel : SetLogLevelError.Internal;
}
