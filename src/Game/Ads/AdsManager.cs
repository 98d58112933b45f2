namespace Lexora.Services;

/// <summary>Shows adverts where the game has a place for them, and tells each caller how it went.</summary>
public sealed class AdsManager : SceneSingleton<AdsManager>
{
    /// <summary>A level starts without an advert.</summary>
    public void PlayButtonClicked(int level, Action<AdStatus> callback) => callback(AdStatus.Disabled);

    /// <summary>A restart comes without an advert.</summary>
    public void RestartButtonClicked(Action<AdStatus> callback) => callback(AdStatus.Disabled);

    /// <summary>There are no adverts yet that pay a hint.</summary>
    public bool IsHintRewardedAdAvailable => false;

    public void HintButtonClicked(Action<AdStatus> callback) => callback(AdStatus.NotAvailable);
}
