namespace Lexora.Managers;

/// <content>Selects the two tiles of a hint.</content>
public sealed partial class HintService
{
    /// <summary>A row with several tiles of one category, and another tile of that category outside the row.</summary>
    private readonly record struct Opportunity(int Row, List<WordItem> InRow, WordItem Missing);

    private static IEnumerable<T> Shuffled<T>(IEnumerable<T> items) =>
        items.OrderBy(static _ => LevelRandom.Next(int.MaxValue));

    private static T PickRandom<T>(IReadOnlyList<T> items) => items[LevelRandom.Next(items.Count)];

    private static IEnumerable<IGrouping<string, WordItem>> ByCategory(IEnumerable<WordItem> words) =>
        words.GroupBy(static word => word.Category, StringComparer.OrdinalIgnoreCase);

    private int RowOf(WordItem word) => coroutineHost.Grid.GetRowAndColumnFromGridIndex(word.GridIndex).row;

    private bool CanShow(WordItem word) => !word.IsRevealed && IsWordEligibleForHint(word);

    private bool Show(WordItem word1, WordItem? word2)
    {
        ShowHintsForWords(word1, word2, dontSave: false);
        AddToRecentHints([word1, word2]);
        return true;
    }

    /// <summary>
    /// If hints have shown all tiles of a category but one, shows that tile, together with a tile of another category.
    /// </summary>
    private bool TryCompleteLastRemainingWord()
    {
        var target = ByCategory(visibleWords)
            .Select(static category => category.Where(static word => !word.IsRevealed).ToList())
            .Where(hidden => hidden.Count == Columns)
            .Select(hidden => hidden.FindAll(word => !IsWordRecentlyHinted(word)))
            .FirstOrDefault(static left => left.Count == 1)
            ?[0];
        if (target == null)
        {
            return false;
        }

        var partner = PickPartnerFromOtherCategory(target);
        Log.Info(
            $"[WordManager-Hint] Last-word rule: surfacing '{target.WordText}' ({target.Category})"
                + (
                    partner == null
                        ? " alone (no other unsolved category)"
                        : $" with '{partner.WordText}' ({partner.Category}) from another category"
                )
        );
        return Show(target, partner);
    }

    /// <summary>Picks a tile of another category. Prefers tiles that are in another row and not hinted yet.</summary>
    private WordItem? PickPartnerFromOtherCategory(WordItem word)
    {
        var others = visibleWords.FindAll(other => !other.IsRevealed && !other.IsOfCategory(word.Category));
        var fresh = others.FindAll(other => !IsWordRecentlyHinted(other));
        var elsewhere = fresh.FindAll(other => RowOf(other) != RowOf(word));
        return new[] { elsewhere, fresh, others }.FirstOrDefault(static choice => choice.Count > 0) is { } choice
            ? PickRandom(choice)
            : null;
    }

    private bool PickAnyWordsRandomly()
    {
        if (TryPickWordsRandomly())
        {
            return true;
        }

        Log.Info(
            "[WordManager-Hint] No non-recently hinted words found, cleaning up revealed words from recent hints and trying again"
        );
        hintedWords.Clear();
        if (TryPickWordsRandomly())
        {
            return true;
        }

        Log.Info("[WordManager-Hint] No valid hint opportunities found even after cleanup");
        return false;
    }

    /// <summary>Shows two tiles of one category, in different rows if possible.</summary>
    private bool TryPickWordsRandomly()
    {
        var categories = ByCategory(visibleWords.Where(CanShow))
            .Select(static category => category.ToList())
            .Where(static words => words.Count > 1)
            .ToList();
        if (categories.Count == 0)
        {
            Log.Info("[WordManager-Hint] No non-recently hinted unrevealed words available for fallback hint");
            return false;
        }

        var spread = categories.FindAll(words => words.Exists(word => RowOf(word) != RowOf(words[0])));
        if (spread.Count == 0)
        {
            Log.Info("[WordManager-Hint] No categories with words on different rows, trying same row as fallback");
            var together = PickRandom(categories);
            return Show(together[0], together[1]);
        }

        Log.Info(
            $"[WordManager-Hint] Found {spread.Count} categories with non-recently hinted words on different rows"
        );
        var chosen = PickRandom(spread);
        return Show(chosen[0], chosen.Find(word => RowOf(word) != RowOf(chosen[0])));
    }

    private bool ShowHintIntelligently()
    {
        Log.Info("[WordManager-Hint] Trying hint strategies in random order");
        (Func<int, bool> Show, int WordsInRow)[] strategies =
        [
            (CheckForHintWithLastSwappedWord, 3),
            (CheckForWordsInSameCategory, 3),
            (CheckForHintWithLastSwappedWord, 2),
            (CheckForWordsInSameCategory, 2),
        ];
        if (Shuffled(strategies).Any(static strategy => strategy.Show(strategy.WordsInRow)))
        {
            Log.Info("[WordManager-Hint] Successfully found hint using intelligent strategy");
            return true;
        }

        Log.Info("[WordManager-Hint] All intelligent strategies failed, using random fallback");
        return PickAnyWordsRandomly();
    }

    /// <summary>
    /// Shows a hint for a random row that has this many tiles of one category. Returns whether a hint was shown.
    /// </summary>
    private bool CheckForWordsInSameCategory(int wordsInRowToCheck)
    {
        var found = FindOpportunities(Enumerable.Range(0, coroutineHost.Grid.VisibleRows), wordsInRowToCheck).ToList();
        if (found.Count == 0)
        {
            Log.Info(
                $"[WordManager-Hint] No {wordsInRowToCheck}-in-a-row hint opportunities found with available words"
            );
            return false;
        }

        foreach (var (row, inRow, missing) in found)
        {
            Log.Info(
                $"[WordManager-Hint] Found hint opportunity: Category '{missing.Category}' has {inRow.Count} available words "
                    + $"in row {row}, missing available word is '{missing.WordText}' (row {RowOf(missing)})"
            );
        }

        var opportunity = PickRandom(found);
        var word = PickRandom(opportunity.InRow);
        Show(word, opportunity.Missing);
        Log.Info(
            $"[WordManager-Hint] Showing hint for category '{word.Category}': '{word.WordText}' (row {opportunity.Row}) "
                + $"and '{opportunity.Missing.WordText}' (elsewhere). Recent hints count: {hintedWords.Count}"
        );
        return true;
    }

    /// <summary>
    /// Shows a hint for one of the two rows of the player's last swap, if it has this many tiles of one category.
    /// Returns whether a hint was shown.
    /// </summary>
    private bool CheckForHintWithLastSwappedWord(int wordsInRowToCheck)
    {
        if (lastSwappedWord1 == null || lastSwappedWord2 == null)
        {
            return false;
        }

        int[] rows = [RowOf(lastSwappedWord1), RowOf(lastSwappedWord2)];
        Log.Info(
            $"[WordManager-Hint] Checking rows {rows[0]} and {rows[1]} for hint opportunities after last swap "
                + $"(looking for {wordsInRowToCheck} available words in row)"
        );
        foreach (var (row, inRow, missing) in FindOpportunities(rows.Distinct(), wordsInRowToCheck))
        {
            var word = PickRandom(inRow);
            Show(word, missing);
            Log.Info(
                $"[WordManager-Hint] Found swap-based hint opportunity: Category '{missing.Category}' in row {row} "
                    + $"has {inRow.Count} available words, missing available word '{missing.WordText}' (row {RowOf(missing)}). "
                    + $"Highlighting '{word.WordText}' and '{missing.WordText}'. Recent hints count: {hintedWords.Count}"
            );
            return true;
        }

        Log.Info(
            "[WordManager-Hint] No swap-based hint opportunities found in last swapped word rows with available words "
                + $"(looking for {wordsInRowToCheck} words in row)"
        );
        return false;
    }

    /// <summary>
    /// Finds rows with the given number of tiles of one category. All tiles of the category must be visible.
    /// </summary>
    private IEnumerable<Opportunity> FindOpportunities(IEnumerable<int> rows, int wordsInRow)
    {
        foreach (var row in rows)
        {
            foreach (var category in ByCategory(getWordsAtRow(row, Columns).Where(CanShow)))
            {
                var inRow = category.ToList();
                var all = visibleWords.FindAll(word => word.IsOfCategory(category.Key));
                if (
                    inRow.Count == wordsInRow
                    && all.Count == Columns
                    && all.Find(word => CanShow(word) && !inRow.Contains(word)) is { } missing
                    && RowOf(missing) != row
                )
                {
                    yield return new(row, inRow, missing);
                }
            }
        }
    }
}
