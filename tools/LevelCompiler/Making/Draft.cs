using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// The categories of a level to be. Every word fits one of them only, but for the one trap of a hard level; and since the
/// trap's own category cannot do without it, the solution stays unique.
/// </summary>
internal sealed class Draft(LevelShape shape)
{
    private readonly List<Category> _categories = [];
    private readonly List<(Category Category, Word Word)> _given = [];

    public IReadOnlyList<Category> Categories => _categories;

    public bool IsFull => _categories.Count == shape.Rows + shape.Pictures;

    public bool TryAdd(Category category) => TryAdd([category], []);

    /// <summary>Adds a picture and the category to which its icon tile belongs.</summary>
    public bool TryAddPicture(Category picture, Category host) => TryAdd([picture, host], [(host, host.Find(picture.Name)!)]);

    /// <summary>Adds two categories and a word of the first that fits the second as well.</summary>
    public bool TryAddTrap(Category owner, Category lure) =>
        TryAdd([owner, lure], [(owner, owner.Words.First(lure.Has))]);

    /// <summary>The words that a category must bring: the icon tile of a picture, and the trap.</summary>
    public List<Word> Given(Category category) =>
        [.. _given.Where(given => given.Category == category).Select(given => given.Word)];

    /// <summary>The words that it can bring besides: they fit no other category of the level, and do not name one.</summary>
    public List<Word> Certain(Category category) => [.. category.Words.Except(Given(category)).Where(word =>
        !_categories.Exists(other => other != category && (other.Name == word.Text || other.Has(word))))];

    private bool TryAdd(Category[] added, (Category, Word)[] given)
    {
        if (_categories.Exists(there => added.Any(there.IsLike)))
        {
            return false;
        }

        _categories.AddRange(added);
        _given.AddRange(given);
        if (_categories.TrueForAll(category => Given(category).Count + Certain(category).Count >= LevelShape.Columns))
        {
            return true;
        }

        _categories.RemoveRange(_categories.Count - added.Length, added.Length);
        _given.RemoveRange(_given.Count - given.Length, given.Length);
        return false;
    }
}
