namespace Lexora.Game.Tests.Scenes;

public sealed class WorkshopTests
{
    [Fact]
    public void Its_tiles_can_be_carried_and_its_popup_closes_by_its_own_clip()
    {
        using var files = new OwnFiles();
        using var game = new PlayedGame(WorkshopScene.Build());
        var (screen, pointer) = (game.Screen, game.Screen.Stage.Pointer);
        var home = screen.PlaceOf("WILLOW");

        pointer.Press(home);
        game.Wait();
        pointer.Move(home + new Vector2(200, 300));
        game.Wait(0.3);
        Assert.True(Vector2.Distance(screen.PlaceOf("WILLOW"), home + new Vector2(200, 300)) < 20);
        pointer.Release(home + new Vector2(200, 300));
        game.Wait(0.5);
        Assert.Equal(home, screen.PlaceOf("WILLOW"));

        game.Tap("Open");
        game.Wait(0.5);
        Assert.Contains("It closes by its own clip", game.Texts);
        game.Tap("Close");
        game.Wait(0.5);
        Assert.DoesNotContain("It closes by its own clip", game.Texts);
    }
}
