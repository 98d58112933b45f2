/*
 * Chooses which paint a hint takes away and which words it paints, but only records these steps
 * and leaves the board as it is. TryBuildHintPlan filters the markers and tiles, then hands one
 * empty HintPlan to a chain of strategies until one of them puts something in it. The strategies
 * share Missing to find words, Clean to record removals and Paint to record additions. A strategy
 * that returns false has left the plan empty, so the next one can start from scratch.
 */
namespace Lexora.Managers;

/// <summary>Plans a hint on color levels: removes wrong paint and paints up to two words.</summary>
public sealed class ColorLevelHintStrategy
{
    /// <summary>A word and the marker whose paint is added to it or removed from it.</summary>
    public readonly record struct ColorLevelHintWordData(WordItem word, Marker marker);

    /// <summary>The steps of a hint: the words whose paint is removed, and then up to two words to paint.</summary>
    public sealed class HintPlan
    {
        public List<ColorLevelHintWordData> removedWords { get; } = [];

        public List<ColorLevelHintWordData> addedWords { get; } = [];

        /// <summary>
        /// Two added words fill the plan. AddWordToPaint ignores further ones, so a whole category
        /// can be passed in, while removals have no such limit.
        /// </summary>
        public bool IsFilled => addedWords.Count > 1;

        /// <summary>
        /// Removals alone are enough, so a hint may consist of nothing but taking wrong paint away.
        /// </summary>
        public bool IsValid => removedWords.Count > 0 || addedWords.Count > 0;

        public void AddWordToPaint(WordItem word, Marker marker)
        {
            if (!IsFilled)
            {
                addedWords.Add(new(word, marker));
            }
        }

        public void AddWordToRemovePaint(WordItem word, Marker marker) => removedWords.Add(new(word, marker));
    }

    /// <summary>
    /// Tries several strategies in order of usefulness: start a category that is completely unpainted, continue a
    /// correctly started one, repair a wrongly started one, then any other category.
    /// </summary>
    public bool TryBuildHintPlan(
        IReadOnlyList<WordItem> visibleWords,
        int visibleColumns,
        IReadOnlyList<Marker> markers,
        out HintPlan plan,
        Action<string>? log
    )
    {
        // Created before the early return, so that the caller gets an empty plan instead of null
        // when the result is false.
        plan = new();
        var usable = markers.Where(static marker => marker.CanPaint).ToList();
        var open = visibleWords.Where(static word => !word.IsRevealed && !word.IsBoardedAndLocked()).ToList();
        if (usable.Count == 0 || open.Count == 0)
        {
            log?.Invoke(
                "[ColorLevelHintStrategy] no hint: "
                    + (
                        usable.Count == 0
                            ? "no usable markers (completed or not paint-capable)"
                            : "no eligible visible tiles (revealed/extra/empty-category filtered out)"
                    )
            );
            return false;
        }

        // The largest category comes first, which TryStartAnyCategory relies on when it takes the
        // first group.
        var unpainted = open.Where(static word => !word.IsPainted())
            .GroupBy(static word => word.Category)
            .OrderByDescending(static category => category.Count())
            .ToList();
        return TryStartWholeCategory(plan, visibleColumns, usable, unpainted)
            || TryContinueCleanMarker(plan, usable, open)
            || TryRepairMarker(plan, usable, open)
            || TryFinishPair(plan, usable, unpainted)
            || TryCleanAnyMarker(plan, usable, open)
            || TryStartAnyCategory(plan, usable, unpainted);
    }

    /// <summary>
    /// Needs a marker without words and a category with exactly one unpainted word per column. With
    /// 4 columns, a group of 4 qualifies and a group of 3 does not; the first two words of the
    /// group enter the plan.
    /// </summary>
    private static bool TryStartWholeCategory(
        HintPlan plan,
        int columns,
        List<Marker> usable,
        List<IGrouping<string, WordItem>> unpainted
    ) =>
        usable.Find(static marker => marker.TotalSelectedWords == 0) is { } free
        && unpainted.Find(category => category.Count() == columns) is { } whole
        && Paint(plan, whole, free);

    /// <summary>
    /// Tries just the clean marker with the most words; MaxBy gives null if there is none. False
    /// sorts before true, so unpainted words are taken ahead of those that already carry paint.
    /// </summary>
    private static bool TryContinueCleanMarker(HintPlan plan, List<Marker> usable, List<WordItem> open) =>
        usable.Where(static marker => marker.HasAllSameCategoryWords).MaxBy(static marker => marker.TotalSelectedWords)
            is { } marker
        && Paint(plan, Missing(open, marker, marker.GetCategory()).OrderBy(static word => word.IsPainted()), marker);

    private static bool TryRepairMarker(HintPlan plan, List<Marker> usable, List<WordItem> open) =>
        usable.Where(static marker => marker.HasTwoSameCategoryWords).MaxBy(static marker => marker.TotalSelectedWords)
            is { } marker
        && Repair(plan, open, marker, marker.GetDominantCategory());

    private static bool TryFinishPair(HintPlan plan, List<Marker> usable, List<IGrouping<string, WordItem>> unpainted)
    {
        // A pair fills the plan exactly, so the search ends at the first pair whose category
        // belongs to a usable marker.
        foreach (var pair in unpainted.Where(static category => category.Count() == 2))
        {
            if (usable.Find(marker => marker.GetCategory() == pair.Key) is { } marker)
            {
                Clean(plan, marker, pair.Key);
                return Paint(plan, pair, marker);
            }
        }

        return false;
    }

    /// <summary>
    /// Exists does the work as well as the test: Repair writes to the plan, and the search stops at
    /// the first marker for which it recorded something.
    /// </summary>
    private static bool TryCleanAnyMarker(HintPlan plan, List<Marker> usable, List<WordItem> open) =>
        usable.Exists(marker => marker.TotalSelectedWords > 0 && Repair(plan, open, marker, marker.GetCategory()));

    /// <summary>
    /// MinBy finds a marker here because TryBuildHintPlan has already returned if none is usable.
    /// </summary>
    private static bool TryStartAnyCategory(
        HintPlan plan,
        List<Marker> usable,
        List<IGrouping<string, WordItem>> unpainted
    ) => unpainted.Count > 0 && Paint(plan, unpainted[0], usable.MinBy(static marker => marker.TotalSelectedWords)!);

    /// <summary>
    /// Removes the marker's paint from words of other categories, and paints more words of the given category.
    /// </summary>
    private static bool Repair(HintPlan plan, List<WordItem> open, Marker marker, string category)
    {
        Clean(plan, marker, category);
        return Paint(plan, Missing(open, marker, category), marker);
    }

    private static void Clean(HintPlan plan, Marker marker, string category)
    {
        foreach (var word in marker.GetWordsExceptCategory(category))
        {
            plan.AddWordToRemovePaint(word, marker);
        }
    }

    /// <summary>
    /// The result is about the whole plan, not this call: once Clean has recorded a removal, it is
    /// true even if there are no words to paint.
    /// </summary>
    private static bool Paint(HintPlan plan, IEnumerable<WordItem> words, Marker marker)
    {
        foreach (var word in words)
        {
            plan.AddWordToPaint(word, marker);
        }

        return plan.IsValid;
    }

    private static IEnumerable<WordItem> Missing(List<WordItem> open, Marker marker, string category) =>
        open.Where(word => word.Category == category && !marker.SelectedWords.Contains(word));
}
