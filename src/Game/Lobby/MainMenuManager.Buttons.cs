namespace Lexora.UI;

/// <content>Lobby buttons for everything besides the main levels.</content>
public sealed partial class MainMenuManager
{
    private const float Gap = 24;

    /// <summary>Width available for the lobby buttons. They are scaled down if they need more.</summary>
    private const float AvailableWidth = Stage.CanvasWidth - 64;

    /// <summary>
    /// The buttons in reading order. Each button keeps its position when others are hidden. To add a button, put the
    /// feature's view on the object of its <see cref="LobbyButton"/>. Update the button when the view is enabled,
    /// because the lobby enables the view each time it is shown.
    /// </summary>
    private static readonly Func<SceneObject>[] LobbyButtonBuilders =
    [
        DailyChallengeLobbyView.Build,
        WelcomeBackLobbyView.Build,
        HolidayOfferFloatingButton.Build,
        SeasonEventLobbyView.Build,
    ];

    private readonly List<LobbyButton> lobbyButtons = [];

    /// <summary>
    /// Whether the logo is shown. It takes the place of the lobby buttons while all of them are hidden.
    /// </summary>
    private bool IsLogoShown =>
        !lobbyButtons.Exists(static lobbyButton => lobbyButton.Object.Active && lobbyButton.IsShown);

    private SceneObject BuildLobbyButtons()
    {
        var width = LobbyButtonBuilders.Length * (LobbyButton.Width + Gap) - Gap;
        var row = new SceneObject("Buttons") { Box.Sized(width, LobbyButton.Height, Anchor.Top, 0, -560) };
        row.Box.Scale = new(Math.Min(1, AvailableWidth / width));
        foreach (var (index, build) in LobbyButtonBuilders.Index())
        {
            var lobbyButton = build();
            lobbyButton.Box.Anchor = Anchor.Left;
            lobbyButton.Box.Position = new(index * (LobbyButton.Width + Gap), 0);
            lobbyButtons.Add(lobbyButton.Get<LobbyButton>()!);
            lobbyButtons[^1].IsShownChanged += RefreshLogo;
            row.Add(RightToLeftMirror.AddTo(lobbyButton));
        }

        return row;
    }
}
