using System.Collections.Concurrent;

namespace Lexora.LevelCompiler.Words;

/// <summary>Something that many categories have in common, and that stands in some levels only.</summary>
/// <param name="most">In so many levels at most.</param>
/// <param name="among">Of so many in a row.</param>
internal sealed class Habit(int most, int among)
{
    private static readonly ConcurrentDictionary<string, Habit> Alike = [];

    /// <summary>Names with a gap.</summary>
    public static readonly Habit Gap = new(3, 6);

    /// <summary>Pictures whose names people must guess, since they never see them.</summary>
    public static readonly Habit Guess = new(1, 10);

    public int Most => most;

    public int Among => among;

    public static IEnumerable<Habit> Of(Category category)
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
            yield return Alike.GetOrAdd(category.Formula, _ => new(3, 9));
        }
    }
}
