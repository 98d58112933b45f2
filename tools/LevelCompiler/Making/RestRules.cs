namespace Lexora.LevelCompiler.Making;

/// <summary>
/// How many levels must pass before a category is used again (its "rest"). The rules are relaxed if a language has too
/// few words.
/// </summary>
/// <param name="Divisor">The default rest of each category is divided by this number.</param>
/// <param name="RelatedDistance">Related categories are at least this many levels apart.</param>
/// <param name="PictureRest">
/// The minimum number of levels before a category contains the same icon tile again.
/// </param>
internal readonly record struct RestRules(int Divisor, int RelatedDistance, int PictureRest)
{
    /// <summary>
    /// Whether a category can be used even if one of the following levels has it. That level then has to replace it.
    /// </summary>
    public bool IgnoresNextLevels { get; init; }

    public static readonly RestRules Strict = new(1, CategoryPicker.RelatedDistance, 100);

    /// <summary>The rules for replacing one row of a level that keeps its pictures.</summary>
    public static readonly RestRules OneRow = Strict with { PictureRest = 0 };

    /// <summary>All rules, from the strictest to the most lenient.</summary>
    public static readonly IReadOnlyList<RestRules> All =
    [
        Strict,
        Strict with
        {
            PictureRest = 40,
        },
        new(1, 3, 40),
        new(1, 2, 40),
        new(2, 1, 0),
        new(4, 1, 0),
    ];
}
