namespace Lexora.Mediation;

/// <summary>Why an ad failed to load or to be shown.</summary>
public sealed record MediationErrorInfo
{
    public MediationErrorCode Code { get; init; } = MediationErrorCode.Unspecified;

    public string Message { get; init; } = "";

    public int MediatedNetworkErrorCode { get; init; }

    public string MediatedNetworkErrorMessage { get; init; } = "";

    /// <summary>The responses of all requested ad sources.</summary>
    public string AdLoadFailureInfo { get; init; } = "";

    public MediationWaterfallInfo? WaterfallInfo { get; init; }

    public long LatencyMillis { get; init; }
}

/// <summary>Known errors. Their names are sent to analytics.</summary>
public enum MediationErrorCode
{
    Unspecified = -1,
    NoFill = 1,
    NetworkError = 2,
    NetworkTimeout = 3,
    InvalidAdUnit = 4,
    NotInitialized = 5,
    AdNotReady = 6,
    AdExpired = 7,
    AdAlreadyShowing = 8,
    DisplayFailed = 9,

    /// <summary>The ad network didn't respond within the timeout.</summary>
    NoAnswer = 10,
}
