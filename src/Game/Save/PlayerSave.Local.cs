/*
 * Exposes values of the local record as properties, so that a plain assignment changes the record
 * and also saves it. Each setter passes its assignment to SaveToLocal as the argument, so the new
 * value is in place before the save is requested. Lists and boards are handed out as live objects,
 * and changes made inside them need a separate call to SaveToLocal.
 */
using System.Diagnostics.CodeAnalysis;

namespace Vex.Save;

/// <content>Values in the local record, which stays on the device.</content>
public partial class PlayerSave
{
    public string UserId
    {
        get => Local.userId;
        set => SaveToLocal(Local.userId = value);
    }
    public int LoopBaseTotalNormalLevels
    {
        get => Local.loopBaseTotalNormalLevels;
        set => SaveToLocal(Local.loopBaseTotalNormalLevels = value);
    }
    public int LoopNewContentShift
    {
        get => Local.loopNewContentShift;
        set => SaveToLocal(Local.loopNewContentShift = value);
    }
    public string LoopLanguage
    {
        get => Local.loopLanguage;
        set => SaveToLocal(Local.loopLanguage = value);
    }
    /// <summary>
    /// Has no setter: change the list in place, then call SaveToLocal. Before loading, each read
    /// gives the list of another temporary record, so additions are lost.
    /// </summary>
    public List<SavedLevelLoop> LoopsOfOtherLanguages => Local.loopsOfOtherLanguages;

    [Unused]
    public int EmojiLegacyNormalLevel
    {
        get => Local.emojiLegacyNormalLevel;
        set => SaveToLocal(Local.emojiLegacyNormalLevel = value);
    }

    [Unused]
    public bool EmojiFeatureSeen
    {
        get => Local.emojiFeatureSeen;
        set => SaveToLocal(Local.emojiFeatureSeen = value);
    }

    [Unused]
    public int EmojiKnownTotalEmojiLevels
    {
        get => Local.emojiKnownTotalEmojiLevels;
        set => SaveToLocal(Local.emojiKnownTotalEmojiLevels = value);
    }
    public NotificationState NotificationState
    {
        get => Local.notificationState;
        set => SaveToLocal(Local.notificationState = value);
    }

    public bool HapticEnabled
    {
        get => Local.settingsState.hapticEnabled;
        set => SaveToLocal(Local.settingsState.hapticEnabled = value);
    }
    public bool SoundEnabled
    {
        get => Local.settingsState.soundEnabled;
        set => SaveToLocal(Local.settingsState.soundEnabled = value);
    }
    public bool MusicEnabled
    {
        get => Local.settingsState.musicEnabled;
        set => SaveToLocal(Local.settingsState.musicEnabled = value);
    }

    public DateTime CoinEconomy_FreeCoinsLastClaimTime
    {
        get => Local.coinEconomyLocal.FreeCoinsLastClaimTime;
        set => SaveToLocal(Local.coinEconomyLocal.FreeCoinsLastClaimTime = value);
    }
    /// <summary>
    /// Storing a new CoinEconomy_FreeCoinsLastResetDay leaves this count as it is, so resetting
    /// both takes two assignments.
    /// </summary>
    public int CoinEconomy_FreeCoinsClaimCount
    {
        get => Local.coinEconomyLocal.freeCoinsClaimCount;
        set => SaveToLocal(Local.coinEconomyLocal.freeCoinsClaimCount = value);
    }
    public int CoinEconomy_FreeCoinsLastResetDay
    {
        get => Local.coinEconomyLocal.freeCoinsLastResetDay;
        set => SaveToLocal(Local.coinEconomyLocal.freeCoinsLastResetDay = value);
    }
    public int CoinEconomy_ShopNotificationLastCheckDay
    {
        get => Local.coinEconomyLocal.shopNotificationLastCheckDay;
        set => SaveToLocal(Local.coinEconomyLocal.shopNotificationLastCheckDay = value);
    }
    public bool CoinEconomy_ShopNotificationShown
    {
        get => Local.coinEconomyLocal.shopNotificationShown;
        set => SaveToLocal(Local.coinEconomyLocal.shopNotificationShown = value);
    }

    // Setting a board to null clears it.
    [AllowNull]
    public BoardState BoardState
    {
        get => Local.boardState;
        // Null becomes a new board, so HasBoardState can read level and playerSequence without
        // checking the board for null.
        set => SaveToLocal(Local.boardState = value ?? new());
    }

    // The main game's board in a language whose levels currently can't be loaded.
    [AllowNull]
    public BoardState BoardSetAside
    {
        get => Local.boardSetAside;
        // To set the main board aside, assign BoardState here first, then set BoardState to null.
        // The board survives, because null puts a new object into BoardState instead of emptying
        // the old one.
        set => SaveToLocal(Local.boardSetAside = value ?? new());
    }

    [AllowNull]
    public BoardState DailyChallengeBoardState
    {
        get => Local.dailyChallengeBoardState;
        set => SaveToLocal(Local.dailyChallengeBoardState = value ?? new());
    }

    [AllowNull]
    public BoardState SeasonEventBoardState
    {
        get => Local.seasonEventBoardState;
        set => SaveToLocal(Local.seasonEventBoardState = value ?? new());
    }

    /// <summary>
    /// Reads LocalSaveConfig instead of Local, so the result is null before loading. Through Local,
    /// a caller could add a purchase to a temporary record and lose it.
    /// </summary>
    public PendingPurchases? PendingPurchases => LocalSaveConfig?.owedPurchases;

    public PendingReward PendingReward
    {
        get => Local.owedReward;
        // This save doesn't report whether the reward reached the disk. Where that matters, call
        // SaveToLocalImmediate afterwards and check its result.
        set => SaveToLocal(Local.owedReward = value);
    }

    public BonusLevelSaveData? BonusLevels => LocalSaveConfig?.bonusLevels;

    // Statistics of the level in play in the main game or the season event.
    public int SwipesMade
    {
        // Level is Local.levelStatistics, without the choice by GameMode. Where the game type
        // varies, use GetSwipesMade and SetSwipesMade.
        get => Level.swipesMade;
        set => SaveToLocal(Level.swipesMade = value);
    }

    [Unused]
    public int HintUsedInLevel
    {
        get => Level.hintUsed;
        set => SaveToLocal(Level.hintUsed = value);
    }

    [Unused]
    public DateTime LevelStartTime
    {
        get => Level.StartTime;
        set => SaveToLocal(Level.StartTime = value);
    }

    [Unused]
    public float CurrentLevelPlayTime
    {
        get => Level.currentLevelPlayTime;
        set => SaveToLocal(Level.currentLevelPlayTime = value);
    }

    [Unused]
    public int ColorLevelResetsCount
    {
        get => Level.colorLevelResetsCount;
        // Level is looked up on each access, so once its object in the record is replaced, this
        // works on the new one.
        set => SaveToLocal(Level.colorLevelResetsCount = value);
    }
}
