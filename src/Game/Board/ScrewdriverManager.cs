using Lexora.Gameplay;
using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;
using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>The boarded words of the level in play and the screwdrivers that free them.</summary>
public sealed class ScrewdriverManager : SceneSingleton<ScrewdriverManager>
{
    /// <summary>Whether the player has come to the levels with planks.</summary>
    public bool Unlocked => false;

    public bool FTUECompleted => SaveManager.IsScrewdriverFTUECompleted;

    /// <summary>Reads the planks of a level.</summary>
    /// <param name="shiftKey">What the level adds to every stored index.</param>
    public ScrewdriverLevelData GetScrewdriverData(
        Level? level, int currentSequenceIndex, IReadOnlyList<int>? playerSequence, int shiftKey) => new();

    /// <summary>Collects the screwdrivers of a found category, each of which takes a plank off. Answers what is left.</summary>
    public ScrewdriverLevelData UpdateAfterCategoryCompletion(string categoryName) => new();

    public bool IsSequenceIndexBoarded(int sequenceIndex) => false;
}
