/*
 * Shows the lobby button in its variants, for comparing them in one picture. Build lists the
 * variants, and its local function Add turns each into a button with a grid position and a State
 * component. That component sets the button up when it starts, so the states appear only after the
 * sheet has run on a stage.
 */
namespace Lexora.Bench;

/// <summary>A sheet of 2000 x 1920 pixels with the lobby buttons in all their states.</summary>
internal static class LobbyButtonSheet
{
    public static SceneObject Build()
    {
        var sheet = new SceneObject("Sheet") { new Shape(Bodies.Flat(Mode.Normal.Ridges[0], 0)) };
        Add(
            "calendar",
            "Daily",
            tint: 0xFF3B93D0,
            hasBar: true,
            show: static lobbyButton => lobbyButton.Bar!.SetProgress(11, 31),
            parameters: [LobbyButton.CLAIM]
        );
        Add(
            "calendar",
            "Daily",
            tint: 0xFF3B93D0,
            hasBar: true,
            show: static lobbyButton => lobbyButton.Bar!.SetProgress(0, 31),
            parameters: [LobbyButton.FORCE_FTUE]
        );
        // Has no show action, so the button keeps what the lock and the unlock level give it.
        Add("calendar", "Daily", isLocked: true);
        Add(
            "gift",
            "Gifts",
            show: static lobbyButton => lobbyButton.StatusText = "Claim",
            parameters: [LobbyButton.CLAIM]
        );
        // A fixed value instead of a real countdown keeps the picture the same from run to run.
        Add("gift", "Gifts", show: static lobbyButton => lobbyButton.Timer.Initialize(static () => new(14, 22, 8)));
        Add("🍂", "Offer", new() { Auto = true }, show: static lobbyButton =>
            lobbyButton.Timer.Initialize(static () => new(30, 20, 0))
        );
        Add("leaf", "Harvest", tint: 0xFFDF7A4F, timer: new() { Auto = true }, hasBar: true, show: static lobbyButton =>
        {
            lobbyButton.Bar!.SetProgress(4, 25);
            lobbyButton.Timer.Initialize(static () => new(76, 0, 0));
        });
        // A full bar, a status text and the finished parameter together make up the completed
        // event. The variant before it shows the same event in progress.
        Add(
            "leaf",
            "Harvest",
            tint: 0xFFDF7A4F,
            timer: new(),
            hasBar: true,
            show: static lobbyButton =>
            {
                lobbyButton.Bar!.SetProgress(25, 25);
                lobbyButton.StatusText = LexoraKeys.SEASON_EVENT_FINISHED;
            },
            parameters: [LobbyButton.FINISHED]
        );
        return sheet;

        void Add(
            string picture,
            string title,
            VexTimer? timer = null,
            bool hasBar = false,
            Action<LobbyButton>? show = null,
            bool isLocked = false,
            SKColor? tint = null,
            params string[] parameters
        )
        {
            // Taken before the button is added, so that the number grows by one with each button.
            var index = sheet.Children.Count;
            var lobbyButton = LobbyButton.Build(picture, title, static () => { }, timer, hasBar, tint);
            lobbyButton.Box.Anchor = Anchor.TopLeft;
            // Seven buttons fill a row, and y falls because the position counts upwards from the
            // top left. Index 9 gives column 2 in row 1, at x = 590 and y = -370.
            lobbyButton.Box.Position = new(50 + 270 * (index % 7), -50 - 320 * (index / 7));
            lobbyButton.Add(new State(show, isLocked, parameters));
            sheet.Add(lobbyButton);
        }
    }

    /// <summary>Sets the state of the lobby button to which this component is added.</summary>
    private sealed class State(Action<LobbyButton>? show, bool isLocked, string[] parameters) : Component
    {
        protected override void OnStarted()
        {
            // The component was added to the button itself, so Get finds it there.
            var lobbyButton = Get<LobbyButton>()!;
            lobbyButton.SetUnlockLevel(8);
            Array.ForEach(parameters, parameter => lobbyButton.Set(parameter, true));
            lobbyButton.Set(LobbyButton.INSTANT, true);
            lobbyButton.Set(LobbyButton.UNLOCKED, !isLocked);
            // Comes after the parameters and the lock, so that the variant's own texts and
            // progress are applied to a button already in its state.
            show?.Invoke(lobbyButton);
        }
    }
}
