namespace Lexora.LevelCompiler.Words;

/// <summary>Something that many categories have in common, and that stands in some levels only.</summary>
/// <param name="Most">In so many levels at most.</param>
/// <param name="Among">Of so many in a row.</param>
internal sealed record Habit(string Name, int Most, int Among)
{
    /// <summary>Names with a gap.</summary>
    public static readonly Habit Gap = new("___", 3, 6);

    /// <summary>Pictures whose names people must guess, since they never see them.</summary>
    public static readonly Habit Guess = new("emojis", 1, 10);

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
        if (category.Formula.Length > 0 && category.Formula != Gap.Name)
        {
            yield return new(category.Formula, 3, 9);
        }
    }
}
