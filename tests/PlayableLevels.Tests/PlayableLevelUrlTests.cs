/*
 * Checks how a mini-game URL gets its language in the query and its sound settings in the
 * fragment, with one URL per row.
 */
namespace Lexora.PlayableLevels.Tests;

public sealed class PlayableLevelUrlTests
{
    /// <summary>
    /// Old language keys are dropped, LANG included, and the new one goes last. An empty or null
    /// language adds none, and an empty URL stays empty.
    /// </summary>
    [Theory]
    [InlineData("index.html", "en", true, "index.html?language=en#music=1&sound=1&vibration=1")]
    [InlineData(
        "a/index.html?x=1&LANG=de&language=fr&Music=0#y=2&Sound=0",
        "pt-BR",
        false,
        "a/index.html?x=1&language=pt-BR#y=2&music=1&sound=0&vibration=0"
    )]
    [InlineData("index.html?language=fr&&lang=de", "", true, "index.html#music=1&sound=1&vibration=1")]
    [InlineData("index.html?x=1&&y=2", "a b", true, "index.html?x=1&y=2&language=a%20b#music=1&sound=1&vibration=1")]
    [InlineData("index.html#a?b", null, true, "index.html#a?b&music=1&sound=1&vibration=1")]
    [InlineData("", "en", true, "")]
    public void Mini_game_URL_contains_the_language_and_the_sound_settings(
        string url,
        string? language,
        bool hasSound,
        string expected
    ) => Assert.Equal(expected, PlayableLevelUrl.WithPlayableParameters(url, language, new(true, hasSound, hasSound)));
}
