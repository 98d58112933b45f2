/*
 * Tests two separate duties of the game's control code: stopping the clock and breaking long words
 * for a tile. A pause can come from the game itself, from a hidden window or from a named reason
 * such as an advert, and `Clock.Scale` may return to 1 only when none of them holds any longer.
 */
namespace Lexora.Game.Tests.LevelFlow;

public sealed class GameManagerTests : FlowTest
{
    [Fact]
    public void Paused_game_stays_paused_after_its_window_was_hidden()
    {
        StartGame();
        Select(1);
        Game.PauseGame();
        Stage.NotifyPause(true);
        Stage.NotifyPause(false);
        Run();
        Assert.Equal(0, Clock.Scale);

        // With the game's own pause lifted, hiding the window stops the clock and showing it
        // starts the clock again.
        Game.ResumeGame();
        Stage.NotifyPause(true);
        Run();
        Assert.Equal(0, Clock.Scale);
        Stage.NotifyPause(false);
        Run();
        Assert.Equal(1, Clock.Scale);
    }

    [Fact]
    public void Game_paused_by_an_ad_stays_paused_after_its_window_was_hidden_and_shown()
    {
        StartGame();
        Select(1);
        Stage.Pause("advert");
        Assert.Equal(0, Clock.Scale);
        // An advert pause stops the clock but doesn't count as leaving the foreground.
        Assert.True(Stage.IsInFront);

        Stage.NotifyPause(true);
        Run();
        Stage.NotifyPause(false);
        Run();
        Assert.Equal(0, Clock.Scale);

        Stage.Resume("advert");
        Assert.Equal(1, Clock.Scale);
    }

    /// <summary>
    /// Breaks prefer spaces or an existing hyphen, which is dropped. German also splits a single
    /// word of 12 letters into 6 and 6 with a hyphen, while English leaves it whole. The family
    /// emoji is one visible character made of 11 UTF-16 units, so lengths and breaks must respect
    /// whole characters.
    /// </summary>
    [Theory]
    [InlineData("en", " ALPHA BETA GAMMA ", "ALPHA BETA\nGAMMA")]
    [InlineData("en", "ALPHA BETA", "ALPHA BETA")]
    [InlineData("en", "ALPHABET SOUP", "ALPHABET\nSOUP")]
    [InlineData("en", "UP A", "UP A")]
    [InlineData("en", "ONE TWO SIX", "ONE TWO\nSIX")]
    [InlineData("en", "ABCDEFGHIJKL", "ABCDEFGHIJKL")]
    [InlineData("de", "ABCDEFGHIJKL", "ABCDEF-\nGHIJKL")]
    [InlineData("de", "ABCDE-FGHIJ", "ABCDE\nFGHIJ")]
    [InlineData("de", "👨‍👩‍👧‍👦", "👨‍👩‍👧‍👦")]
    [InlineData("hi", "स्टेथोस्कोप", "स्टेथोस्कोप")]
    public void Long_text_is_broken_into_two_lines(string language, string text, string lines)
    {
        typeof(Locally).GetProperty(nameof(Locally.SelectedLanguage))!.SetValue(null, language);
        ConfigController.Instance.GetConfig<LevelCollectionConfig>().levelCollectionConfigData =
        [
            new()
            {
                language = language,
                baseUrl = "levels",
                totalLevels = 1,
            },
        ];
        Assert.Equal(lines, GameManager.FormatTwoLineString(text, maxLineLength: 12));
        // The language is static and would otherwise carry over into later tests.
        Locally.Cleanup();
    }
}
