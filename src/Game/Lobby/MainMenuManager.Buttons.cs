namespace Lexora.UI;

/// <content>Lobby buttons for everything besides the main levels.</content>
public sealed partial class MainMenuManager
{
    private const float Gap = 24;

    /// <summary>
    /// Width of the row. In wide windows, the two halves of the row are on both sides of the landscape's arch.
    /// </summary>
    private const float RowWidth = Stage.CanvasWidth - 64;
    private const float WideRowWidth = 1600;

    /// <summary>Distance of the row from the top of the canvas.</summary>
    private const float RowTop = 480;
    private const float WideRowTop = 560;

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
    private readonly SceneObject lobbyButtonRow = new("Buttons")
    {
        Box.Sized(RowWidth, LobbyButton.Height, Anchor.Top),
    };

    /// <summary>
    /// Whether the logo is shown. It takes the place of the lobby buttons while all of them are hidden.
    /// </summary>
    private bool IsLogoShown =>
        !lobbyButtons.Exists(static lobbyButton => lobbyButton.Object.Active && lobbyButton.IsShown);

    private SceneObject BuildLobbyButtons()
    {
        foreach (var (index, build) in LobbyButtonBuilders.Index())
        {
            var lobbyButton = build();
            var isInFirstHalf = index < LobbyButtonBuilders.Length / 2;
            var place = isInFirstHalf ? index : index + 1 - LobbyButtonBuilders.Length;
            lobbyButton.Box.Anchor = isInFirstHalf ? Anchor.Left : Anchor.Right;
            lobbyButton.Box.Position = new(place * (LobbyButton.Width + Gap), 0);
            lobbyButtons.Add(lobbyButton.Get<LobbyButton>()!);
            lobbyButtons[^1].IsShownChanged += RefreshLogo;
            lobbyButtonRow.Add(RightToLeftMirror.AddTo(lobbyButton));
        }

        return lobbyButtonRow;
    }

    private void PlaceLobbyButtons()
    {
        var isWide = Object.Stage!.VisibleRect.Width >= Horizon.MinWideWidth;
        lobbyButtonRow.Box.Size = new(isWide ? WideRowWidth : RowWidth, LobbyButton.Height);
        lobbyButtonRow.Box.Position = new(0, isWide ? -WideRowTop : -RowTop);
    }
}
