using Lexora.Gameplay.Domain;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>Chooses the categories and words of one level after another, so that all take their turn.</summary>
internal sealed class CategoryPicker(IReadOnlyList<Category> categories, SeededRandom random)
{
    /// <summary>For so many levels a category does not come back.</summary>
    public const int Rest = 15;

    private readonly Dictionary<Category, (int LastLevel, int Uses)> _history = [];
    private readonly Dictionary<Word, int> _wordUses = [];

    /// <summary>The categories of a level, each with as many words as the grid has columns.</summary>
    public List<(Category Category, List<Word> Words)> Pick(int number, LevelShape shape)
    {
        var rested = categories.Where(category =>
            !_history.TryGetValue(category, out var history) || number - history.LastLevel > Rest).ToList();
        random.Shuffle(rested);
        var pictures = rested.FindAll(category => category.IsPicture);
        var plain = rested.FindAll(category => !category.IsPicture && category.IsEmoji == (shape.Type == "emoji"));

        var draft = new Draft(shape);
        for (var picture = 0; picture < shape.Pictures; picture++)
        {
            Add(number, Turn(pictures, shape), category =>
                Turn(plain, shape).Any(host => host.Find(category.Name) != null && draft.TryAddPicture(category, host)));
        }

        if (shape.IsHard)
        {
            Add(number, Turn(plain, shape), category =>
                Turn(plain, shape).Any(lure => IsTrap(category, lure) && draft.TryAddTrap(category, lure)));
        }

        while (!draft.IsFull)
        {
            Add(number, Turn(plain, shape), draft.TryAdd);
        }

        foreach (var category in draft.Categories)
        {
            _history[category] = (number, Uses(category) + 1);
        }

        return [.. draft.Categories.Select(category => (category, PickWords(draft, category)))];
    }

    private static void Add(int number, IEnumerable<Category> candidates, Func<Category, bool> tryAdd)
    {
        if (!candidates.Any(tryAdd))
        {
            throw new WordFileException([$"words: error: there are too few categories for level {number}"]);
        }
    }

    /// <summary>Two quite different categories that have one word in common.</summary>
    private static bool IsTrap(Category owner, Category lure) =>
        owner.Theme != lure.Theme && owner.Words.Count(lure.Has) == 1;

    /// <summary>Those of about the wanted difficulty first, of these the ones that came least.</summary>
    private IEnumerable<Category> Turn(List<Category> candidates, LevelShape shape)
    {
        var difficulty = (int)Math.Round(shape.Difficulty + (random.Next(101) - 50) / 75.0);
        return candidates.OrderBy(category => !shape.Wanted.Contains(category.Name))
            .ThenBy(category => Math.Abs(category.Difficulty - difficulty)).ThenBy(Uses);
    }

    private int Uses(Category category) => _history.GetValueOrDefault(category).Uses;

    private List<Word> PickWords(Draft draft, Category category)
    {
        var certain = draft.Certain(category);
        random.Shuffle(certain);
        List<Word> words = [.. draft.Given(category), .. certain.OrderBy(word => _wordUses.GetValueOrDefault(word))];
        words.RemoveRange(LevelShape.Columns, words.Count - LevelShape.Columns);
        foreach (var word in words)
        {
            _wordUses[word] = _wordUses.GetValueOrDefault(word) + 1;
        }

        return words;
    }
}
