/*
 * Checks where Hyphenator.FindBreak splits a long word into two lines, and that it returns null if
 * it finds no place.
 */
using Lexora.LevelCompiler.Words;

namespace Lexora.Domain.Tests;

public sealed class HyphenatorTests
{
    /// <summary>
    /// The hyphen in the last argument marks the break, so its index is the number of letters on
    /// the first line: 6 for SCHACH-BRETT.
    /// </summary>
    [Theory]
    [InlineData("de", "SCHACHBRETT", "SCHACH-BRETT")]
    [InlineData("de", "SONNENCREME", "SONNEN-CREME")]
    [InlineData("de", "STARTSCHUSS", "START-SCHUSS")]
    [InlineData("de", "GÖTTERSPEISE", "GÖTTER-SPEISE")]
    [InlineData("es", "HELICÓPTERO", "HELICÓP-TERO")]
    [InlineData("es", "HOSPITALIDAD", "HOSPITA-LIDAD")]
    [InlineData("fr", "BIBLIOTHÈQUE", "BIBLIO-THÈQUE")]
    public void Long_word_breaks_between_syllables_near_its_middle(string language, string word, string lines) =>
        Assert.Equal(lines.IndexOf('-'), Hyphenator.FindBreak(word, language));

    [Theory]
    [InlineData("ar", "مستشفيات")]
    [InlineData("de", "SCHRUMPFT")]
    public void Word_without_recognizable_syllables_is_not_broken(string language, string word) =>
        Assert.Null(Hyphenator.FindBreak(word, language));
}
