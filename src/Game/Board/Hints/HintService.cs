/*
 * Runs a hint from choosing its tiles to highlighting them. On color levels ShowHint hands over to
 * a painting plan; on other levels it first looks for a category with a single tile left to hint,
 * then uses the configured selection mode. Chosen tiles pass through ShowHintsForWords, which
 * highlights them, and are recorded in hintedWords, which later choices consult.
 * SetLastSwappedWords supplies the tiles for the strategy that searches the rows of the last swap.
 * This state belongs to one board, so ClearRecentHints has to run between boards.
 */
namespace Lexora.Managers;

/// <summary>Chooses the tiles that a hint highlights. Remembers them, so that later hints choose others.</summary>
/// <param name="coroutineHost">The board. Pending hints are canceled when its level ends.</param>
/// <param name="getWordsAtRow">Returns the tiles of a row, given the row and the number of columns.</param>
public sealed partial class HintService(
    List<WordItem> visibleWords,
    List<WordItem> allWords,
    WordManager coroutineHost,
    Func<int, int, List<WordItem>> getWordsAtRow,
    Action<WordItem, WordItem?, CategoryColorInfo> onHintShown
)
{
    /// <summary>
    /// Grows with each hint. When random selection finds no pair, it empties this list and tries
    /// once more, so tiles can be hinted again.
    /// </summary>
    private readonly List<WordItem> hintedWords = [];
    /// <summary>
    /// Categories in the order of their first highlight. Each tile is given its category's
    /// position, so entries must not move: the first category keeps 0 and the second 1, even when
    /// random selection empties hintedWords.
    /// </summary>
    private readonly List<string> hintedCategories = [];
    private WordItem? lastSwappedWord1;
    private WordItem? lastSwappedWord2;
    private WordItem? lastHintedWord1;
    private WordItem? lastHintedWord2;

    private static float SequenceDelay => AnimationData.Current.hintSequenceDelay;

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>
    /// Also the number of tiles in a complete category, which the selection compares against.
    /// </summary>
    private int Columns => coroutineHost.Grid.VisibleColumns;

    /// <summary>Shows a hint. Returns false if none can be shown now.</summary>
    public bool ShowHint() =>
        LevelManager.IsCurrentColorLevel()
            ? TryShowHintForColorLevel()
            : TryCompleteLastRemainingWord()
                || Settings.HintSelectionMode switch
                {
                    HintSelectionMode.Random => PickAnyWordsRandomly(),
                    HintSelectionMode.Intelligent => ShowHintIntelligently(),
                    _ => false,
                };

    public void SetLastSwappedWords(WordItem? word1, WordItem? word2) =>
        (lastSwappedWord1, lastSwappedWord2) = (word1, word2);

    /// <summary>
    /// Clears the hint history. Call this when the board is cleared, because tiles are reused for other words.
    /// </summary>
    public void ClearRecentHints()
    {
        hintedWords.Clear();
        hintedCategories.Clear();
        lastSwappedWord1 = lastSwappedWord2 = lastHintedWord1 = lastHintedWord2 = null;
        Log.Info("[WordManager-Hint] Cleared recently hinted words tracking");
    }

    public void AddToRecentHints(IReadOnlyList<WordItem?> words)
    {
        // Drops nulls, so a hint with a single tile, [word, null], adds one entry.
        hintedWords.AddRange(words.OfType<WordItem>());
        Log.Info($"[WordManager-Hint] Added {words.Count} words to recent hints. Queue size: {hintedWords.Count}");
    }

    public bool IsWordRecentlyHinted(WordItem word) => hintedWords.Contains(word);

    public bool IsWordEligibleForHint(WordItem word) => !IsWordRecentlyHinted(word) && !word.IsBoardedAndLocked();

    /// <summary>Highlights the first tile at once and the second after a short delay.</summary>
    public void ShowHintsForWords(WordItem word1, WordItem? word2, bool dontSave)
    {
        // Looked up first because it throws for a category without a color, before any tile is
        // highlighted or saved.
        var color = GetCategoryColorInfoForWord(word1);
        Highlight(word1);
        if (word2 != null)
        {
            // Not awaited, so the steps below don't wait for the second highlight.
            HighlightAfterDelayAsync(word2).Forget();
        }

        if (Settings.HintBehaviour == HintBehaviour.ResetOnNextHint)
        {
            foreach (var previous in new[] { lastHintedWord1, lastHintedWord2 })
            {
                // Tiles that are part of the new hint keep their highlight: after A and B, a hint
                // for B and C resets only A. The fields still hold the previous pair here and are
                // replaced after the loop.
                if (previous is { IsRevealed: false } && previous != word1 && previous != word2)
                {
                    previous.ResetHint();
                }
            }
        }

        lastHintedWord1 = word1;
        lastHintedWord2 = word2;
        if (!dontSave)
        {
            SaveManager.Instance.SaveHintedWords([word1, word2], GameManager.Instance.CurrentGameType);
        }

        onHintShown(word1, word2, color);
    }

    public CategoryColorInfo GetCategoryColorInfoForWord(WordItem word) =>
        CategoryManager.Instance.GetCategoryColorInfo(word.Category)
        ?? throw new InvalidOperationException($"The category '{word.Category}' has no color.");

    /// <summary>Highlights the saved hints of a restored board.</summary>
    public async Task RestoreHintsIfAnyAsync(GameType gameType)
    {
        await Frame.Delay(0.1, coroutineHost.LevelEndToken);
        var saved = SaveManager.Instance.HintedWordsIndices(GameMode.Of(gameType).LevelInPlay, gameType) ?? [];
        if (saved.Count == 0)
        {
            Log.Info("[SaveManager]: No saved data for hints");
        }

        foreach (var index in saved)
        {
            // Saved entries are matched by SequenceIndex. Tiles that are already revealed or not
            // visible are skipped.
            if (
                allWords.Find(word => word.SequenceIndex == index) is { IsRevealed: false } word
                && visibleWords.Contains(word)
            )
            {
                // ShowHintsForWords doesn't record the tile in this list, so it is added here to
                // make later hints avoid it.
                hintedWords.Add(word);
                ShowHintsForWords(word, null, dontSave: true);
            }
        }
    }

    private async Task HighlightAfterDelayAsync(WordItem word)
    {
        await Frame.Delay(SequenceDelay, Time.Unscaled, coroutineHost.LevelEndToken);
        // The player may have found the tile's row during the delay.
        if (!word.IsRevealed)
        {
            Highlight(word);
        }
    }

    private void Highlight(WordItem word)
    {
        if (!hintedCategories.Contains(word.Category))
        {
            hintedCategories.Add(word.Category);
        }

        word.ShowHint(GetCategoryColorInfoForWord(word), hintedCategories.IndexOf(word.Category));
    }
}
