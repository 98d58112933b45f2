namespace Lexora.Managers;

/// <summary>Arranges the hidden tiles of a new board, and removes merged tiles from the board's lists.</summary>
public sealed class GridFillService(List<WordItem> words, List<WordItem> visibleWords, List<WordItem> hiddenWords)
{
    /// <summary>
    /// Reverses the order of the tiles in each hidden row of a new board. Column 0 is the rightmost one, so the words
    /// then appear in the level's order from left to right.
    /// </summary>
    public void RearrangeHiddenWords(int columns)
    {
        if (hiddenWords.Count == 0)
        {
            Log.Info("[WordManager] No hidden words to rearrange or GridController not found");
            return;
        }

        Log.Info(
            $"[WordManager] Rearranging {hiddenWords.Count} hidden words across "
                + $"{hiddenWords.CountBy(word => word.GridIndex / columns).Count()} rows"
        );
        foreach (var word in hiddenWords)
        {
            word.GridIndex += columns - 1 - 2 * (word.GridIndex % columns);
        }

        hiddenWords.Sort(static (one, other) => one.GridIndex.CompareTo(other.GridIndex));
        Log.Info("[WordManager] Hidden words rearrangement completed - list reordered by new grid indices");
    }

    /// <summary>
    /// Removes merged tiles from the board's lists of tiles. They stay visible until their animation has finished.
    /// </summary>
    public void RemoveCategory(IReadOnlyList<WordItem> merged, string category)
    {
        Log.Info($"[WordManager] Removing {merged.Count} words from category '{category}'");
        foreach (var word in merged)
        {
            Log.Info($"[WordManager] Removing word '{word.WordText}' at grid position {word.GridIndex}");
            visibleWords.Remove(word);
            words.Remove(word);
        }

        Log.Info($"[WordManager] Category '{category}' removal complete. Remaining words: {words.Count}");
    }
}
