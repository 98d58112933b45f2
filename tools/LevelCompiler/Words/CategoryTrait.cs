using System.Collections.Concurrent;

namespace Lexora.LevelCompiler.Words;

/// <summary>Something that many categories have in common, and that stands in some levels only.</summary>
/// <param name="max">In so many levels at most.</param>
/// <param name="among">Of so many in a row.</param>
internal sealed class CategoryTrait(int max, int among)
{
    private static readonly ConcurrentDictionary<string, CategoryTrait> FormulaTraits = [];

    /// <summary>Names with a gap.</summary>
    public static readonly CategoryTrait Gap = new(3, 6);

    /// <summary>Pictures whose names people must guess, since they never see them.</summary>
    public static readonly CategoryTrait Guess = new(1, 10);

    public int MaxUses => max;

    public int WindowSize => among;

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

        // THEY FLY and THEY GLOW.
        if (category.Formula.Any(char.IsLetter))
        {
            yield return FormulaTraits.GetOrAdd(category.Formula, _ => new(3, 9));
        }
    }
}
