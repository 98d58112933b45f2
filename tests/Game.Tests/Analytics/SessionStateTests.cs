/*
 * Drives pause notifications through the stage of a running game and records only the
 * session_state_changed events. Hide sends one notification and lets the game run, so each
 * assertion sees the result of the steps before it.
 */
namespace Lexora.Game.Tests.Analytics;

public sealed class SessionStateTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly List<string> sentEvents = [];

    [Fact]
    public void Hiding_the_game_window_is_reported_to_analytics_unless_an_ad_is_shown()
    {
        using var game = new TestGame();

        // Ignore other events, such as finished downloads of event artwork.
        Numbers.DesignEventEnricher += (name, parameters) =>
            sentEvents.AddRange(name == "session_state_changed" ? [$"{name} {parameters}"] : []);

        Hide(game, false);
        Assert.Empty(sentEvents);

        // The ad flag is cleared before the window returns, yet no foreground event may follow,
        // because no background event was sent for this pause.
        AdsManager.Instance.SetFullscreenAdShowing(true);
        Hide(game, true);
        AdsManager.Instance.SetFullscreenAdShowing(false);
        Hide(game, false);
        Assert.Empty(sentEvents);

        Hide(game, true);
        Hide(game, false);
        Assert.Equal(
            ["session_state_changed session_state: background", "session_state_changed session_state: foreground"],
            sentEvents
        );
    }

    public void Dispose() => files.Dispose();

    private static void Hide(TestGame game, bool isHidden)
    {
        game.Screen.Stage.NotifyPause(isHidden);
        game.Wait();
    }
}
