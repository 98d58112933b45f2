using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// The categories of a level while it is being generated. Every word fits only one of them, except for misleading
/// words, which fit two. The solution is still unique: the second category is complete without the misleading word, and
/// none of its words fits the first category.
/// </summary>
/// <param name="resting">
/// Roots and emojis of words that can't be used, because the previous or the next level has them.
/// </param>
/// <param name="usedLures">
/// Words that can't mislead players into a category, because they have done so in an earlier level. Null if there are
/// no earlier levels.
/// </param>
internal sealed class Draft(
    LevelShape shape,
    IReadOnlySet<string> resting,
    CategoryIndex index,
    IReadOnlySet<(string Word, Category Lure)>? usedLures = null
)
{
    /// <summary>
    /// The maximum number of misleading words in a row. Players can only tell what a row is about if its other words
    /// fit nowhere else.
    /// </summary>
    private const int MaxMisleadingPerRow = 2;

    private readonly List<Category> categories = [];
    private readonly List<RequiredWord> required = [];

    /// <summary>
    /// Words from the reviewed version of this level. They aren't replaced just because they probably fit another
    /// category.
    /// </summary>
    private readonly HashSet<Word> reviewed = [.. shape.Recorded?.Categories.SelectMany(part => part.Words) ?? []];

    public IReadOnlyList<Category> Categories => categories;

    public bool IsFull => categories.Count == shape.Categories;

    public int Pictures => categories.Count(category => category.IsPicture);

    public int MisleadingWords => required.Count(word => !word.Other.IsPicture);

    public bool TryAdd(Category category) => TryAdd([category], null);

    /// <summary>Adds a picture category and the category that contains its icon tile.</summary>
    public bool TryAddPicture(Category picture, Category host) =>
        host.Find(picture.Name) is { } icon && TryAdd([picture, host], new(icon, host, picture));

    /// <summary>
    /// Adds a misleading word. Also adds the two categories that it fits, unless the level already has them.
    /// </summary>
    /// <param name="owner">The category to which the word belongs, and which is incomplete without it.</param>
    /// <param name="lure">The other category that the word fits.</param>
    public bool TryAddMisleadingWord(Word word, Category owner, Category lure) =>
        CanMislead(word, owner, lure) && TryAdd([.. new[] { owner, lure }.Except(categories)], new(word, owner, lure));

    /// <summary>
    /// Adds rows of a level from <c>levels.generated</c>, with their pictures and misleading words. Returns false if
    /// they can't be in the same level anymore. In that case, the draft must be discarded.
    /// </summary>
    public bool TryAddAll(IReadOnlyCollection<(Category Category, IReadOnlyList<Word> Words)> rows)
    {
        categories.AddRange(rows.Select(part => part.Category));
        foreach (var picture in categories.Where(category => category.IsPicture))
        {
            var host = rows.FirstOrDefault(part => part.Words.Any(word => word.Text == picture.Name));
            if (host.Category?.Find(picture.Name) is not { } icon)
            {
                return false;
            }

            required.Add(new(icon, host.Category, picture));
        }

        foreach (var (owner, words) in rows.Where(part => !part.Category.IsPicture))
        {
            foreach (var word in words.Where(word => MisleadingWords < shape.MisleadingWords))
            {
                var lure = categories.Find(other => other != owner && !other.IsPicture && other.CanLure(word));
                if (lure != null && CanMislead(word, owner, lure))
                {
                    required.Add(new(word, owner, lure));
                    if (!HasRoomForHiddenWords())
                    {
                        required.RemoveAt(required.Count - 1);
                    }
                }
            }
        }

        return (shape.HasSingleTheme || !HasSimilarCategories()) && IsPossible();
    }

    /// <summary>
    /// Returns the words that a category must contain in this level: icon tiles of completed pictures, and words that
    /// were chosen to mislead the player.
    /// </summary>
    public List<Word> GetRequiredWords(Category category) =>
        [.. required.Where(word => word.Owner == category).Select(word => word.Word)];

    /// <summary>
    /// The words from which to choose the remaining words of a category. They fit no other category of the level.
    /// </summary>
    public List<Word> GetUnambiguousWords(Category category)
    {
        var misled = required
            .Where(word => word.Other == category && !category.IsPicture)
            .Select(word => word.Owner)
            .ToList();
        return
        [
            .. shape
                .GetPossibleWords(category)
                .Except(GetRequiredWords(category))
                .Where(word =>
                    !IsResting(word)
                    && !categories.Exists(other => other != category && other.Claims(word))
                    && (reviewed.Contains(word) || !misled.Exists(owner => index.ProbablyFits(word, owner)))
                ),
        ];
    }

    private bool CanMislead(Word word, Category owner, Category lure) =>
        lure.CanLure(word)
        && !lure.HasInName(word)
        && usedLures?.Contains((word.Text, lure)) != true
        && shape.GetPossibleWords(owner).Contains(word)
        && !required.Exists(other => other.Word == word)
        && required.Count(other => other.Owner == owner && !other.Other.IsPicture) < MaxMisleadingPerRow
        && !LeadsTo(lure, owner)
        && (shape.HasSingleTheme || !owner.IsTooSimilarTo(lure));

    /// <summary>
    /// Whether any two categories are the same or too similar. Only a picture category and the category that contains
    /// its icon tile may be similar.
    /// </summary>
    private bool HasSimilarCategories() =>
        categories.Exists(category => categories.Count(other => other == category) > 1)
        || categories.Exists(one =>
            categories.Exists(other =>
                one != other
                && one.IsTooSimilarTo(other)
                && !required.Exists(word => word.Other.IsPicture && Joins(word, one, other))
            )
        );

    private static bool Joins(RequiredWord word, Category one, Category other) =>
        (word.Owner == one && word.Other == other) || (word.Owner == other && word.Other == one);

    private bool IsPossible() =>
        required.TrueForAll(IsPossible) && HasRoomForHiddenWords() && categories.TrueForAll(HasEnoughWords);

    /// <summary>
    /// Whether misleading words connect one category to another, directly or through further categories. Each of these
    /// words belongs to one category and also fits the next.
    /// </summary>
    private bool LeadsTo(Category from, Category to) =>
        from == to || required.Exists(word => word.Owner == from && !word.Other.IsPicture && LeadsTo(word.Other, to));

    private bool TryAdd(Category[] added, RequiredWord? word)
    {
        if (
            categories.Count + added.Length > shape.Categories
            || categories.Exists(there =>
                added.Any(category => there == category || (there.IsTooSimilarTo(category) && !shape.HasSingleTheme))
            )
        )
        {
            return false;
        }

        categories.AddRange(added);
        if (word != null)
        {
            required.Add(word);
        }

        if (IsPossible())
        {
            return true;
        }

        categories.RemoveRange(categories.Count - added.Length, added.Length);
        if (word != null)
        {
            required.RemoveAt(required.Count - 1);
        }

        return false;
    }

    private bool HasEnoughWords(Category category)
    {
        var given = GetRequiredWords(category);
        if (given.Count > LevelShape.Columns)
        {
            return false;
        }

        var unambiguous = GetUnambiguousWords(category);
        return given.Count + unambiguous.Count >= LevelShape.Columns
            && category.Keys.All(key => given.Contains(key) || unambiguous.Contains(key));
    }

    private bool IsResting(Word word) =>
        resting.Contains(word.Root) || (word.Emoji != null && resting.Contains(word.Emoji));

    private bool IsPossible(RequiredWord word) =>
        !IsResting(word.Word)
        && !categories.Exists(category =>
            category != word.Owner && category != word.Other && category.Claims(word.Word)
        );

    /// <summary>
    /// Whether enough words can stay hidden until a picture is completed. This requires that the categories with the
    /// icon tiles and at least one more category have no misleading words. Players can only place a misleading word if
    /// they see both rows that it fits.
    /// </summary>
    private bool HasRoomForHiddenWords()
    {
        if (shape.Pictures == 0)
        {
            return true;
        }

        var hosts = required.Where(word => word.Other.IsPicture).Select(word => word.Owner).ToHashSet();
        var misleading = required
            .Where(word => !word.Other.IsPicture)
            .SelectMany(word => new[] { word.Owner, word.Other })
            .Distinct()
            .ToList();
        return !misleading.Exists(hosts.Contains) && misleading.Count < shape.Categories - 2 * shape.Pictures;
    }

    /// <summary>
    /// A word that the level must contain because it belongs to one category and refers to another: the icon tile of a
    /// picture, or a misleading word.
    /// </summary>
    private sealed record RequiredWord(Word Word, Category Owner, Category Other);
}
