namespace Lexora.Services;

/// <summary>Pays at the start what an advert has earned in a run that was ended before the advert was closed.</summary>
public sealed class PendingRewardDelivery : Component
{
    protected override void OnEnabled()
    {
        if (PlayerSave.Instance.PendingReward is { id.Length: > 0 } pending)
        {
            Log.Info($"[OwedRewardPayer] {pending.placement}: {pending.amount}");
            PlayerSave.Instance.SaveAtomically(() => AdsManager.Instance.GrantReward(pending));
        }
    }
}
