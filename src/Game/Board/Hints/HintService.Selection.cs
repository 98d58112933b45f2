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

    /// <summary>
    /// Pairs of tiles of which a hint would highlight at least one for the first time. Highlights can stay until the
    /// row is found, so a hint for two highlighted tiles would show nothing new.
    /// </summary>
    private static IEnumerable<(WordItem Word1, WordItem Word2)> NewPairs(List<WordItem> words) =>
        from index in Enumerable.Range(0, words.Count)
        from word in words.Skip(index + 1)
        where !words[index].IsHinted || !word.IsHinted
        select (words[index], word);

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
            .FirstOrDefault(static left => left is [{ IsHinted: false }])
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

    /// <summary>Shows two tiles of one category, in different rows if possible. Returns whether a hint was shown.</summary>
    private bool TryPickWordsRandomly()
    {
        var categories = ByCategory(visibleWords.Where(CanShow))
            .Select(static category => NewPairs([.. category]).ToList())
            .Where(static pairs => pairs.Count > 0)
            .ToList();

        // Prefer categories that the player can complete now. Words of the others are still hidden by a picture.
        if (categories.FindAll(IsOnBoard) is { Count: > 0 } complete)
        {
            categories = complete;
        }

        if (categories.Count == 0)
        {
            Log.Info("[WordManager-Hint] No non-recently hinted unrevealed words available for fallback hint");
            return false;
        }

        var spread = categories
            .Select(pairs => pairs.FindAll(pair => RowOf(pair.Word1) != RowOf(pair.Word2)))
            .Where(static pairs => pairs.Count > 0)
            .ToList();
        Log.Info(
            spread.Count == 0
                ? "[WordManager-Hint] No categories with words on different rows, trying same row as fallback"
                : $"[WordManager-Hint] Found {spread.Count} categories with non-recently hinted words on different rows"
        );
        var (word1, word2) = PickRandom(spread.Count > 0 ? spread : categories)[0];
        return Show(word1, word2);
    }

    /// <summary>Whether all tiles of the pairs' category are on the board.</summary>
    private bool IsOnBoard(List<(WordItem Word1, WordItem Word2)> pairs) =>
        visibleWords.Count(word => word.IsOfCategory(pairs[0].Word1.Category)) == Columns;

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
        var word = PickWord(opportunity.InRow, opportunity.Missing);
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
            var word = PickWord(inRow, missing);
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
    /// Picks the tile of a row that is shown together with the missing one. At least one of them isn't highlighted yet.
    /// </summary>
    private static WordItem PickWord(List<WordItem> inRow, WordItem missing) =>
        PickRandom(missing.IsHinted ? inRow.FindAll(static word => !word.IsHinted) : inRow);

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
                    && (!missing.IsHinted || inRow.Exists(static word => !word.IsHinted))
                )
                {
                    yield return new(row, inRow, missing);
                }
            }
        }
    }
}
