namespace Lexora.Managers;

/// <summary>Keeps the board's lists of tiles right while pictures merge.</summary>
public sealed class GridFillService(List<WordItem> words, List<WordItem> visibleWords, List<WordItem> hiddenWords)
{
    /// <summary>Turns the hidden rows of a fresh board round, so that words come in from the left first.</summary>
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

    /// <summary>Takes merged tiles off the lists. They stay on the screen until their animation has ended.</summary>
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
