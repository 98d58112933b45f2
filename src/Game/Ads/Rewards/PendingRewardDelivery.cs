namespace Lexora.Services;

/// <summary>Grants a pending reward at startup, if the game was closed while the ad was open.</summary>
public sealed class PendingRewardDelivery : Component
{
    protected override void OnEnabled()
    {
        if (PlayerSave.Instance.PendingReward is { id.Length: > 0 } pending)
        {
            Log.Info($"[PendingRewardDelivery] {pending.placement}: {pending.amount}");
            PlayerSave.Instance.SaveAtomically(() => AdsManager.Instance.GrantReward(pending));
        }
    }
}
