/*
 * Checks where long words are split over two lines. FindBreak returns the number of letters before
 * the break, as 6 for SCHACH-BRETT, or null if there is no good place.
 */
using Lexora.LevelCompiler.Words;

namespace Lexora.Domain.Tests;

public sealed class SyllablesTests
{
    [Theory]
    [InlineData("de", "SCHACHBRETT", "SCHACH-BRETT")]
    [InlineData("de", "SONNENCREME", "SONNEN-CREME")]
    [InlineData("de", "STARTSCHUSS", "START-SCHUSS")]
    [InlineData("de", "GÖTTERSPEISE", "GÖTTER-SPEISE")]
    [InlineData("es", "HELICÓPTERO", "HELICÓP-TERO")]
    [InlineData("es", "HOSPITALIDAD", "HOSPITA-LIDAD")]
    [InlineData("fr", "BIBLIOTHÈQUE", "BIBLIO-THÈQUE")]
    public void Long_words_are_hyphenated_between_two_syllables(string language, string word, string lines) =>
        Assert.Equal(lines.IndexOf('-'), Hyphenator.FindBreak(word, language));

    /// <summary>
    /// SCHRUMPFT has nine letters but only one vowel, so there is no second syllable to move to the
    /// next line.
    /// </summary>
    [Theory]
    [InlineData("ar", "مستشفيات")]
    [InlineData("de", "SCHRUMPFT")]
    public void Words_without_a_clear_syllable_break_are_not_hyphenated(string language, string word) =>
        Assert.Null(Hyphenator.FindBreak(word, language));
}
