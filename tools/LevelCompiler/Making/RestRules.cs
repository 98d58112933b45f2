namespace Lexora.LevelCompiler.Making;

/// <summary>
/// How long categories rest before they return. The rules are relaxed where a language has too few words.
/// </summary>
/// <param name="Divisor">Categories return this many times as soon as they should.</param>
/// <param name="RelatedDistance">Related categories are at least this many levels apart.</param>
/// <param name="PictureRest">For this many levels a picture doesn't come with the same category again.</param>
internal readonly record struct RestRules(int Divisor, int RelatedDistance, int PictureRest)
{
    public static readonly RestRules Strict = new(1, CategoryPicker.RelatedDistance, 100);

    /// <summary>From the strictest rules to the most lenient ones.</summary>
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
