namespace Lexora.UI;

/// <content>The ways to what can be played or taken beside the levels.</content>
public sealed partial class MainMenuManager
{
    private const float Gap = 24;

    /// <summary>What there is for all of them. Where they need more, they stand smaller.</summary>
    private const float AvailableWidth = Stage.CanvasWidth - 64;

    /// <summary>
    /// As the player reads; each keeps its place, also where another is missing. A feature's view lies on the object of its
    /// <see cref="LobbyButton"/>, looks after it whenever it is enabled, which is each time the lobby is shown, and adds its line here.
    /// </summary>
    private static readonly Func<SceneObject>[] LobbyButtonBuilders =
    [
        DailyChallengeLobbyView.Build,
        WelcomeBackLobbyView.Build,
        HolidayOfferFloatingButton.Build,
        SeasonEventLobbyView.Build,
    ];

    private readonly List<LobbyButton> lobbyButtons = [];

    /// <summary>The word mark stands where the doors are.</summary>
    private bool IsLogoShown =>
        !lobbyButtons.Exists(static lobbyButton => lobbyButton.Object.Active && lobbyButton.IsShown);

    private SceneObject BuildLobbyButtons()
    {
        var width = LobbyButtonBuilders.Length * (LobbyButton.Width + Gap) - Gap;
        var row = new SceneObject("Doors") { Box.Sized(width, LobbyButton.Height, Anchor.Top, 0, -560) };
        row.Box.Scale = new(Math.Min(1, AvailableWidth / width));
        foreach (var (place, build) in LobbyButtonBuilders.Index())
        {
            var lobbyButton = build();
            (lobbyButton.Box.Anchor, lobbyButton.Box.Position) = (
                Anchor.Left,
                new(place * (LobbyButton.Width + Gap), 0)
            );
            lobbyButtons.Add(lobbyButton.Get<LobbyButton>()!);
            lobbyButtons[^1].IsShownChanged += RefreshLogo;
            row.Add(RightToLeftMirror.AddTo(lobbyButton));
        }

        return row;
    }
}
