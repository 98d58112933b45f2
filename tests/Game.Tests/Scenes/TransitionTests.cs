namespace Lexora.Game.Tests.Scenes;

public sealed class TransitionTests : IDisposable
{
    private readonly OwnFiles files = new();

    private static RisingRidge Ridge => Stage.Current!.FindAll<RisingRidge>(includeInactive: true).Single();

    [Fact]
    public void Levels_change_while_the_ridge_covers_the_board()
    {
        using var game = new PlayedGame();
        var cover = new List<float>();
        EventManager.Instance.Subscribe(new Ear<LevelLoadedEvent>(_ => cover.Add(Ridge.Progress)));
        game.Win();
        Assert.Equal([1], cover);
        Assert.False(Ridge.Object.Active);
    }

    [Fact]
    public void Who_leaves_the_board_and_comes_back_finds_it_as_it_was()
    {
        using var game = new PlayedGame();
        game.Drag(0, 5);
        game.Rest();
        var seen = game.Texts;
        game.GoTo(ScreenType.Gameplay);
        Assert.Equal(seen.Order(), game.Texts.Order());
    }

    [Fact]
    public void A_board_that_is_begun_anew_takes_the_pointer_before_the_old_one_has_sunk_away()
    {
        using var game = new PlayedGame();
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
        var stage = game.Screen.Stage;
        game.WaitFor(
            () =>
                WordManager.Instance.visibleWords[^1] is var tile
                && stage.Pointer.ObjectAt(tile.Box.CanvasPosition) == tile.Object,
            "the first row"
        );
        Assert.Single(stage.FindAll<SnapshotGraphic>());
        game.Screen.Wait(0.5);
        Assert.Empty(stage.FindAll<SnapshotGraphic>());
    }

    [Fact]
    public void Nothing_shines_through_the_cover_in_a_small_window()
    {
        var ridge = new RisingRidge { Progress = 1 };
        using var game = new HeadlessGame(271, 481);
        game.Stage.Open(
            new("Cover")
            {
                new SceneObject("Light") { new Shape(Bodies.Flat(SKColors.White, 0)) },
                new SceneObject("Ridge") { ridge },
            }
        );
        var path = Path.Combine(files.Folder, "cover.png");
        game.SaveScreenshot(path);
        using var picture = SKBitmap.Decode(path);
        Assert.All(picture.Pixels, static pixel => Assert.InRange(pixel.Red, 0, 0x30));
    }

    [Fact]
    public void The_newest_request_for_a_cover_counts()
    {
        var received = new List<string>();
        var screen = TransitionScreen.Build();
        using var game = new PlayedGame(new("Cover") { screen });
        var transition = screen.Get<TransitionScreen>()!;

        transition.Show(() => received.Add("shown"));
        game.Wait(0.45);
        transition.ShowAndHold(() => received.Add("held"));
        game.Wait(3);
        Assert.Equal(["shown", "held"], received);
        Assert.Equal(1, Ridge.Progress);

        transition.Hide();
        game.Wait(0.2);
        transition.Show(() => received.Add("shown again"));
        game.Wait(2);
        Assert.Equal(["shown", "held", "shown again"], received);
        Assert.False(screen.Active);
    }

    public void Dispose() => files.Dispose();
}
