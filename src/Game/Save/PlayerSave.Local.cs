using System.Diagnostics.CodeAnalysis;

namespace Vex.Save;

/// <content>Values in the local record, which stays on the device.</content>
public partial class PlayerSave
{
    public string UserId
    {
        get => Local.userId;
        set => SaveLocal(Local.userId = value);
    }
    public int LoopBaseTotalNormalLevels
    {
        get => Local.loopBaseTotalNormalLevels;
        set => SaveLocal(Local.loopBaseTotalNormalLevels = value);
    }
    public int LoopNewContentShift
    {
        get => Local.loopNewContentShift;
        set => SaveLocal(Local.loopNewContentShift = value);
    }
    public string LoopLanguage
    {
        get => Local.loopLanguage;
        set => SaveLocal(Local.loopLanguage = value);
    }
    public int EmojiLegacyNormalLevel
    {
        get => Local.emojiLegacyNormalLevel;
        set => SaveLocal(Local.emojiLegacyNormalLevel = value);
    }
    public bool EmojiFeatureSeen
    {
        get => Local.emojiFeatureSeen;
        set => SaveLocal(Local.emojiFeatureSeen = value);
    }
    public int EmojiKnownTotalEmojiLevels
    {
        get => Local.emojiKnownTotalEmojiLevels;
        set => SaveLocal(Local.emojiKnownTotalEmojiLevels = value);
    }
    public NotificationState NotificationState
    {
        get => Local.notificationState;
        set => SaveLocal(Local.notificationState = value);
    }

    public bool HapticEnabled
    {
        get => Local.settingsState.hapticEnabled;
        set => SaveLocal(Local.settingsState.hapticEnabled = value);
    }
    public bool SoundEnabled
    {
        get => Local.settingsState.soundEnabled;
        set => SaveLocal(Local.settingsState.soundEnabled = value);
    }
    public bool MusicEnabled
    {
        get => Local.settingsState.musicEnabled;
        set => SaveLocal(Local.settingsState.musicEnabled = value);
    }

    public DateTime CoinEconomy_FreeCoinsLastClaimTime
    {
        get => Local.coinEconomyLocal.FreeCoinsLastClaimTime;
        set => SaveLocal(Local.coinEconomyLocal.FreeCoinsLastClaimTime = value);
    }
    public int CoinEconomy_FreeCoinsClaimCount
    {
        get => Local.coinEconomyLocal.freeCoinsClaimCount;
        set => SaveLocal(Local.coinEconomyLocal.freeCoinsClaimCount = value);
    }
    public int CoinEconomy_FreeCoinsLastResetDay
    {
        get => Local.coinEconomyLocal.freeCoinsLastResetDay;
        set => SaveLocal(Local.coinEconomyLocal.freeCoinsLastResetDay = value);
    }
    public int CoinEconomy_ShopNotificationLastCheckDay
    {
        get => Local.coinEconomyLocal.shopNotificationLastCheckDay;
        set => SaveLocal(Local.coinEconomyLocal.shopNotificationLastCheckDay = value);
    }
    public bool CoinEconomy_ShopNotificationShown
    {
        get => Local.coinEconomyLocal.shopNotificationShown;
        set => SaveLocal(Local.coinEconomyLocal.shopNotificationShown = value);
    }

    // Setting a board to null clears it.
    [AllowNull]
    public BoardState BoardState
    {
        get => Local.boardState;
        set => SaveLocal(Local.boardState = value ?? new());
    }

    // The main game's board in a language whose levels currently can't be loaded.
    [AllowNull]
    public BoardState BoardSetAside
    {
        get => Local.boardSetAside;
        set => SaveLocal(Local.boardSetAside = value ?? new());
    }

    [AllowNull]
    public BoardState DailyChallengeBoardState
    {
        get => Local.dailyChallengeBoardState;
        set => SaveLocal(Local.dailyChallengeBoardState = value ?? new());
    }

    [AllowNull]
    public BoardState SeasonEventBoardState
    {
        get => Local.seasonEventBoardState;
        set => SaveLocal(Local.seasonEventBoardState = value ?? new());
    }

    public PendingPurchases? PendingPurchases => LocalSaveConfig?.owedPurchases;

    public PendingReward PendingReward
    {
        get => Local.owedReward;
        set => SaveLocal(Local.owedReward = value);
    }

    public BonusLevelSaveData? BonusLevels => LocalSaveConfig?.bonusLevels;

    // Statistics of the level in play in the main game or the season event.
    public int SwipesMade
    {
        get => Level.swipesMade;
        set => SaveLocal(Level.swipesMade = value);
    }
    public int HintUsedInLevel
    {
        get => Level.hintUsed;
        set => SaveLocal(Level.hintUsed = value);
    }
    public DateTime LevelStartTime
    {
        get => Level.StartTime;
        set => SaveLocal(Level.StartTime = value);
    }
    public float CurrentLevelPlayTime
    {
        get => Level.currentLevelPlayTime;
        set => SaveLocal(Level.currentLevelPlayTime = value);
    }
    public int ColorLevelResetsCount
    {
        get => Level.colorLevelResetsCount;
        set => SaveLocal(Level.colorLevelResetsCount = value);
    }
}
