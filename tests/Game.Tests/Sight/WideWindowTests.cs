/*
 * Starts games in wide windows and checks positions on the canvas: the logo during startup,
 * confetti in popups, and markers and coin balance beside the board. The test class is created
 * anew for each case, so each has its own files, which Dispose removes from use afterwards.
 * Confetti timing is checked here too, by waiting for the first emitter that plays.
 */
namespace Lexora.Game.Tests.Sight;

/// <summary>Tests the layout of windows that are wider than the canvas.</summary>
public sealed class WideWindowTests : IDisposable
{
    private readonly TestFiles files = new();

    public void Dispose() => files.Dispose();

    [Fact]
    public void Logo_stays_centered_in_a_wide_window_until_the_lobby_opens()
    {
        // Leaves a save at level 20 behind. The game below starts from the boot scene with it and
        // shows "Resume 20" once the lobby is open.
        using (var before = new TestGame())
        {
            before.Open(20);
            before.GoTo(ScreenType.MainMenu);
        }

        using var game = new TestGame(BootScene.Build());
        game.Screen.Resize(1280, 720);
        var places = new HashSet<string>();
        game.WaitFor(
            () =>
            {
                // The condition is evaluated repeatedly while waiting, so it also samples the
                // logo. Each entry holds the parent's name and the rounded distance from the
                // window's center.
                places.UnionWith(
                    from part in game.Screen.Stage.FindAll<BitmapCache>()
                    where part.Object.Name == "Word mark"
                    select $"{part.Object.Parent!.Name}: {part.Box.CanvasRect.MidX - game.Screen.Stage.VisibleRect.MidX:0}"
                );
                return game.Texts.Contains("Resume 20");
            },
            "the lobby"
        );
        // More than one entry proves that the logo was seen under different parents or at
        // different places; the next line then demands a distance of 0 for each.
        Assert.True(places.Count > 1);
        Assert.All(places, static place => Assert.EndsWith(": 0", place));
    }

    [Theory]
    [InlineData(typeof(DailyChallengeRewardPopUp))]
    [InlineData(typeof(SeasonCompletionPopUp))]
    [InlineData(typeof(GiftPopup))]
    [InlineData(typeof(DailyGoalsRewardWindow))]
    public void Confetti_starts_far_enough_below_the_upper_edge_to_be_visible(Type popUp)
    {
        using var game = new TestGame(1366, 768);
        game.Open(PopUpsManager.CachedPopUpPrefabs.First(template => template.Class == popUp));
        game.Wait(1);
        var window = game.Screen.Stage.VisibleRect;
        var emitters = PopUpsManager.CurrentPopUp!.Object.Find<Celebration>()!.Object.FindAll<Particles>().ToList();
        Assert.NotEmpty(emitters);
        // In a window from 0 to 1000, an emitter has to be below 300.
        Assert.All(emitters, emitter => Assert.True(emitter.Box.CanvasCenter.Y > window.Top + (0.3f * window.Height)));
    }

    [Fact]
    public void Confetti_of_a_won_level_starts_when_the_card_is_opaque()
    {
        using var game = new TestGame(1366, 768);
        game.Open(5);
        var popUp = PopUpsManager.ShowPopUp(PopUpType.LevelComplete)!.Object;
        var emitters = popUp.Find<Celebration>()!.Object.FindAll<Particles>().ToList();
        game.WaitFor(() => emitters.Exists(static emitter => emitter.IsPlaying), "the confetti");
        // Checked as soon as any emitter plays, so confetti that starts during the fade-in fails
        // here.
        Assert.Equal(1, popUp.Find("Content")!.Get<Group>()!.Alpha);
    }

    [Fact]
    public void Color_markers_and_the_coin_balance_are_next_to_the_board_in_a_wide_window()
    {
        const float Tile = 200;
        using var game = new TestGame(1280, 720);
        game.Open(13);
        var board = WordManager.Instance.Grid.Box.CanvasRect;
        Assert.All(MarkersManager.Instance.markers, marker =>
        {
            Assert.False(marker.Box.CanvasRect.IntersectsWith(board));
            Assert.True(marker.Box.CanvasRect.Width > Tile);
        });

        var card = game.Open<LevelCompletePopup>().Object;
        // Includes inactive wallets, so one that is hidden at this moment is checked as well.
        Assert.All(card.FindAll<CoinWalletUI>(includeInactive: true), wallet =>
            Assert.False(wallet.Box.CanvasRect.IntersectsWith(board))
        );
    }
}
