using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Lexora.Engine;

/// <summary>
/// A family of letters with its typeface. <paramref name="Baseline"/> is how far below the middle of a line its letters
/// stand, as a part of the size; joined letters are never spaced. Letters with marks above and below need lines that are at
/// least <paramref name="Distance"/> apart.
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

    /// <summary>No script of a text: its signs are shown as pictures.</summary>
    public static readonly Script Emoji = new("Noto Color Emoji", "NotoColorEmoji.ttf", 0.35f);

    /// <summary>In the order in which they are asked for a character that the text's own script lacks.</summary>
    public static readonly Script[] All = [General, Latin, Arabic, Devanagari];

    private readonly Dictionary<int, bool> known = [];

    /// <summary>The script that a whole text is set in, so that no word mixes two faces.</summary>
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

    /// <summary>Whether the typeface has a character.</summary>
    public bool Has(int character)
    {
        if (!known.TryGetValue(character, out var has))
        {
            using var font = new SKFont(Typefaces.Find(this, (int)SKFontStyleWeight.Bold));
            known[character] = has = font.ContainsGlyph(character);
        }

        return has;
    }

    /// <summary>Splits a part of a text that is set in this script into stretches that one face can show.</summary>
    public IEnumerable<(string Text, Script Script)> Split(string text)
    {
        var (start, place, current) = (0, 0, this);
        foreach (var rune in text.EnumerateRunes())
        {
            var next = ScriptFor(rune, current);
            if (next != current && place > start)
            {
                yield return (text[start..place], current);
                start = place;
            }

            (current, place) = (next, place + rune.Utf16SequenceLength);
        }

        yield return (text[start..], current);
    }

    /// <summary>Letters look for their own face, and what stands between them keeps to the face of the letters before it.</summary>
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
