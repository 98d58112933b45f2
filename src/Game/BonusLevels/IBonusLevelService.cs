namespace Lexora.BonusLevels.Services;

/// <summary>Determines the next bonus level, plays it, and processes its result.</summary>
public interface IBonusLevelService
{
    bool IsInitialized { get; }

    event Action<BonusLevelState>? OnStateChanged;

    void Initialize();

    /// <summary>Must be called when the player has completed a main level.</summary>
    void NotifyLevelProgressed();

    /// <summary>Must be called when the lobby shows a bonus level.</summary>
    void NotifyShownToPlayer();

    BonusLevelData? GetNextBonusLevel(int mainLevelIndex);

    BonusLevelState GetState();

    /// <summary>Starts loading the next bonus level. The callbacks report its progress and result.</summary>
    /// <returns>Whether the level was started.</returns>
    bool Play(BonusLevelPlayCallbacks callbacks);

    /// <summary>Shows the level after it has loaded.</summary>
    void Show();

    /// <summary>
    /// Ends the level with the result <see cref="BonusLevelPlayResult.Exit"/>, unless the player has won.
    /// </summary>
    void Close();

    /// <summary>Adds the time since the last call to the level's playtime and saves it.</summary>
    void RecordPlaytime();

    /// <summary>Continues to measure the playtime after a pause, without counting the pause.</summary>
    void ResumePlaytime();
}

public enum BonusLevelPlayResult
{
    Success,
    Fail,
    Exit,
}

/// <summary>Notifications about a bonus level. All of them are optional.</summary>
public sealed class BonusLevelPlayCallbacks
{
    public Action? OnLoadStarted { get; init; }

    public Action? OnLoaded { get; init; }

    public Action<string>? OnLoadFailed { get; init; }

    public Action<BonusLevelPlayResult>? OnFinished { get; init; }
}
