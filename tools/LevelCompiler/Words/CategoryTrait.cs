using System.Collections.Concurrent;

namespace Lexora.LevelCompiler.Words;

/// <summary>A property of many categories that players would find repetitive, so it is only allowed on some levels.</summary>
/// <param name="max">The maximum number of levels with the trait in a window.</param>
/// <param name="windowSize">The number of successive levels in a window.</param>
internal sealed class CategoryTrait(int max, int windowSize)
{
    private static readonly ConcurrentDictionary<string, CategoryTrait> FormulaTraits = [];

    /// <summary>The name has a gap.</summary>
    public static readonly CategoryTrait Gap = new(3, 6);

    /// <summary>Players have to guess what the emojis are called.</summary>
    public static readonly CategoryTrait Guess = new(1, 10);

    public int MaxUses => max;

    public int WindowSize => windowSize;

    public static IEnumerable<CategoryTrait> FindAll(Category category)
    {
        if (category.IsGap)
        {
            yield return Gap;
        }

        if (category.Theme == WordFiles.NamedPictures)
        {
            yield return Guess;
        }

        // Names that start alike, such as THEY FLY and THEY GLOW.
        if (category.Formula.Any(char.IsLetter))
        {
            yield return FormulaTraits.GetOrAdd(category.Formula, _ => new(3, 9));
        }
    }
}
