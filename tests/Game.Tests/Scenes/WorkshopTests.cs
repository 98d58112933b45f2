/*
 * Plays through the scene from WorkshopScene with a simulated pointer: it drags the WILLOW tile
 * away, lets it go, and then opens and closes a popup by tapping its buttons. The waits give each
 * animation time to end before the result is checked.
 */
namespace Lexora.Game.Tests.Scenes;

public sealed class WorkshopTests
{
    [Fact]
    public void Engine_demo_scene_supports_dragging_a_tile_and_closing_a_popup()
    {
        using var files = new TestFiles();
        using var game = new TestGame(WorkshopScene.Build());
        var screen = game.Screen;
        var pointer = screen.Stage.Pointer;
        var start = screen.PositionOf("WILLOW");

        pointer.Press(start);
        game.Wait();
        pointer.Move(start + new Vector2(200, 300));
        game.Wait(0.3);
        // While dragged, the tile may be up to 20 units away from the pointer, but after the
        // release it must return to exactly where it started.
        Assert.True(Vector2.Distance(screen.PositionOf("WILLOW"), start + new Vector2(200, 300)) < 20);
        pointer.Release(start + new Vector2(200, 300));
        game.Wait(0.5);
        Assert.Equal(start, screen.PositionOf("WILLOW"));

        game.Tap("Open");
        game.Wait(0.5);
        Assert.Contains("This popup closes with an animation", game.Texts);
        game.Tap("Close");
        game.Wait(0.5);
        Assert.DoesNotContain("This popup closes with an animation", game.Texts);
    }
}
