using System.Diagnostics.CodeAnalysis;

namespace Lexora.Managers;

/// <summary>Manages the glued tile groups of the current level.</summary>
public sealed class GluedTilesManager : SceneSingleton<GluedTilesManager>
{
    private GluedGroups groups = new();

    /// <summary>Whether the player has reached the first level with glued tiles.</summary>
    public bool Unlocked =>
        SaveManager.HasReached(ConfigController.Instance.GetConfig<GameplaySettings>().GluedTiles_UnlockLevel);

    public bool FTUECompleted => SaveManager.IsGluedTilesFTUECompleted;

    /// <summary>Loads the glued groups of a level for the player's current arrangement of tiles.</summary>
    /// <param name="shiftKey">The offset added to every index stored in the level.</param>
    public List<GluedGroupData> GetGluedData(
        Level? level,
        int currentSequenceIndex,
        IReadOnlyList<int>? playerSequence,
        int columns,
        int shiftKey
    )
    {
        groups = new();
        if (!Unlocked)
        {
            Log.Info("[GluedTilesManager] Glued tiles disabled by GameplaySettings for current level.");
        }
        else if (level?.HasGluedGroups() != true)
        {
            Log.Info("[GluedTilesManager] No glued groups for this level.");
        }
        else
        {
            groups = new(level, currentSequenceIndex, playerSequence ?? [], columns, shiftKey, Log.Info);
            if (GameManager.Instance.IsLoadingSave && !groups.IsEmpty)
            {
                // Split groups whose tiles are no longer adjacent. Saves of older versions can contain them.
                groups.SplitDisconnected(
                    StartingSequences.GetSequence(level, currentSequenceIndex).Sequence,
                    playerSequence ?? [],
                    columns
                );
            }
        }

        return groups.Copy();
    }

    /// <summary>Gets the tile swaps that move a dragged group to the target tile.</summary>
    public bool TryGetGroupSwapPairs(
        WordItem draggedTile,
        WordItem targetTile,
        [NotNullWhen(true)] out List<(WordItem Word, WordItem Other)>? swapPairs
    )
    {
        swapPairs = null;
        var board = WordManager.Instance;
        if (!Unlocked || board.BoardModel == null)
        {
            return false;
        }

        var pairs = groups.GetSwaps(
            board.BoardModel,
            draggedTile.SequenceIndex,
            targetTile.SequenceIndex,
            out var error
        );
        if (error != null)
        {
            Log.Warning(error);
        }

        swapPairs = pairs?.ConvertAll(pair =>
            (board.GetWordBySequenceIndex(pair.Word)!, board.GetWordBySequenceIndex(pair.Other)!)
        );
        return swapPairs != null;
    }

    public bool IsSequenceIndexGlued(int sequenceIndex) => groups.IsGlued(sequenceIndex);

    /// <summary>Removes a found category from its glued groups. Returns the remaining groups.</summary>
    public List<GluedGroupData> UpdateAfterCategoryCompletion(string categoryName)
    {
        if (!Unlocked)
        {
            groups = new();
        }
        else if (WordManager.Instance.BoardModel is { } board)
        {
            groups.RemoveCategory(board, categoryName);
        }

        return groups.Copy();
    }
}
