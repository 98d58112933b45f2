namespace Lexora.BonusLevels.Save;

/// <summary>The bonus levels that were played, and the one that was begun and not ended.</summary>
public sealed class BonusLevelSaveData
{
    public List<string> consumedIds = [];
    public bool hasEverBeenAvailable;
    public string inFlightBonusLevelId = "";
    public string inFlightBonusLevelName = "";
    public string inFlightBonusLevelType = "";
    public string inFlightStartedAtUtc = "";
    public int inFlightMainLevel;
    public float inFlightPlaytimeSeconds;

    public bool Merge(BonusLevelSaveData? other)
    {
        if (other == null)
        {
            return false;
        }

        var changed = FieldMerge.Unite(consumedIds, other.consumedIds) | (other.hasEverBeenAvailable && !hasEverBeenAvailable);
        hasEverBeenAvailable |= other.hasEverBeenAvailable;
        if (inFlightBonusLevelId.Length > 0 || other.inFlightBonusLevelId.Length == 0)
        {
            return changed;
        }

        inFlightBonusLevelId = other.inFlightBonusLevelId;
        inFlightBonusLevelName = other.inFlightBonusLevelName;
        inFlightBonusLevelType = other.inFlightBonusLevelType;
        inFlightStartedAtUtc = other.inFlightStartedAtUtc;
        inFlightMainLevel = other.inFlightMainLevel;
        inFlightPlaytimeSeconds = other.inFlightPlaytimeSeconds;
        return true;
    }
}
