namespace Lexora.Services;

/// <summary>Pays at the start what an advert has earned in a run that was ended before the advert was closed.</summary>
public sealed class OwedRewardPayer : Component
{
    private static PlayerSave Save => PlayerSave.Instance;

    protected override void OnEnabled()
    {
        if (Save.OwedReward is not { id.Length: > 0 } owed)
        {
            return;
        }

        Log.Info($"[OwedRewardPayer] {owed.placement}: {owed.amount}");
        Save.InOneWrite(() =>
        {
            // The cloud may know already that it is paid, but no board.
            if (Save.TryTakeReward(owed.id) || owed.placement == AdsManager.OUT_OF_ENERGY_REWARDED_AD_PLACEMENT)
            {
                SaveManager.RewardedAdCount++;
                AdvertReward.In(owed.placement)?.Pay(owed);
            }
        });
    }
}
