namespace Lexora.Game.Tests.Analytics;

public sealed class SessionStateTests : IDisposable
{
    private readonly OwnFiles files = new();
    private readonly List<string> told = [];

    [Fact]
    public void Who_hides_the_game_and_comes_back_is_counted_but_not_for_an_advert()
    {
        using var game = new PlayedGame();

        // Art of events may come meanwhile, which is told too.
        Numbers.DesignEventEnricher += (name, parameters) =>
            told.AddRange(name == "session_state_changed" ? [$"{name} {parameters}"] : []);

        Hide(game, false);
        Assert.Empty(told);

        AdsManager.Instance.SetFullscreenAdShowing(true);
        Hide(game, true);
        AdsManager.Instance.SetFullscreenAdShowing(false);
        Hide(game, false);
        Assert.Empty(told);

        Hide(game, true);
        Hide(game, false);
        Assert.Equal(
            ["session_state_changed session_state: background", "session_state_changed session_state: foreground"],
            told
        );
    }

    public void Dispose() => files.Dispose();

    private static void Hide(PlayedGame game, bool isHidden)
    {
        game.Screen.Stage.NotifyPause(isHidden);
        game.Wait();
    }
}
