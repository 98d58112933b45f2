/*
 * Checks the animations that hide a change of level, board or screen, and what the player can do
 * meanwhile. Two tests sample the RisingRidge through the Ridge property, whose Progress is 1 when
 * it covers the screen, while others look at the pointer target, the snapshot of the old board or
 * the drawn pixels. The timing matters: several waits are chosen to land in the middle of an
 * animation.
 */
namespace Lexora.Game.Tests.Scenes;

public sealed class TransitionTests : IDisposable
{
    private readonly TestFiles files = new();

    /// <summary>
    /// Searches the current stage on each access, so it also works after another scene has been
    /// opened. Inactive objects are included because the ridge is deactivated when no transition
    /// runs.
    /// </summary>
    private static RisingRidge Ridge => Stage.Current!.FindAll<RisingRidge>(includeInactive: true).Single();

    [Fact]
    public void Next_level_is_loaded_while_the_transition_covers_the_board()
    {
        using var game = new TestGame();
        var progress = new List<float>();
        EventManager.Instance.Subscribe(new EventListener<LevelLoadedEvent>(_ => progress.Add(Ridge.Progress)));
        game.Win();
        // The list holds one entry per loaded level, so this proves both that one level was loaded
        // and that the ridge was at full progress then.
        Assert.Equal([1], progress);
        Assert.False(Ridge.Object.Active);
    }

    [Fact]
    public void Opening_the_board_screen_while_it_is_already_open_changes_nothing()
    {
        using var game = new TestGame();
        // Moves a word first, so that a board that was loaded again would show different texts.
        game.Drag(0, 5);
        game.Rest();
        var texts = game.Texts;
        game.GoTo(ScreenType.Gameplay);
        Assert.Equal(texts.Order(), game.Texts.Order());
    }

    [Fact]
    public void Restarted_board_accepts_input_before_the_old_board_has_disappeared()
    {
        using var game = new TestGame();
        EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
        var stage = game.Screen.Stage;
        // Waits until the pointer would hit the last visible tile itself, with nothing on top that
        // takes the input.
        game.WaitFor(
            () =>
                WordManager.Instance.visibleWords[^1] is var tile
                && stage.Pointer.ObjectAt(tile.Box.CanvasPosition) == tile.Object,
            "the first row"
        );
        // The picture of the old board is still there although the tile can already be hit, and it
        // is gone 0.5 later.
        Assert.Single(stage.FindAll<SnapshotGraphic>());
        game.Screen.Wait(0.5);
        Assert.Empty(stage.FindAll<SnapshotGraphic>());
    }

    [Fact]
    public void Transition_covers_the_whole_screen_in_a_small_window()
    {
        // Any pixel that the ridge leaves open or translucent would take on the background's
        // colour and make the two pictures differ.
        Assert.Equal(Draw(SKColors.Black), Draw(SKColors.White));

        SKColor[] Draw(SKColor background)
        {
            using var game = new HeadlessGame(271, 481);
            game.Stage.Open(
                new("Transition")
                {
                    new SceneObject("Background") { new Shape(Bodies.Flat(background, 0)) },
                    new SceneObject("Ridge") { new RisingRidge { Progress = 1 } },
                }
            );
            var path = Path.Combine(files.Folder, "transition.png");
            game.SaveScreenshot(path);
            using var picture = SKBitmap.Decode(path);
            return picture.Pixels;
        }
    }

    [Fact]
    public void New_screen_transition_replaces_the_running_one()
    {
        var received = new List<string>();
        var screen = TransitionScreen.Build();
        using var game = new TestGame(new("Transition") { screen });
        var transition = screen.Get<TransitionScreen>()!;

        transition.Show(() => received.Add("shown"));
        game.Wait(0.45);
        // Starts while the first transition is still running. Each callback must be received once,
        // and the ridge must stay at 1 until Hide is called.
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
