/*
 * Copies the mediation library's ad, error and waterfall objects field by field into the game's
 * own types. The error conversion builds on the ad conversion, and both use the null-tolerant
 * waterfall conversion.
 */
using Lexora.Mediation;

namespace OrreryGames.Halcyra;

/// <summary>Converts the ad network's records to the game's own.</summary>
public static class AppLovinHalcyraExtensions
{
    /// <summary>
    /// Fields that aren't assigned here, such as RetryAttempts and AdDuration, keep their defaults
    /// until a caller fills them in.
    /// </summary>
    public static HalcyraAdInfo GetHalcyraAdInfo(this MediationAdInfo info) =>
        new()
        {
            AdUnitIdentifier = info.AdUnitIdentifier,
            AdFormat = info.AdFormat,
            NetworkName = info.NetworkName,
            NetworkPlacement = info.NetworkPlacement,
            Placement = info.Placement,
            CreativeIdentifier = info.CreativeIdentifier,
            Revenue = info.Revenue,
            RevenuePrecision = info.RevenuePrecision,
            DspName = info.DspName,
            LatencyMillis = info.LatencyMillis,
            WaterfallInfo = info.WaterfallInfo.GetWaterfallInfo(),
        };

    /// <summary>
    /// The result can hold two waterfalls: the error's own and, inside AdInfo, the ad's. The cast
    /// to int matches HalcyraErrorInfo.IsResponseTimeout, which compares Code as a number.
    /// </summary>
    public static HalcyraErrorInfo GetHalcyraErrorInfo(this MediationErrorInfo error, MediationAdInfo info) =>
        new()
        {
            Code = (int)error.Code,
            Message = error.Message,
            MediatedNetworkErrorCode = error.MediatedNetworkErrorCode,
            AdLoadFailureInfo = error.AdLoadFailureInfo,
            WaterfallInfo = error.WaterfallInfo.GetWaterfallInfo(),
            AdInfo = info.GetHalcyraAdInfo(),
        };

    private static WaterfallInfo? GetWaterfallInfo(this MediationWaterfallInfo? waterfall) =>
        waterfall == null ? null : new(waterfall.Name, waterfall.TestName, waterfall.LatencyMillis);
}
