using Lexora.Gameplay;
using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;
using Vex.DesignPatterns;

namespace Lexora.Managers;

/// <summary>The glued groups of the level in play.</summary>
public sealed class GluedTilesManager : SceneSingleton<GluedTilesManager>
{
    /// <summary>Whether the player has come to the levels with glue.</summary>
    public bool Unlocked => false;

    public bool FTUECompleted => SaveManager.IsGluedTilesFTUECompleted;

    /// <summary>Reads the groups of a level, as they lie in the player's arrangement.</summary>
    /// <param name="shiftKey">What the level adds to every stored index.</param>
    public List<GluedGroupData> GetGluedData(
        Level? level, int currentSequenceIndex, IReadOnlyList<int>? playerSequence, int columns, int shiftKey) => [];

    /// <summary>Pairs each tile of a dragged group with the tile that it would change places with.</summary>
    public bool TryGetGroupSwapPairs(WordItem draggedTile, WordItem targetTile, out List<(WordItem, WordItem)>? swapPairs)
    {
        swapPairs = null;
        return false;
    }

    public bool IsSequenceIndexGlued(int sequenceIndex) => false;

    /// <summary>Breaks the glue of a found category. Answers what is left.</summary>
    public List<GluedGroupData> UpdateAfterCategoryCompletion(string categoryName) => [];
}
