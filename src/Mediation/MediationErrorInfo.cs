namespace Lexora.Mediation;

/// <summary>Why an advert didn't come or didn't show.</summary>
public sealed record MediationErrorInfo
{
    public MediationErrorCode Code { get; init; } = MediationErrorCode.Unspecified;

    public string Message { get; init; } = "";

    public int MediatedNetworkErrorCode { get; init; }

    public string MediatedNetworkErrorMessage { get; init; } = "";

    /// <summary>What each of the asked networks answered.</summary>
    public string AdLoadFailureInfo { get; init; } = "";

    public MediationWaterfallInfo? WaterfallInfo { get; init; }

    public long LatencyMillis { get; init; }
}

/// <summary>The faults that have names; analytics sends the name.</summary>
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

    /// <summary>The network had said nothing for so long that this counted as a failure.</summary>
    NoAnswer = 10,
}
