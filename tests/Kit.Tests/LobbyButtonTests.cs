/*
 * Checks how the flags of a lobby button change what it shows: its status text, badge, shaking and
 * tick. Each test sets flags on the button built by the constructor, lets time pass with Run and
 * searches the object tree for the result.
 */
namespace Lexora.Kit.Tests;

public sealed class LobbyButtonTests : StageTest
{
    private readonly SceneObject lobby = new("Lobby");
    private readonly LobbyButton button;

    public LobbyButtonTests()
    {
        var root = LobbyButton.Build("gift", "Gifts", () => Received.Add("pressed"));
        button = root.Get<LobbyButton>()!;
        lobby.Add(root);
        Stage.Root.Add(lobby);
        button.StatusText = "Claim";
        Run();
    }

    /// <summary>
    /// The status text is set in the constructor, but a label shows it only once the button is
    /// unlocked.
    /// </summary>
    private bool IsUnlocked => button.Object.FindAll<Label>().Any(static label => label.Text == "Claim");

    [Fact]
    public void Unlock_animation_of_a_lobby_button_can_be_skipped()
    {
        Assert.False(IsUnlocked);

        button.Set(LobbyButton.UNLOCKED, true);
        Run();
        Assert.False(IsUnlocked);
        // One frame is too short for the animation, while a second is enough. After the lobby has
        // been switched off and on, INSTANT makes one frame suffice.
        Run(1);
        Assert.True(IsUnlocked);

        lobby.Active = false;
        lobby.Active = true;
        button.Set(LobbyButton.INSTANT, true);
        button.Set(LobbyButton.UNLOCKED, true);
        Run();
        Assert.True(IsUnlocked);
    }

    [Fact]
    public void Locked_lobby_button_shows_no_badge_and_shakes_when_clicked()
    {
        button.Set(LobbyButton.CLAIM, true);
        button.PlayLockedAnimation();
        Run(0.05);

        // The shake is caught in motion after 0.05 s and must have returned to exactly 0 a second
        // later.
        Assert.NotEqual(0, button.Box.Offset.X);
        Assert.False(button.Object.Find("Badge")!.Active);
        Run(1);
        Assert.Equal(0, button.Box.Offset.X);

        button.Set(LobbyButton.UNLOCKED, true);
        Run(1);
        Assert.True(button.Object.Find("Badge")!.Active);
    }

    [Fact]
    public void Lobby_button_is_ticked_only_after_the_player_has_completed_the_feature()
    {
        button.Set(LobbyButton.INSTANT, true);
        button.Set(LobbyButton.UNLOCKED, true);
        button.Set(LobbyButton.OPENED, true);
        Run();
        Assert.False(IsTicked());

        // Being unlocked and opened isn't enough for the tick. It must appear as soon as FINISHED
        // is set, as no Run follows.
        button.Set(LobbyButton.FINISHED, true);
        Assert.True(IsTicked());

        bool IsTicked() => button.Object.FindAll<Picture>().Any(static picture => picture.Name == "tick");
    }
}
