using Lexora.Gameplay;
using Lexora.Gameplay.Models;
using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>Loads levels, sets the board up for them and answers what the others ask about them.</summary>
public sealed partial class LevelManager : SceneSingleton<LevelManager>
{
    /// <summary>The level on the board.</summary>
    public Level? CurrentLoadedLevel { get; private set; }

    /// <summary>Whether a level began with categories already found.</summary>
    public bool CategoriesFoundDuringInit { get; private set; }

    public bool CategoriesCompleteEventLogged { get; private set; }

    /// <summary>The number of the level that the player has come to.</summary>
    public static int CurrentLevelIndex(GameType gameType) => gameType == GameType.MainGame ? SaveManager.CurrentLevel : 1;

    public int AdvanceLevelIndex(GameType gameType) => CurrentLevelIndex(gameType);

    public void SetLevelIndex(GameType gameType, int levelIndex)
    {
    }

    /// <summary>The next start of the level takes its next arrangement.</summary>
    public void AdvanceSequence(GameType gameType)
    {
    }

    public void ResetSequence(GameType gameType)
    {
    }

    /// <summary>The last level that was loaded for a kind of play.</summary>
    public Level? GetCurrentLevel(GameType gameType) => CurrentLoadedLevel;
}
