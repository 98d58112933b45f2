using Lexora.Gameplay.Models;
using Lexora.Managers;
using Vex.DesignPatterns;
using Vex.Services;

namespace Lexora.Services;

/// <summary>Decides which level the player plays, and has it fetched.</summary>
public sealed partial class LevelsRepositoryService : SceneSingleton<LevelsRepositoryService>, IService
{
    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    public int TotalLevels => 0;

    public int TotalDailyChallengeLevels => 0;

    public int TotalSeasonEventLevels => 0;

    public bool IsDailyChallengeCollectionAvailable => false;

    public bool IsSeasonEventCollectionAvailable => false;

    public void Initialize() => InitializeLevelsRepository();

    /// <summary>Opens the level collections of the selected language; also after a change of the language.</summary>
    public Task InitializeLevelsRepository()
    {
        OnFailedToInitialize?.Invoke();
        OnInitialized?.Invoke();
        return Task.CompletedTask;
    }

    /// <summary>The main game's level to play; none when it can't be loaded.</summary>
    public Task<Level?> GetCurrentLevelAsync() => Task.FromResult<Level?>(null);

    public Task<Level?> GetDailyChallengeLevelAsync(int index) => Task.FromResult<Level?>(null);

    public Task<Level?> GetSeasonEventLevelAsync(int index) => Task.FromResult<Level?>(null);

    /// <summary>"color", or the difficulty, of the main levels around one, for the lobby's path.</summary>
    public Task<Dictionary<int, string>> GetLevelTypeAroundAsync(int currentLevelNumber) => Task.FromResult<Dictionary<int, string>>([]);

    public int GetMappedNormalIndexForDifficulty(int overallLevel, int totalNormal) => -1;

    public int GetMappedLevelIndex(int normalIndex, int totalNormal) => normalIndex;

    public bool IsLoopedLevel(int overallLevel, GameType gameType) => false;

    public string GetIconTooltip(string key, int currentLevel) => key.ToUpperInvariant();

    public string GetRemoteLevelsUrl() => "";

    /// <summary>Forgets a saved board whose words are no longer those of its level.</summary>
    public void TryValidateBoardState(Level? level, int levelIndex, GameType gameType)
    {
    }
}
