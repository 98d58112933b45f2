/*
 * Reads and writes the counters of the level in play, with the game type choosing which statistics
 * object in the local record is used. The accessors reach that object through GetLevelStatistics,
 * and the setters then pass the assigned value to SaveToLocal, which saves only once the records
 * are loaded. Before that, Local creates a temporary record on each access, so reads give defaults
 * and writes are lost.
 */
namespace Vex.Save;

/// <content>Statistics of the level in play, for each game type.</content>
public partial class PlayerSave
{
    public LevelStatistics GetLevelStatistics(GameType gameType) => GameMode.Of(gameType).GetStatistics(Local);

    /// <summary>
    /// GetStatistics returns a reference to the slot in the record, so this assignment swaps in a
    /// new object. An object fetched earlier is then detached, and changes to it no longer reach
    /// the save; fetch it again after a reset.
    /// </summary>
    public void ResetLevelStatistics(GameType gameType) =>
        SaveToLocal(GameMode.Of(gameType).GetStatistics(Local) = new());

    public int GetTooltipUsedTotal(GameType gameType) => GetLevelStatistics(gameType).tooltipUsedTotal;

    public void SetTooltipUsedTotal(GameType gameType, int value) =>
        SaveToLocal(GetLevelStatistics(gameType).tooltipUsedTotal = value);

    /// <summary>
    /// Hands out the list without copying it. Code that adds a name has to call SaveToLocal itself.
    /// </summary>
    public List<string> GetTooltipNames(GameType gameType) => GetLevelStatistics(gameType).tooltipNames;

    [Unused]
    public void SetTooltipNames(GameType gameType, List<string> value) =>
        SaveToLocal(GetLevelStatistics(gameType).tooltipNames = value);

    public int GetLevelAttempts(GameType gameType) => GetLevelStatistics(gameType).levelAttempts;

    /// <summary>
    /// Replaces the count instead of adding to it: to go from 2 attempts to 3, pass
    /// GetLevelAttempts(gameType) + 1. The energy and ad counts of the attempt stay as they are.
    /// </summary>
    public void SetLevelAttempts(GameType gameType, int value) =>
        SaveToLocal(GetLevelStatistics(gameType).levelAttempts = value);

    [Unused]
    public int GetLastTotalCategories(GameType gameType) => GetLevelStatistics(gameType).lastTotalCategories;

    [Unused]
    public void SetLastTotalCategories(GameType gameType, int value) =>
        SaveToLocal(GetLevelStatistics(gameType).lastTotalCategories = value);

    public int GetOutOfEnergyAdsWatchedInLevelAttempt(GameType gameType) =>
        GetLevelStatistics(gameType).outOfEnergyAdsWatchedInLevelAttempt;

    public void SetOutOfEnergyAdsWatchedInLevelAttempt(GameType gameType, int value) =>
        SaveToLocal(GetLevelStatistics(gameType).outOfEnergyAdsWatchedInLevelAttempt = value);

    public int GetOutOfEnergyInLevel(GameType gameType) => GetLevelStatistics(gameType).outOfEnergyInLevel;

    public void SetOutOfEnergyInLevel(GameType gameType, int value) =>
        SaveToLocal(GetLevelStatistics(gameType).outOfEnergyInLevel = value);

    public int GetEnergySpentInLevelAttempt(GameType gameType) =>
        GetLevelStatistics(gameType).energySpentInLevelAttempt;

    public void SetEnergySpentInLevelAttempt(GameType gameType, int value) =>
        SaveToLocal(GetLevelStatistics(gameType).energySpentInLevelAttempt = value);

    public int GetEnergyAddedInLevelAttempt(GameType gameType) =>
        GetLevelStatistics(gameType).energyAddedInLevelAttempt;

    public void SetEnergyAddedInLevelAttempt(GameType gameType, int value) =>
        SaveToLocal(GetLevelStatistics(gameType).energyAddedInLevelAttempt = value);

    public int GetSwipesMade(GameType gameType) => GetLevelStatistics(gameType).swipesMade;

    public void SetSwipesMade(GameType gameType, int value) =>
        SaveToLocal(GetLevelStatistics(gameType).swipesMade = value);

    public int GetHintUsedInLevel(GameType gameType) => GetLevelStatistics(gameType).hintUsed;

    /// <summary>
    /// Leaves PlayerStatistics.hintUsed, the lifetime count in the cloud record, unchanged.
    /// </summary>
    public void SetHintUsedInLevel(GameType gameType, int value) =>
        SaveToLocal(GetLevelStatistics(gameType).hintUsed = value);

    public float GetCurrentLevelPlayTime(GameType gameType) => GetLevelStatistics(gameType).currentLevelPlayTime;

    public void SetCurrentLevelPlayTime(GameType gameType, float value) =>
        SaveToLocal(GetLevelStatistics(gameType).currentLevelPlayTime = value);

    public int GetColorLevelResetsCount(GameType gameType) => GetLevelStatistics(gameType).colorLevelResetsCount;

    public void SetColorLevelResetsCount(GameType gameType, int value) =>
        SaveToLocal(GetLevelStatistics(gameType).colorLevelResetsCount = value);

    [Unused]
    public DateTime GetLevelStartTime(GameType gameType) => SavedDate.Read(GetLevelStatistics(gameType).startTime);

    /// <summary>
    /// Assigns through StartTime, which takes a DateTime, whereas the getter converts the startTime
    /// field with SavedDate.Read.
    /// </summary>
    public void SetLevelStartTime(GameType gameType, DateTime value) =>
        SaveToLocal(GetLevelStatistics(gameType).StartTime = value);
}
