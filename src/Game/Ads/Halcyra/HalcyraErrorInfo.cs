using Lexora.Mediation;

namespace OrreryGames.Halcyra;

/// <summary>Information about an ad that couldn't be shown.</summary>
public sealed class HalcyraErrorInfo
{
    public int Code;
    public string Message = "";
    public int MediatedNetworkErrorCode;
    public string AdLoadFailureInfo = "";
    public WaterfallInfo? WaterfallInfo;
    public HalcyraAdInfo? AdInfo;

    /// <summary>Whether the network didn't respond in time, rather than reporting an error.</summary>
    public bool IsResponseTimeout => Code == (int)MediationErrorCode.NoAnswer;

    public override string ToString() =>
        $"Code: {Code}, Message: {Message}, MediatedNetworkErrorCode: {MediatedNetworkErrorCode}, "
        + $"AdLoadFailureInfo: {AdLoadFailureInfo}, WaterfallInfo: {WaterfallInfo}, AdInfo: {AdInfo}";
}
