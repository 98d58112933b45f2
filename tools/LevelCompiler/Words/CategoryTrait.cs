using System.Collections.Concurrent;

namespace Lexora.LevelCompiler.Words;

/// <summary>
/// A property of many categories that players would find repetitive, so it is only allowed on some levels.
/// </summary>
/// <param name="max">The maximum number of levels with the trait in a window.</param>
/// <param name="windowSize">The number of successive levels in a window.</param>
internal sealed class CategoryTrait(int max, int windowSize)
{
    /// <summary>
    /// The minimum length at which the last word of a name counts as a trait. Shorter words, such as IN, are too common
    /// to be repetitive.
    /// </summary>
    private const int MinLastWordLength = 4;

    private static readonly ConcurrentDictionary<string, CategoryTrait> NameTraits = [];

    /// <summary>The category's name has a gap, as in ___ CHAIR.</summary>
    public static readonly CategoryTrait Gap = new(3, 6);

    /// <summary>
    /// Players have to guess the names of the category's emojis. BEFORE BALL, for example, contains a foot and an eye,
    /// for FOOTBALL and EYEBALL.
    /// </summary>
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

        // Names that start or end with the same word are repetitive, such as THEY FLY and THEY GLOW, or HOT THINGS and
        // SHINY THINGS.
        var lastWord = category.Name.Split(' ')[^1];
        if (category.Formula.Any(char.IsLetter))
        {
            yield return NameTraits.GetOrAdd(category.Formula, _ => new(1, 3));
        }

        if (
            category.Formula.Length > 0
            && lastWord != category.Formula
            && lastWord.Count(char.IsLetter) >= MinLastWordLength
        )
        {
            yield return NameTraits.GetOrAdd(lastWord, _ => new(1, 3));
        }
    }
}
