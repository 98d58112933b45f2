namespace Lexora.Mediation;

/// <summary>
/// The adverts of one format that fill the screen. Every event comes with the ad unit's id and goes to every listener.
/// A show is told as displayed, revenue paid, perhaps the reward, and hidden.
/// </summary>
public interface IFullscreenAds
{
    event Action<string, MediationAdInfo>? Loaded;

    event Action<string, MediationErrorInfo>? LoadFailed;

    event Action<string, MediationAdInfo>? Displayed;

    event Action<string, MediationErrorInfo, MediationAdInfo>? DisplayFailed;

    event Action<string, MediationAdInfo>? Clicked;

    event Action<string, MediationAdInfo>? Hidden;

    event Action<string, MediationAdInfo>? RevenuePaid;

    /// <summary>The picture that was shown has got an id for reviews: ad unit, that id, advert.</summary>
    event Action<string, string, MediationAdInfo>? ReviewCreativeIdGenerated;

    /// <summary>The player has earned the reward. Only rewarded adverts tell this, and before they are hidden.</summary>
    event Action<string, MediationReward, MediationAdInfo>? RewardReceived;

    void Load(string adUnitId);

    /// <summary>Whether an advert is there that has not expired.</summary>
    bool IsReady(string adUnitId);

    void Show(string adUnitId, string? placement = null);

    void SetExtraParameter(string adUnitId, string key, string? value);

    /// <summary>A parameter that stays on this machine, such as the answer to a pre-bid.</summary>
    void SetLocalExtraParameter(string adUnitId, string key, object? value);
}
