/*
 * Reads and writes the counters, tooltip names and times of the level being played, addressed by
 * GameType. Get and Set methods pass the call to PlayerSave, which decides where the value for a
 * GameType is kept. Increment methods read through Get, add, and write through Set, so they are
 * two steps and not atomic. Nothing here starts a new level or attempt by itself: the caller must
 * set the counters back.
 */
namespace Lexora.Gameplay;

/// <content>
/// Statistics of the current level. Main levels and season levels share them, but each has its own saved board.
/// </content>
public partial class SaveManager
{
    /// <summary>
    /// Takes no GameType and goes to a different PlayerSave member than GetSwipesMade and
    /// SetSwipesMade.
    /// </summary>
    [Unused]
    public static int SwipesMade
    {
        get => Save.SwipesMade;
        set => Save.SwipesMade = value;
    }

    public static int GetLevelAttempts(GameType gameType) => Save.GetLevelAttempts(gameType);

    public static void SetLevelAttempts(GameType gameType, int value) => Save.SetLevelAttempts(gameType, value);

    /// <summary>
    /// With 2 attempts stored, an increment of 1 writes 3. The increment isn't checked: 0 still
    /// writes the value again, and a negative number lowers the count.
    /// </summary>
    public static void IncrementLevelAttempts(GameType gameType, int increment) =>
        SetLevelAttempts(gameType, GetLevelAttempts(gameType) + increment);

    public static int GetSwipesMade(GameType gameType) => Save.GetSwipesMade(gameType);

    public static void SetSwipesMade(GameType gameType, int value) => Save.SetSwipesMade(gameType, value);

    public static void IncrementSwipesMade(GameType gameType) => SetSwipesMade(gameType, GetSwipesMade(gameType) + 1);

    public static int GetHintUsedInLevel(GameType gameType) => Save.GetHintUsedInLevel(gameType);

    public static void SetHintUsedInLevel(GameType gameType, int value) => Save.SetHintUsedInLevel(gameType, value);

    /// <summary>
    /// The caller chooses the step, while IncrementSwipesMade adds exactly 1 per call.
    /// </summary>
    public static void IncrementHintUsedInLevel(GameType gameType, int increment) =>
        SetHintUsedInLevel(gameType, GetHintUsedInLevel(gameType) + increment);

    public static int GetOutOfEnergyAdsWatchedInLevelAttempt(GameType gameType) =>
        Save.GetOutOfEnergyAdsWatchedInLevelAttempt(gameType);

    public static void SetOutOfEnergyAdsWatchedInLevelAttempt(GameType gameType, int value) =>
        Save.SetOutOfEnergyAdsWatchedInLevelAttempt(gameType, value);

    /// <summary>
    /// Counts within one attempt, so the caller has to set it to 0 when a new attempt begins, or
    /// the ads of the earlier attempt still count.
    /// </summary>
    public static void IncrementOutOfEnergyAdsWatchedInLevelAttempt(GameType gameType, int increment) =>
        SetOutOfEnergyAdsWatchedInLevelAttempt(gameType, GetOutOfEnergyAdsWatchedInLevelAttempt(gameType) + increment);

    public static int GetOutOfEnergyInLevel(GameType gameType) => Save.GetOutOfEnergyInLevel(gameType);

    public static void SetOutOfEnergyInLevel(GameType gameType, int value) =>
        Save.SetOutOfEnergyInLevel(gameType, value);

    /// <summary>
    /// Counts how often energy ran out, independently of the ads watched. Raising one of the two
    /// doesn't raise the other.
    /// </summary>
    public static void IncrementOutOfEnergyInLevel(GameType gameType, int increment) =>
        SetOutOfEnergyInLevel(gameType, GetOutOfEnergyInLevel(gameType) + increment);

    public static int GetEnergySpentInLevelAttempt(GameType gameType) => Save.GetEnergySpentInLevelAttempt(gameType);

    public static void SetEnergySpentInLevelAttempt(GameType gameType, int value) =>
        Save.SetEnergySpentInLevelAttempt(gameType, value);

    public static void IncrementEnergySpentInLevelAttempt(GameType gameType, int increment) =>
        SetEnergySpentInLevelAttempt(gameType, GetEnergySpentInLevelAttempt(gameType) + increment);

    public static int GetEnergyAddedInLevelAttempt(GameType gameType) => Save.GetEnergyAddedInLevelAttempt(gameType);

    public static void SetEnergyAddedInLevelAttempt(GameType gameType, int value) =>
        Save.SetEnergyAddedInLevelAttempt(gameType, value);

    /// <summary>
    /// The sum is formed as a long and then limited to the range of int. For example, 2,147,483,600
    /// plus 100 is stored as 2,147,483,647. Without the cast, the addition would overflow before it
    /// could be limited.
    /// </summary>
    public static void IncrementEnergyAddedInLevelAttempt(GameType gameType, int increment) =>
        SetEnergyAddedInLevelAttempt(
            gameType,
            int.CreateSaturating((long)GetEnergyAddedInLevelAttempt(gameType) + increment)
        );

    public static int GetColorLevelResetsCount(GameType gameType) => Save.GetColorLevelResetsCount(gameType);

    public static void SetColorLevelResetsCount(GameType gameType, int value) =>
        Save.SetColorLevelResetsCount(gameType, value);

    public static void IncrementColorLevelResetsCount(GameType gameType) =>
        SetColorLevelResetsCount(gameType, GetColorLevelResetsCount(gameType) + 1);

    public static int GetTooltipUsedTotal(GameType gameType) => Save.GetTooltipUsedTotal(gameType);

    public static void SetTooltipUsedTotal(GameType gameType, int value) => Save.SetTooltipUsedTotal(gameType, value);

    /// <summary>
    /// Changes only the number. The names in GetTooltipNames are a separate value and have to be
    /// updated separately.
    /// </summary>
    public static void IncrementTooltipUsedTotal(GameType gameType, int increment) =>
        SetTooltipUsedTotal(gameType, GetTooltipUsedTotal(gameType) + increment);

    public static List<string> GetTooltipNames(GameType gameType) => Save.GetTooltipNames(gameType);

    [Unused]
    public static void SetTooltipNames(GameType gameType, List<string> value) => Save.SetTooltipNames(gameType, value);

    [Unused]
    public static DateTime GetLevelStartTime(GameType gameType) => Save.GetLevelStartTime(gameType);

    /// <summary>
    /// Stores the moment only. It neither resets nor advances the play time, which is kept as its
    /// own value.
    /// </summary>
    public static void SetLevelStartTime(GameType gameType, DateTime value) => Save.SetLevelStartTime(gameType, value);

    public static float GetCurrentLevelPlayTime(GameType gameType) => Save.GetCurrentLevelPlayTime(gameType);

    /// <summary>
    /// Replaces the play time instead of adding to it. To add half a second to 12.5, the caller
    /// reads 12.5 and writes 13.
    /// </summary>
    public static void SetCurrentLevelPlayTime(GameType gameType, float value) =>
        Save.SetCurrentLevelPlayTime(gameType, value);
}
