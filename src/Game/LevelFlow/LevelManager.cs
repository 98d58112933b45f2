using Lexora.Gameplay;
using Lexora.Gameplay.Models;
using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>Loads levels, sets them up and knows the one in play.</summary>
public sealed partial class LevelManager : SceneSingleton<LevelManager>
{
    public Level? CurrentLoadedLevel { get; private set; }

    public static bool IsCurrentColorLevel() => false;

    public static bool IsCurrentEmojiLevel() => false;

    /// <summary>The number of the level that the player has come to.</summary>
    public int CurrentLevelIndex(GameType gameType) => gameType == GameType.MainGame ? SaveManager.CurrentLevel : 1;

    public LevelDifficultyState GetCurrentLevelDifficulty() => LevelDifficultyState.Normal;

    public int GetCurrentLevelTotalPictureCategories() => CurrentLoadedLevel?.GetPictureCategories().Count ?? 0;
}
