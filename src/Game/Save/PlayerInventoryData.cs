namespace Lexora.Configs;

/// <summary>What the player owns. Counts of adverts below 0 have not been filled yet.</summary>
public sealed class PlayerInventoryData
{
    public int hints;
    public int coins;
    public bool startingCoinsGranted;
    public int outOfEnergyAdsAvailable = -1;
    public string outOfEnergyCooldownStartTime = "";
    public int hintAdsAvailable = -1;
    public string hintAdsCooldownStartTime = "";

    public DateTime OutOfEnergyCooldownStartTime
    {
        get => SavedDate.Read(outOfEnergyCooldownStartTime);
        set => outOfEnergyCooldownStartTime = SavedDate.Write(value);
    }

    public DateTime HintAdsCooldownStartTime
    {
        get => SavedDate.Read(hintAdsCooldownStartTime);
        set => hintAdsCooldownStartTime = SavedDate.Write(value);
    }

    public PlayerInventoryData Merge(PlayerInventoryData? other) => FieldMerge.Into(this, other);
}
