namespace EmberwickGames.Ads;

/// <summary>Data of the event that is raised when a full-screen ad was closed.</summary>
/// <param name="Duration">Seconds for which the ad was shown, rounded down.</param>
public sealed record AdHiddenPayload(int Duration, string? TriggerKey);

/// <summary>The result of loading an ad: either an ad or an error.</summary>
public sealed record AdRequestResult(
    bool IsSuccess,
    string AdUnitId,
    MediationAdInfo? AdInfo,
    MediationErrorInfo? ErrorInfo
)
{
    public static AdRequestResult Success(string adUnitId, MediationAdInfo adInfo) => new(true, adUnitId, adInfo, null);

    public static AdRequestResult Failure(string adUnitId, MediationErrorInfo errorInfo) =>
        new(false, adUnitId, null, errorInfo);
}

/// <param name="WaterfallFullLatency">Latency of the whole waterfall in milliseconds; 0 if unknown.</param>
public sealed record CustomAdInfo(MediationAdInfo? AdInfo, long WaterfallFullLatency);

public sealed record CustomErrorAdInfo(string AdUnitIdentifier, MediationErrorInfo? ErrorInfo)
{
    public override string ToString() => $"AdUnitIdentifier: {AdUnitIdentifier}, ErrorInfo: {ErrorInfo}";
}

/// <summary>Why a requested ad wasn't shown.</summary>
/// <param name="AdGuid">
/// ID of the ad that failed to be shown; empty if no ad was available or its ID is unknown.
/// </param>
public readonly record struct AdNotStartedInfo(
    CustomErrorAdInfo? CustomErrorAdInfo,
    string Reason,
    Guid AdGuid,
    string Placement
)
{
    public override string ToString() => $"Reason: {Reason}\nCustomErrorAdInfo: {CustomErrorAdInfo}";
}

/// <summary>An in-app purchase.</summary>
/// <param name="PurchasedAt">Time of the purchase in UTC.</param>
public sealed record InAppPurchaseInfo(string ProductId, DateTime PurchasedAt, string? PaymentReference = null);
