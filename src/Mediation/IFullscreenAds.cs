namespace Lexora.Mediation;

/// <summary>
/// Full-screen ads of one format. Every event contains the ID of the ad unit and is sent to all listeners. A shown ad
/// raises <see cref="Displayed"/>, <see cref="RevenuePaid"/>, possibly <see cref="RewardReceived"/>, and
/// <see cref="Hidden"/>.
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

    /// <summary>
    /// Raised when the creative of the shown ad has received an ID, by which it can be reviewed. The arguments are the
    /// ad unit, this ID and the ad.
    /// </summary>
    event Action<string, string, MediationAdInfo>? ReviewCreativeIdGenerated;

    /// <summary>
    /// Raised when the player has earned the reward. Only rewarded ads raise this event, always before
    /// <see cref="Hidden"/>.
    /// </summary>
    event Action<string, MediationReward, MediationAdInfo>? RewardReceived;

    void Load(string adUnitId);

    /// <summary>Whether an ad is loaded that hasn't expired.</summary>
    bool IsReady(string adUnitId);

    void Show(string adUnitId, string? placement = null);

    void SetExtraParameter(string adUnitId, string key, string? value);

    /// <summary>
    /// Sets a parameter that is only used on this machine, such as the response to a pre-bid request.
    /// </summary>
    void SetLocalExtraParameter(string adUnitId, string key, object? value);
}
