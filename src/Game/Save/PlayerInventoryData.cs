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

    /// <summary>How often each of the player's devices has changed what is here. The last field, so that no damage leaves it newer than the others.</summary>
    public Dictionary<string, long> changes = [];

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

    public void CountChange(string device) => changes[device] = changes.GetValueOrDefault(device) + 1;

    /// <summary>
    /// What was spent stays spent: a copy that knows of no change that is missing here is old, and one that knows of all takes
    /// the place of this one. Only where each knows of something else does the larger number count, and where one can't tell.
    /// </summary>
    public PlayerInventoryData Merge(PlayerInventoryData? other)
    {
        if (other == null || ReferenceEquals(this, other))
        {
            return this;
        }

        var canTell = changes.Count > 0 && other.changes.Count > 0;
        if (canTell && other.Knows(this))
        {
            if (!Knows(other))
            {
                FieldMerge.Take(this, other, nameof(changes));
            }
        }
        else if (!canTell || !Knows(other))
        {
            FieldMerge.Join(this, other, nameof(changes));
        }

        foreach (var (device, count) in other.changes)
        {
            changes[device] = Math.Max(count, changes.GetValueOrDefault(device));
        }

        return this;
    }

    /// <summary>Whether every change that the other knows of is in here.</summary>
    private bool Knows(PlayerInventoryData other) => other.changes.All(change => changes.GetValueOrDefault(change.Key) >= change.Value);
}
