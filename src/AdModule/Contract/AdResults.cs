namespace EmberwickGames.Ads;

/// <summary>A full-screen advert was closed.</summary>
/// <param name="Duration">Whole seconds on the screen.</param>
public sealed record AdHiddenPayload(int Duration, string? TriggerKey);

/// <summary>How a load ended: with an advert or with an error.</summary>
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

/// <param name="WaterfallFullLatency">In milliseconds.</param>
public sealed record CustomAdInfo(MediationAdInfo? AdInfo, long WaterfallFullLatency);

public sealed record CustomErrorAdInfo(string AdUnitIdentifier, MediationErrorInfo? ErrorInfo)
{
    public override string ToString() => $"AdUnitIdentifier: {AdUnitIdentifier}, ErrorInfo: {ErrorInfo}";
}

/// <summary>Why a wished advert didn't start.</summary>
/// <param name="AdGuid">The advert that should have been shown; empty when there was none.</param>
public readonly record struct AdNotStartedInfo(
    CustomErrorAdInfo? CustomErrorAdInfo,
    string Reason,
    Guid AdGuid,
    string Placement
)
{
    public override string ToString() => $"Reason: {Reason}\nCustomErrorAdInfo: {CustomErrorAdInfo}";
}

/// <summary>Something that the player has bought.</summary>
public sealed record InAppPurchaseInfo(string ProductId, DateTime PurchasedAt, string? PaymentReference = null);
