using System.Collections.Concurrent;

namespace Lexora.LevelCompiler.Words;

/// <summary>Looks up which categories a word fits, and how similar two categories are.</summary>
internal sealed class CategoryIndex
{
    /// <summary>
    /// If two categories are at least this similar, each word of one probably fits the other too. With this limit,
    /// <see cref="ProbablyFits"/> finds half of the words that are listed under "also fits", and wrongly includes 2 to
    /// 20 % of all other words.
    /// </summary>
    private const double Similar = 0.15;

    /// <summary>
    /// The share of categories, from 0 to 1, that count as well defined. See <see cref="IsWellDefined"/>.
    /// </summary>
    private const double WellDefined = 0.45;

    /// <summary>
    /// Two emoji categories with at least this many shared words are related. The number is higher than for other
    /// categories, because each emoji fits many categories.
    /// </summary>
    private const int SharedByRelatedEmoji = 5;

    /// <summary>
    /// Two categories have the same subject if their names share a word, unless more names than this contain the word.
    /// </summary>
    private const int MaxNamesWithSubject = 6;

    private const int MinSubjectLength = 3;

    private readonly ILookup<string, Category> byRoot;
    private readonly ILookup<string, Category> byNameWord;
    private readonly List<Category> withCommonLetters;
    private readonly ConcurrentDictionary<(Category, Category), double> similarities = [];
    private readonly ConcurrentDictionary<Category, IReadOnlySet<Category>> related = [];
    private readonly IReadOnlyList<Category> categories;
    private readonly HashSet<Category> wellDefined;

    public CategoryIndex(IReadOnlyList<Category> categories)
    {
        this.categories = categories;
        byRoot = categories
            .SelectMany(category => category.FittingRoots, (category, root) => (category, root))
            .ToLookup(entry => entry.root, entry => entry.category);
        byNameWord = categories
            .SelectMany(category => category.NameWords, (category, word) => (category, word))
            .ToLookup(entry => entry.word, entry => entry.category);
        wellDefined =
        [
            .. categories
                .Where(category => !category.IsPicture)
                .GroupBy(category => category.IsEmoji)
                .SelectMany(kind =>
                    kind.OrderBy(category => category.FittingRoots.Count).Take((int)(kind.Count() * WellDefined))
                ),
        ];
        withCommonLetters = [.. categories.Where(category => category.HasCommonLetters)];
    }

    /// <summary>The categories that a word fits.</summary>
    public IEnumerable<Category> FindFitting(Word word) =>
        byRoot[word.Root]
            .Concat(word.Emoji == null ? [] : byRoot[word.Emoji])
            .Concat(withCommonLetters.Where(category => category.Fits(word)))
            .Distinct();

    /// <summary>
    /// Whether a word probably fits a category although the category doesn't list it: a similar category has the word,
    /// or the word would fit without its modifier.
    /// </summary>
    public bool ProbablyFits(Word word, Category category) =>
        !category.IsLookedAt(word)
        && (
            category.MayFit(word)
            || FindFitting(word)
                .Any(other =>
                    other != category && other.IsEmoji == category.IsEmoji && GetSimilarity(other, category) >= Similar
                )
        );

    /// <summary>
    /// Whether a category is defined so strictly that its list of fitting words is probably complete. This is true for
    /// SPICES, but not for AT A WEDDING. The strict categories are those with the fewest fitting words.
    /// </summary>
    public bool IsWellDefined(Category category) => wellDefined.Contains(category);

    /// <summary>
    /// The categories that are about the same thing as another one, so that a player would find them repetitive in
    /// successive levels.
    /// </summary>
    public IReadOnlySet<Category> FindRelated(Category category) => related.GetOrAdd(category, _ =>
        {
            var sameSubject = category
                .NameWords.Where(word =>
                    word.Length >= MinSubjectLength && byNameWord[word].Count() <= MaxNamesWithSubject
                )
                .SelectMany(word => byNameWord[word])
                .ToHashSet();
            return categories
                .Where(other => other != category && (sameSubject.Contains(other) || IsRelated(other, category)))
                .ToHashSet();
        });

    /// <summary>
    /// Whether two categories are about the same subject. Shared words don't count for categories with a clever rule,
    /// such as a play on letters, because their words come from many subjects.
    /// </summary>
    private static bool IsRelated(Category one, Category other) =>
        one.IsNeighborOf(other)
        || (
            !one.IsClever
            && !other.IsClever
            && (
                one.IsEmoji && other.IsEmoji
                    ? one.CountSharedWords(other) >= SharedByRelatedEmoji
                    : one.IsRelatedTo(other)
            )
        );

    /// <summary>The share of fitting words that two categories have in common, from 0 to 1.</summary>
    public double GetSimilarity(Category one, Category other) =>
        similarities.GetOrAdd(one.StableHash < other.StableHash ? (one, other) : (other, one), static pair =>
        {
            var (smaller, larger) =
                pair.Item1.FittingRoots.Count < pair.Item2.FittingRoots.Count ? pair : (pair.Item2, pair.Item1);
            return smaller.FittingRoots.Count(larger.FittingRoots.Contains)
                / Math.Sqrt((double)smaller.FittingRoots.Count * larger.FittingRoots.Count);
        });
}
