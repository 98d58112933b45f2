namespace Lexora.Kit.Tests;

public sealed class ToastTests
{
    [Fact]
    public void A_toast_can_be_read_for_a_while_each_time()
    {
        using var game = new HeadlessGame();
        var toast = ToastMessage.Build(Box.Sized(820, 110));
        game.Stage.Root.Add(toast);
        game.Wait();
        Assert.Empty(game.Texts);

        toast.Get<ToastMessage>()!.Show("No advert now");
        game.Wait(2);
        toast.Get<ToastMessage>()!.Show("Still none");
        game.Wait(2);
        Assert.Equal(["Still none"], game.Texts);
        game.Wait(1);
        Assert.Empty(game.Texts);
    }
}
