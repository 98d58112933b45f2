/*
 * Follows a lobby button from locked to unlocked, with its animations, on a test stage. The
 * constructor builds the button inside a lobby object, so that a test can switch the whole lobby
 * off and on, and gives it the status text by which IsOpen recognises the unlocked state.
 */
namespace Lexora.Kit.Tests;

public sealed class DoorTests : StageTest
{
    private readonly SceneObject lobby = new("Lobby");
    private readonly LobbyButton door;

    public DoorTests()
    {
        var root = LobbyButton.Build("gift", "Gifts", () => Told.Add("pressed"));
        door = root.Get<LobbyButton>()!;
        lobby.Add(root);
        Stage.Root.Add(lobby);
        door.StatusText = "Claim";
        Run();
    }

    private bool IsOpen => door.Object.FindAll<Label>().Any(static label => label.Text == "Claim");

    [Fact]
    public void A_door_opens_before_the_eyes_and_is_open_at_once_whenever_the_lobby_comes_back()
    {
        Assert.False(IsOpen);

        door.Set(LobbyButton.UNLOCKED, true);
        Run();
        Assert.False(IsOpen);
        Run(1);
        Assert.True(IsOpen);

        lobby.Active = false;
        lobby.Active = true;
        // INSTANT is set before UNLOCKED, and a single Run then has to be enough, where the
        // animated way was still closed.
        door.Set(LobbyButton.INSTANT, true);
        door.Set(LobbyButton.UNLOCKED, true);
        Run();
        Assert.True(IsOpen);
    }

    [Fact]
    public void A_locked_door_shows_no_sign_and_only_shakes()
    {
        // The claim flag is set while the door is locked and must stay without effect until
        // UNLOCKED follows.
        door.Set(LobbyButton.CLAIM, true);
        door.PlayLockedAnimation();
        Run(0.05);

        Assert.NotEqual(0, door.Box.Offset.X);
        Assert.False(door.Object.Find("Badge")!.Active);
        Run(1);
        Assert.Equal(0, door.Box.Offset.X);

        door.Set(LobbyButton.UNLOCKED, true);
        Run(1);
        Assert.True(door.Object.Find("Badge")!.Active);
    }
}
