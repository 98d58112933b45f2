namespace Lexora.BonusLevels.Save;

public interface IBonusLevelConsumptionStore
{
    bool IsConsumed(string id);

    bool HasEverBeenAvailable { get; }

    void MarkEverBeenAvailable();

    /// <summary>Uses a level up, and remembers that it is being played.</summary>
    void MarkConsumed(string bonusLevelId, string bonusLevelName, string bonusLevelType, int mainLevel);

    /// <summary>The level that was begun and has not ended.</summary>
    bool TryGetInFlight(
        out string? bonusLevelId,
        out string? bonusLevelName,
        out string? bonusLevelType,
        out int mainLevel,
        out float playtimeSeconds
    );

    void AddInFlightPlaytime(float seconds);

    void ClearInFlight();

    /// <summary>The level that was begun couldn't be shown, and isn't used up.</summary>
    void RevertConsumption();
}

/// <summary>Keeps what becomes of bonus levels in the player's save. Every change is on the disk at once.</summary>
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
        var record = Record is { HasInFlight: true } running ? running : null;
        (bonusLevelId, bonusLevelName, bonusLevelType) = (
            record?.inFlightBonusLevelId,
            record?.inFlightBonusLevelName,
            record?.inFlightBonusLevelType
        );
        (mainLevel, playtimeSeconds) = (record?.inFlightMainLevel ?? 0, record?.inFlightPlaytimeSeconds ?? 0);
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
