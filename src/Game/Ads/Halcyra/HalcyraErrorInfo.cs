using Lexora.Mediation;

namespace OrreryGames.Halcyra;

/// <summary>Why an advert couldn't be shown.</summary>
public sealed class HalcyraErrorInfo
{
    public int Code;
    public string Message = "";
    public int MediatedNetworkErrorCode;
    public string AdLoadFailureInfo = "";
    public WaterfallInfo? WaterfallInfo;
    public HalcyraAdInfo? AdInfo;

    /// <summary>Nobody has said no: the network was silent for as long as it may be.</summary>
    public bool IsResponseTimeout => Code == (int)MediationErrorCode.NoAnswer;

    public override string ToString() =>
        $"Code: {Code}, Message: {Message}, MediatedNetworkErrorCode: {MediatedNetworkErrorCode}, "
        + $"AdLoadFailureInfo: {AdLoadFailureInfo}, WaterfallInfo: {WaterfallInfo}, AdInfo: {AdInfo}";
}
