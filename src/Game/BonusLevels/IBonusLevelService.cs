namespace Lexora.BonusLevels.Services;

/// <summary>The one owner of the bonus levels: what is on offer, and what becomes of a level that is played.</summary>
public interface IBonusLevelService
{
    bool IsInitialized { get; }

    event Action<BonusLevelState>? OnStateChanged;

    void Initialize();

    /// <summary>The player has won a level of the main game.</summary>
    void NotifyLevelProgressed();

    /// <summary>The player sees that there is a bonus level.</summary>
    void NotifyShownToPlayer();

    BonusLevelData? GetNextBonusLevel(int mainLevelIndex);

    BonusLevelState GetState();

    /// <returns>Whether the level begins. Everything else comes by the callbacks.</returns>
    bool Play(BonusLevelPlayCallbacks callbacks);

    /// <summary>Shows the level that has loaded.</summary>
    void Show();

    /// <summary>Ends the level as left.</summary>
    void Close();

    /// <summary>Saves how long the level has been played.</summary>
    void RecordPlaytime();

    /// <summary>Goes on counting after a pause, which doesn't count.</summary>
    void ResumePlaytime();
}

public enum BonusLevelPlayResult
{
    Success,
    Fail,
    Exit,
}

/// <summary>What the player of a bonus level is told. Each may be left out.</summary>
public sealed class BonusLevelPlayCallbacks
{
    public Action? OnLoadStarted { get; init; }

    public Action? OnLoaded { get; init; }

    public Action<string>? OnLoadFailed { get; init; }

    public Action<BonusLevelPlayResult>? OnFinished { get; init; }
}
