using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// The categories of a level to be. Every word fits one of them only, but for the traps; and since a trap's own category
/// cannot do without it, and nothing else there fits elsewhere, the solution stays unique.
/// </summary>
/// <param name="resting">The roots and emojis of words that are not to return yet.</param>
internal sealed class Draft(LevelShape shape, IReadOnlySet<string> resting)
{
    private readonly List<Category> categories = [];
    private readonly List<RequiredWord> allGiven = [];

    public IReadOnlyList<Category> Categories => categories;

    public bool IsFull => categories.Count == shape.Categories;

    public bool TryAdd(Category category) => TryAdd([category], null);

    /// <summary>Adds a picture and the category to which its icon tile belongs.</summary>
    public bool TryAddPicture(Category picture, Category host) =>
        host.Find(picture.Name) is { } icon && TryAdd([picture, host], new(icon, host, picture));

    /// <summary>
    /// Adds a category with a word that stands in another one too, quite different, which may be there already. Since it is
    /// always the newer one that owns the word, traps never go round in a circle, which could be solved both ways.
    /// </summary>
    public bool TryAddTrap(Category owner, Category lure) =>
        owner.Words.FirstOrDefault(word => lure.Find(word.Text) != null) is { } trap
        && !owner.IsTooSimilarTo(lure)
        && TryAdd(categories.Contains(lure) ? [owner] : [owner, lure], new(trap, owner, lure));

    /// <summary>
    /// Takes over the categories of a level that was dealt before, with its pictures and traps; false when they don't go together any more.
    /// </summary>
    public bool TryAddAll(LevelContent before)
    {
        var traps = shape.Traps;
        for (var place = 0; place < before.Categories.Count; place++)
        {
            var ((category, words), next) = (
                before.Categories[place],
                before.Categories.ElementAtOrDefault(place + 1).Category
            );
            var lure =
                traps == 0
                    ? null
                    : categories
                        .Append(next)
                        .FirstOrDefault(other =>
                            other is { IsPicture: false } && words.Any(word => other.Find(word.Text) != null)
                        );
            if (categories.Contains(category))
            {
                continue;
            }

            if (lure != null && TryAddTrap(category, lure))
            {
                traps--;
            }
            else if (category.IsPicture ? next == null || !TryAddPicture(category, next) : !TryAdd(category))
            {
                return false;
            }
        }

        return IsFull && categories.Count(category => category.IsPicture) == shape.Pictures;
    }

    /// <summary>The words that a category must bring: the icon tile of a picture, and the trap.</summary>
    public List<Word> GetRequiredWords(Category category) =>
        [.. allGiven.Where(given => given.Owner == category).Select(given => given.Word)];

    /// <summary>The words that it can bring besides, which fit no other category of the level.</summary>
    public List<Word> GetUnambiguousWords(Category category) =>
        [
            .. category
                .Words.Except(GetRequiredWords(category))
                .Where(word =>
                    !(shape.HasShortWords && word.IsLong)
                    && !IsResting(word)
                    && !categories.Exists(other => other != category && other.Has(word))
                ),
        ];

    private bool TryAdd(Category[] added, RequiredWord? given)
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
        if (given != null)
        {
            allGiven.Add(given);
        }

        if (allGiven.TrueForAll(IsUnambiguous) && categories.TrueForAll(HasEnough))
        {
            return true;
        }

        categories.RemoveRange(categories.Count - added.Length, added.Length);
        allGiven.Remove(given!);
        return false;
    }

    private bool HasEnough(Category category)
    {
        var (given, certain) = (GetRequiredWords(category), GetUnambiguousWords(category));
        return given.Count + certain.Count >= LevelShape.Columns
            && category.Keys.All(key => given.Contains(key) || certain.Contains(key));
    }

    private bool IsResting(Word word) =>
        resting.Contains(word.Root) || (word.Emoji != null && resting.Contains(word.Emoji));

    /// <summary>A word that fits two categories needs both in sight, so neither waits for a picture.</summary>
    private bool IsUnambiguous(RequiredWord given) =>
        !IsResting(given.Word)
        && !categories.Exists(category =>
            category != given.Owner && category != given.Other && category.Has(given.Word)
        )
        && (
            given.Other.IsPicture
            || !allGiven.Exists(other =>
                other.Other.IsPicture && (other.Owner == given.Other || other.Owner == given.Owner)
            )
        );

    /// <summary>A word that its category must bring though it has to do with another one.</summary>
    private sealed record RequiredWord(Word Word, Category Owner, Category Other);
}
