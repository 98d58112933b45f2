/*
 * Runs a toast alone in a scene and reads the visible texts to tell whether it is open. `Show`
 * needs the toast to be part of a running `TestGame`, and time passes only through `Wait`.
 */
namespace Lexora.Game.Tests.Kit;

public sealed class ToastTests
{
    [Fact]
    public void Each_toast_is_visible_for_its_full_duration()
    {
        var toast = ToastMessage.Build(Box.Sized(820, 110));
        using var files = new TestFiles();
        using var game = new TestGame(new("Toast") { toast });
        Assert.Empty(game.Texts);

        toast.Get<ToastMessage>()!.Show("No advert now");
        game.Wait(2);
        // The second message comes 2 seconds after the first and must restart the countdown. It is
        // still visible 2 seconds later, at second 4, and gone at second 5. A countdown left over
        // from the first message would have hidden it early.
        toast.Get<ToastMessage>()!.Show("Still none");
        game.Wait(2);
        Assert.Equal(["Still none"], game.Texts);
        game.Wait(1);
        Assert.Empty(game.Texts);
    }

    [Fact]
    public void Closable_toast_also_closes_if_the_player_clicks_just_outside_of_its_button()
    {
        var toast = ToastMessage.Build(Box.Sized(1000, 130), isClosable: true);
        using var files = new TestFiles();
        using var game = new TestGame(new("Toast") { toast });
        toast.Get<ToastMessage>()!.Show("Not saved");
        game.Wait(1);

        var button = toast.Find<Button>()!.Box.CanvasRect;
        // The point is 15 units left of the button's edge, so the tap closes the toast only if the
        // touch area is larger than the drawn button.
        game.Screen.Tap(new Vector2(button.Left - 15, button.MidY));
        Assert.Empty(game.Texts);
    }
}
