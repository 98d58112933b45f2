namespace Lexora.BonusLevels.Save;

public interface IBonusLevelConsumptionStore
{
    bool IsConsumed(string id);

    bool HasEverBeenAvailable { get; }

    void MarkEverBeenAvailable();

    /// <summary>Saves that the player has started a bonus level, so that it can't be played again.</summary>
    void MarkConsumed(string bonusLevelId, string bonusLevelName, string bonusLevelType, int mainLevel);

    /// <summary>Gets the bonus level in progress. Returns false if there is none.</summary>
    bool TryGetInFlight(
        out string? bonusLevelId,
        out string? bonusLevelName,
        out string? bonusLevelType,
        out int mainLevel,
        out float playtimeSeconds
    );

    void AddInFlightPlaytime(float seconds);

    void ClearInFlight();

    /// <summary>
    /// Makes the bonus level in progress available again, because it couldn't be loaded or the game was closed.
    /// </summary>
    void RevertConsumption();
}

/// <summary>Stores used bonus levels in the player's save. Every change is saved immediately.</summary>
public sealed class BonusLevelConsumptionStore : IBonusLevelConsumptionStore
{
    private static BonusLevelSaveData? Record => SaveManager.BonusLevels;

    public bool HasEverBeenAvailable => Record is { HasEverBeenAvailable: true };

    public bool IsConsumed(string id) => Record?.IsConsumed(id) == true;

    public void MarkEverBeenAvailable()
    {
        if (Record is { hasEverBeenAvailable: false } record)
        {
            record.hasEverBeenAvailable = true;
            SaveManager.SaveBonusLevels();
        }
    }

    public void MarkConsumed(string bonusLevelId, string bonusLevelName, string bonusLevelType, int mainLevel)
    {
        if (Record is { } record)
        {
            record.MarkConsumed(bonusLevelId);
            record.SetInFlight(bonusLevelId, bonusLevelName, bonusLevelType, mainLevel, VexDateTime.Now);
            SaveManager.SaveBonusLevels();
        }
    }

    public bool TryGetInFlight(
        out string? bonusLevelId,
        out string? bonusLevelName,
        out string? bonusLevelType,
        out int mainLevel,
        out float playtimeSeconds
    )
    {
        var record = Record is { HasInFlight: true } ? Record : null;
        bonusLevelId = record?.inFlightBonusLevelId;
        bonusLevelName = record?.inFlightBonusLevelName;
        bonusLevelType = record?.inFlightBonusLevelType;
        mainLevel = record?.inFlightMainLevel ?? 0;
        playtimeSeconds = record?.inFlightPlaytimeSeconds ?? 0;
        return record != null;
    }

    public void AddInFlightPlaytime(float seconds)
    {
        if (seconds > 0 && Record is { HasInFlight: true } record)
        {
            record.inFlightPlaytimeSeconds += seconds;
            SaveManager.SaveBonusLevels();
        }
    }

    public void ClearInFlight()
    {
        if (Record is { HasInFlight: true } record)
        {
            record.ClearInFlight();
            SaveManager.SaveBonusLevels();
        }
    }

    public void RevertConsumption()
    {
        Record?.consumedIds?.Remove(Record.inFlightBonusLevelId);
        ClearInFlight();
    }
}
