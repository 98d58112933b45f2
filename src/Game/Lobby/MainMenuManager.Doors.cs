namespace Lexora.UI;

/// <content>The ways to what can be played or taken beside the levels.</content>
public sealed partial class MainMenuManager
{
    private const float Gap = 24;

    /// <summary>What there is for all of them. Where they need more, they stand smaller.</summary>
    private const float Room = Stage.CanvasWidth - 64;

    /// <summary>
    /// As the player reads; each keeps its place, also where another is missing. A feature's view lies on the object of its
    /// <see cref="Door"/>, looks after it whenever it is enabled, which is each time the lobby is shown, and adds its line here.
    /// </summary>
    private static readonly Func<SceneObject>[] Doors =
    [
        DailyChallengeLobbyView.Build,
        WelcomeBackLobbyView.Build,
        HolidayOfferFloatingButton.Build,
        SeasonEventLobbyView.Build,
    ];

    private readonly List<Door> doors = [];

    /// <summary>The word mark stands where the doors are.</summary>
    private bool IsLogoShown => !doors.Exists(static door => door.Object.Active && door.IsShown);

    private SceneObject BuildDoors()
    {
        var width = Doors.Length * (Door.Width + Gap) - Gap;
        var row = new SceneObject("Doors") { Box.Sized(width, Door.Height, Anchor.Top, 0, -560) };
        row.Box.Scale = new(Math.Min(1, Room / width));
        foreach (var (place, build) in Doors.Index())
        {
            var door = build();
            (door.Box.Anchor, door.Box.Position) = (Anchor.Left, new(place * (Door.Width + Gap), 0));
            doors.Add(door.Get<Door>()!);
            doors[^1].IsShownChanged += RefreshLogo;
            row.Add(ReadingSide.Of(door));
        }

        return row;
    }
}
