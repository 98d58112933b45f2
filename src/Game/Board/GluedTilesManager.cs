using System.Diagnostics.CodeAnalysis;

namespace Lexora.Managers;

/// <summary>The glued groups of the level in play.</summary>
public sealed class GluedTilesManager : SceneSingleton<GluedTilesManager>
{
    private GluedGroups groups = new();

    /// <summary>Whether the player has come to the levels with glue.</summary>
    public bool Unlocked =>
        SaveManager.HasReached(ConfigController.Instance.GetConfig<GameplaySettings>().GluedTiles_UnlockLevel);

    public bool FTUECompleted => SaveManager.IsGluedTilesFTUECompleted;

    /// <summary>Reads the groups of a level, as they lie in the player's arrangement.</summary>
    /// <param name="shiftKey">What the level adds to every stored index.</param>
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
                // Older versions could tear a group apart and saved it so.
                groups.SplitDisconnected(
                    StartingSequences.GetSequence(level, currentSequenceIndex).Sequence,
                    playerSequence ?? [],
                    columns
                );
            }
        }

        return groups.Copy();
    }

    /// <summary>The exchanges that carry a dragged group onto a tile.</summary>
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

    /// <summary>Breaks the glue of a found category. Answers what is left.</summary>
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
