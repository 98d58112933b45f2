using System.Text;

namespace Lexora.Engine;

/// <summary>
/// A family of letters with its typeface. <paramref name="Baseline"/> is how far below the middle of a line its letters
/// stand, as a part of the size; joined letters are never spaced.
/// </summary>
internal sealed record Script(string Family, string File, float Baseline, bool Joined = false)
{
    public static readonly Script Latin = new("Dosis", "Dosis-{0}.otf", 0.35f);
    public static readonly Script General = new("Noto Sans", "NotoSans-Bold.ttf", 0.36f);
    public static readonly Script Arabic = new("Noto Sans Arabic", "NotoSansArabic-Bold.ttf", 0.24f, Joined: true);
    public static readonly Script Devanagari =
        new("Noto Sans Devanagari", "NotoSansDevanagari-Bold.ttf", 0.28f, Joined: true);
    public static readonly Script Emoji = new("Noto Color Emoji", "NotoColorEmoji.ttf", 0.35f);

    /// <summary>In the order in which they are asked for a character that the text's own script lacks.</summary>
    public static readonly Script[] All = [General, Latin, Arabic, Devanagari, Emoji];

    /// <summary>Turns the digit before it into an emoji, which only the emoji face can join.</summary>
    private const int Keycap = 0x20E3;

    /// <summary>The script that a whole text is set in, so that no word mixes two faces.</summary>
    public static Script Of(string text)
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

            if (rune.Value == Keycap)
            {
                return Emoji;
            }

            if (rune.Value >= 0x0180 && Rune.IsLetter(rune) && !Typefaces.Has(Typefaces.Find(Latin, 700), rune.Value))
            {
                script = General;
            }
        }
        return script;
    }
}
