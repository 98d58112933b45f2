using Lexora.Gameplay;
using Lexora.Gameplay.Domain;

namespace Lexora.Managers;

/// <content>Glue, planks and screwdrivers on the tiles.</content>
public sealed partial class WordManager
{
    /// <summary>What a resumed board held complete already; none on a fresh one.</summary>
    public BoardHydrationResult? LastHydrationResult { get; private set; }

    public void ApplyGlueDirectionsToWords(IReadOnlyList<GluedGroupData>? groups, bool instant, bool waitForLevelStart)
    {
    }

    public void ApplyScrewdriverDataToWords(ScrewdriverLevelData screwdriverData, bool init, bool instant, bool waitForLevelStart)
    {
    }

    /// <summary>A screwdriver has done its work: its plank comes off.</summary>
    public void TryUnboardWord(int screwdriverIndex, int targetBoardedWordIndex)
    {
    }

    /// <summary>The way from a screwdriver to the boarded tile that it frees.</summary>
    public List<GridDirection> GetScrewdriverDirections(WordItem? screwdriverWord, int targetBoardedWordIndex) => [];

    public List<GridDirection> GetRelativeDirections(WordItem word1, WordItem word2) => [];
}
