namespace Lexora.Services;

/// <content>Adverts that pay a hint. There are none yet.</content>
public sealed partial class AdsManager
{
    public bool IsHintRewardedAdAvailable => false;

    public void HintButtonClicked(Action<AdStatus> callback) => callback(AdStatus.NotAvailable);
}
