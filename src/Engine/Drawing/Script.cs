using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// A writing system and its typeface. <paramref name="Baseline"/> is the distance from the middle of a line down to the
/// baseline, relative to the font size. Letter spacing is disabled for joined letters. Letters with marks above and
/// below need a line height of at least <paramref name="Distance"/>.
/// </summary>
internal sealed record Script(string Family, string File, float Baseline, bool Joined = false, float Distance = 0)
{
    public static readonly Script Latin = new("Dosis", "Dosis-{0}.otf", 0.35f);
    public static readonly Script General = new("Noto Sans", "NotoSans-Bold.ttf", 0.36f);
    public static readonly Script Arabic = new(
        "Noto Sans Arabic",
        "NotoSansArabic-Bold.ttf",
        0.24f,
        Joined: true,
        Distance: 1.28f
    );
    public static readonly Script Devanagari = new(
        "Noto Sans Devanagari",
        "NotoSansDevanagari-Bold.ttf",
        0.28f,
        Joined: true,
        Distance: 1.25f
    );

    /// <summary>
    /// The typeface of emoji. <see cref="ForText"/> never returns it, because emoji in texts are drawn as pictures.
    /// </summary>
    public static readonly Script Emoji = new("Noto Color Emoji", "NotoColorEmoji.ttf", 0.35f);

    /// <summary>
    /// All scripts, in the order in which they are searched for a character that the text's own script lacks.
    /// </summary>
    public static readonly Script[] All = [General, Latin, Arabic, Devanagari];

    private readonly Dictionary<int, bool> known = [];

    /// <summary>Returns the script for a whole text, so that no word mixes two typefaces.</summary>
    public static Script ForText(string text)
    {
        var script = Latin;
        foreach (var rune in text.EnumerateRunes())
        {
            if (rune.Value is >= 0x0600 and <= 0x06FF or >= 0x0750 and <= 0x077F)
            {
                return Arabic;
            }

            if (rune.Value is >= 0x0900 and <= 0x097F)
            {
                return Devanagari;
            }

            if (rune.Value >= 0x0180 && Rune.IsLetter(rune) && !Latin.Has(rune.Value))
            {
                script = General;
            }
        }
        return script;
    }

    /// <summary>Whether the typeface contains a character.</summary>
    public bool Has(int character)
    {
        if (!known.TryGetValue(character, out var has))
        {
            using var font = new SKFont(Typefaces.Find(this, (int)SKFontStyleWeight.Bold));
            known[character] = has = font.ContainsGlyph(character);
        }

        return has;
    }

    /// <summary>Splits a text in this script into runs that a single typeface can show.</summary>
    public IEnumerable<(string Text, Script Script)> Split(string text)
    {
        var start = 0;
        var index = 0;
        var current = this;
        foreach (var rune in text.EnumerateRunes())
        {
            var next = ScriptFor(rune, current);
            if (next != current && index > start)
            {
                yield return (text[start..index], current);
                start = index;
            }

            current = next;
            index += rune.Utf16SequenceLength;
        }

        yield return (text[start..], current);
    }

    /// <summary>
    /// Returns the script whose typeface shows a character. Letters use the text's own script where possible.
    /// Characters between letters use the script of the letters before them.
    /// </summary>
    private Script ScriptFor(Rune rune, Script current)
    {
        if (
            Rune.GetUnicodeCategory(rune)
            is UnicodeCategory.NonSpacingMark
                or UnicodeCategory.SpacingCombiningMark
                or UnicodeCategory.EnclosingMark
                or UnicodeCategory.Format
                or UnicodeCategory.ModifierSymbol
        )
        {
            return current;
        }

        var requested = Rune.IsLetter(rune) ? this : current;
        return requested.Has(rune.Value) ? requested
            : Has(rune.Value) ? this
            : Array.Find(All, script => script.Has(rune.Value)) ?? current;
    }
}
