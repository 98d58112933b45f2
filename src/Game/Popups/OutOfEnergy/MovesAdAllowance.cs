namespace Lexora.Popups;

/// <summary>Limits how many ads the player can watch for additional moves.</summary>
public sealed class MovesAdAllowance(EnergySystemSettings settings) : AdAllowance
{
    public override int MaxAds => settings.MaxRewarded;

    public override int Left
    {
        get => SaveManager.OutOfEnergyAdsAvailable;
        protected set => SaveManager.OutOfEnergyAdsAvailable = value;
    }

    protected override int ResetMinutes => settings.MaxResetTime;

    protected override DateTime UsedUpAt
    {
        get => SaveManager.OutOfEnergyCooldownStartTime;
        set => SaveManager.OutOfEnergyCooldownStartTime = value;
    }

    protected override DateTime UtcNow => VexDateTime.UtcNow;
}
