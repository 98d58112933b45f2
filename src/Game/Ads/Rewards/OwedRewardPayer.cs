namespace Lexora.Services;

/// <summary>Pays at the start what an advert has earned in a run that was ended before the advert was closed.</summary>
public sealed class OwedRewardPayer : Component
{
    protected override void OnEnabled()
    {
        if (PlayerSave.Instance.OwedReward is { id.Length: > 0 } owed)
        {
            Log.Info($"[OwedRewardPayer] {owed.placement}: {owed.amount}");
            PlayerSave.Instance.InOneWrite(() => AdsManager.Instance.Pay(owed));
        }
    }
}
