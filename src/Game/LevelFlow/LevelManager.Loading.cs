using Lexora.Gameplay.Models;

namespace Lexora.Managers;

/// <content>From a level's number to the board in play.</content>
public sealed partial class LevelManager
{
    /// <summary>Whether the level was found and set up.</summary>
    public Task<bool> LoadLevel(int levelOrder, GameType gameType) => Task.FromResult(false);

    public void InitializeLevelSystems(Level? currentLevel, int levelIndex, int currentSequenceIndex)
    {
    }

    /// <summary>Goes back to the main game's level.</summary>
    public Task ReassignCurrentLevel() => Task.CompletedTask;
}
