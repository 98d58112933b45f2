using Lexora.Gameplay.Domain;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Chooses the categories and words of one level after another, so that all take their turn. Every level draws its own lots,
/// so that a mended word leaves most other levels as they are.
/// </summary>
internal sealed class CategoryPicker(IReadOnlyList<Category> categories, int seed)
{
    /// <summary>For so many levels a category does not come back.</summary>
    public const int Rest = 15;

    /// <summary>Below this difficulty a level has the best-known words of its categories.</summary>
    private const double WellKnownBelow = 1.1;

    /// <summary>For so many it comes back only if others suit less.</summary>
    private const int LongRest = 60;

    private readonly Dictionary<Category, (int LastLevel, int Uses)> history = [];
    private readonly Dictionary<Word, int> wordUses = [];

    /// <summary>The categories of a level, each with as many words as the grid has columns.</summary>
    public List<(Category Category, List<Word> Words)> Pick(int number, LevelShape shape)
    {
        var random = new SeededRandom(seed + number);
        var rested = categories
            .Where(category => !history.TryGetValue(category, out var past) || number - past.LastLevel > Rest)
            .OrderBy(category => Lot(category.Name, number)).ToList();
        var familiarity = rested.ToDictionary(category => category, category => Familiarity(category, number));
        var pictures = rested.FindAll(category => category.IsPicture);
        var plain = rested.FindAll(category => !category.IsPicture && category.IsEmoji == (shape.Type == "emoji"));

        var draft = new Draft(shape);
        for (var picture = 0; picture < shape.Pictures; picture++)
        {
            var hosts = Turn(plain);
            Add(Turn(pictures), category => hosts.Exists(host => draft.TryAddPicture(category, host)));
        }

        if (shape.IsHard)
        {
            var lures = Turn(plain);
            Add(Turn(plain), category => lures.Exists(lure => draft.TryAddTrap(category, lure)));
        }

        while (!draft.IsFull)
        {
            Add(Turn(plain), draft.TryAdd);
        }

        foreach (var category in draft.Categories)
        {
            history[category] = (number, history.GetValueOrDefault(category).Uses + 1);
        }

        return [.. draft.Categories.Select(category => (category, PickWords(draft, category, number, shape)))];

        // Those of about the wanted difficulty that the player has seen least of first.
        List<Category> Turn(List<Category> candidates)
        {
            var difficulty = (int)Math.Round(shape.Difficulty + (random.Next(101) - 50) / 75.0);
            return [.. candidates.OrderBy(category => !shape.Wanted.Contains(category.Name))
                .ThenBy(category => Math.Abs(category.Difficulty - difficulty) + familiarity[category])];
        }

        void Add(List<Category> candidates, Predicate<Category> tryAdd)
        {
            if (!candidates.Exists(tryAdd))
            {
                throw new TooFewCategoriesException(number);
            }
        }
    }

    /// <summary>A number that depends on the two alone, and not on what else there is.</summary>
    private static int Lot(string name, int level) =>
        new SeededRandom(name.Aggregate(level, (sum, letter) => unchecked(sum * 31 + letter))).Next(int.MaxValue);

    /// <summary>How much the player has seen of a category and its like.</summary>
    private int Familiarity(Category category, int number)
    {
        // Half of the themes prefer the odd levels, so that no level is much like the one before it.
        var isOffTurn = Lot(category.Theme, number / Rest) % 2 != number % 2;
        var (lastLevel, uses) = history.GetValueOrDefault(category, (-LongRest, 0));
        return uses + (number - lastLevel < LongRest ? 1 : 0) + (isOffTurn ? 1 : 0);
    }

    private List<Word> PickWords(Draft draft, Category category, int number, LevelShape shape)
    {
        List<Word> words = [.. draft.GivenTo(category), .. draft.Certain(category)
            .OrderBy(word => wordUses.GetValueOrDefault(word))
            .ThenBy(word => shape.Difficulty < WellKnownBelow ? 0 : Lot(word.Text, number))];
        words.RemoveRange(LevelShape.Columns, words.Count - LevelShape.Columns);
        foreach (var word in words)
        {
            wordUses[word] = wordUses.GetValueOrDefault(word) + 1;
        }

        return words;
    }
}
