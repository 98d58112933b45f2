using SkiaSharp;
using Topten.RichTextKit;

namespace Lexora.Engine;

/// <summary>
/// The typefaces shipped with the program, or those of the system if they are missing. Each is opened at first use and
/// memory-mapped, so that the 10 MB of emoji are never read completely.
/// </summary>
internal sealed class Typefaces : FontMapper, ICharacterMatcher
{
    /// <summary>
    /// An invisible character that selects the emoji form of the character before it. No typeface has a glyph for it.
    /// </summary>
    private const int EmojiVariationSelector = 0xFE0F;

    private static readonly Dictionary<string, SKTypeface> Open = [];

    /// <summary>Makes the text layout library use these typefaces.</summary>
    public static void Install()
    {
        var typefaces = new Typefaces();
        Default = typefaces;
        FontFallback.CharacterMatcher = typefaces;
    }

    public static SKTypeface Find(Script script, int weight)
    {
        var file = string.Format(script.File, (SKFontStyleWeight)Math.Clamp(weight, 600, 800));
        if (!Open.TryGetValue(file, out var typeface))
        {
            typeface = SKTypeface.FromFile(Path.Combine(AppContext.BaseDirectory, "content", "fonts", file))
                ?? SKTypeface.FromFamilyName(
                    script.Family,
                    weight,
                    (int)SKFontStyleWidth.Normal,
                    SKFontStyleSlant.Upright
                );
            Open[file] = typeface;
        }
        return typeface;
    }

    public override SKTypeface TypefaceFromStyle(IStyle style, bool ignoreFontVariants) =>
        Find(Script.All.FirstOrDefault(script => script.Family == style.FontFamily, Script.Emoji), style.FontWeight);

    public SKTypeface MatchCharacter(
        string familyName,
        int weight,
        int width,
        SKFontStyleSlant slant,
        string[] bcp47,
        int character
    ) =>
        character == EmojiVariationSelector ? Find(Script.Emoji, weight)
        : Array.Find(Script.All, script => script.Has(character)) is { } known ? Find(known, weight)
        : SKFontManager.Default.MatchCharacter(familyName, weight, width, slant, bcp47, character);
}
