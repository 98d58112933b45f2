namespace Lexora.Gameplay;

/// <summary>Typed access to everything that the game saves about the player. Setting a value saves it.</summary>
public sealed partial class SaveManager : SceneSingleton<SaveManager>
{
    /// <summary>Raised after sound effects or music were switched on or off.</summary>
    public static event Action? AudioSettingsChanged;

    /// <summary>Whether changes to the boards of started levels are saved.</summary>
    public new bool Enabled { get; set; }

    /// <summary>Whether the player gets the daily goals for paying players. This value isn't saved.</summary>
    public static bool DailyGoalsUsePaidSegment { get; set; }

    public static int CurrentLevel
    {
        get => Save.CurrentLevel;
        set => Save.CurrentLevel = value;
    }
    public static int TotalLevelCompleted
    {
        get => Save.TotalLevelCompleted;
        set => Save.TotalLevelCompleted = value;
    }
    public static int TotalAttempts
    {
        get => Save.TotalAttempts;
        set => Save.TotalAttempts = value;
    }
    public static int HintUsed
    {
        get => Save.HintUsed;
        set => Save.HintUsed = value;
    }
    public static int WinStreak
    {
        get => Save.WinStreak;
        set => Save.WinStreak = value;
    }
    public static List<int> WinStreaksThreshold
    {
        get => Save.WinStreaksThreshold;
        set => Save.WinStreaksThreshold = value;
    }
    public static int Hints
    {
        get => Save.Hints;
        set => Save.Hints = value;
    }
    public static int Coins
    {
        get => Save.Coins;
        set => Save.Coins = value;
    }
    public static bool StartingCoinsGranted
    {
        get => Save.StartingCoinsGranted;
        set => Save.StartingCoinsGranted = value;
    }

    private static PlayerSave Save => PlayerSave.Instance;

    /// <summary>
    /// Whether the player has reached the level that unlocks a feature. If this level is 0 or less, the feature is
    /// disabled.
    /// </summary>
    public static bool HasReached(int firstLevel) => firstLevel > 0 && CurrentLevel >= firstLevel;

    /// <summary>Deletes the player's progress on the device and in the cloud.</summary>
    public void DeleteSave() => Save.DeleteSave();

    public void Delete() => DeleteSave();
}
