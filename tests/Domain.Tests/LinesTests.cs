/*
 * Checks where Lines.WrapForTile breaks the text of a tile. It gets a word with the grammar of its
 * language and returns the text with line breaks inserted, or null if it offers no break. The
 * first test leaves the choice of position to the code, and the second supplies one through Break.
 */
using Lexora.LevelCompiler.Words;

namespace Lexora.Domain.Tests;

public sealed class LinesTests
{
    /// <summary>
    /// The shorter longest line usually wins: DOG / ATE IT needs 6 characters, DOG ATE / IT needs
    /// 7. Evenness is not everything, since SWANS A- / SWIMMING would be 8 and 8 but strands the
    /// single letter A. An existing hyphen stays at the end of its line, and a break inside an
    /// unhyphenated word adds one.
    /// </summary>
    [Theory]
    [InlineData("fr", "TIRE-BOUCHON", "TIRE-\nBOUCHON")]
    [InlineData("de", "SCHWARZ-WEISS", "SCHWARZ-\nWEISS")]
    [InlineData("de", "SCHACHBRETT", "SCHACH-\nBRETT")]
    [InlineData("en", "DOG ATE IT", "DOG\nATE IT")]
    [InlineData("en", "CUP OF TEA", "CUP OF\nTEA")]
    [InlineData("en", "ONCE UPON A TIME", "ONCE UPON\nA TIME")]
    [InlineData("en", "EXTENSION LEAD", "EXTENSION\nLEAD")]
    [InlineData("en", "SWANS A-SWIMMING", "SWANS\nA-SWIMMING")]
    [InlineData("en", "GO PEAR-SHAPED", "GO PEAR-\nSHAPED")]
    [InlineData("en", "GREEN-EYED MONSTER", "GREEN-EYED\nMONSTER")]
    [InlineData("en", "A THOUSAND THANKS", "A THOUSAND\nTHANKS")]
    [InlineData("en", "GREAT BARRIER REEF", "GREAT\nBARRIER REEF")]
    [InlineData("en", "WASHING-UP BOWL", "WASHING-UP\nBOWL")]
    [InlineData("fr", "VIEUX HAUT-DE-FORME", "VIEUX HAUT-\nDE-FORME")]
    [InlineData("fr", "UN HOMME À LA MER !", "UN HOMME\nÀ LA MER !")]
    [InlineData("fr", "CLOCHETTES", "CLO-\nCHETTES")]
    [InlineData("fr", "CHRONOMÈTRE", "CHRONO-\nMÈTRE")]
    [InlineData("fr", "À PIED", null)]
    [InlineData("en", "___ BEAR HUG", null)]
    [InlineData("es", "ZAPATILLA", null)]
    [InlineData("hi", "समुद्री घोड़ा", "समुद्री\nघोड़ा")]
    [InlineData("hi", "गीली रेत", null)]
    [InlineData("ar", "ريش صامت", "ريش\nصامت")]
    public void Tile_text_breaks_into_even_lines_with_the_largest_font(string language, string text, string? lines) =>
        Assert.Equal(lines, Lines.WrapForTile(new(text, null, Grammar.Of(language)), language));

    /// <summary>
    /// The index counts from the start of the whole text, spaces included: "TOASTED " is 8
    /// characters and MARSH 5, hence 13. It only permits a break: GOLDFISH stays whole, and MAN
    /// OVERBOARD! breaks at its space instead of at 8.
    /// </summary>
    [Theory]
    [InlineData("SCREWDRIVER", 5, "SCREW-\nDRIVER")]
    [InlineData("GOLDFISH", 4, null)]
    [InlineData("TOASTED MARSHMALLOWS", 13, "TOASTED\nMARSH-\nMALLOWS")]
    [InlineData("MAN OVERBOARD!", 8, "MAN\nOVERBOARD!")]
    public void Long_word_breaks_at_the_position_set_in_its_word_file(string text, int index, string? lines) =>
        Assert.Equal(lines, Lines.WrapForTile(new(text, null, Grammar.Of("en")) { Break = index }, "en"));
}
