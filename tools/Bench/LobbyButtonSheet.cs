namespace Lexora.Bench;

/// <summary>What stands in the lobby beside the levels, in all its states, on a sheet of 2000 x 1920.</summary>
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
            signs: [LobbyButton.CLAIM]
        );
        Add(
            "calendar",
            "Daily",
            tint: 0xFF3B93D0,
            hasBar: true,
            show: static lobbyButton => lobbyButton.Bar!.SetProgress(0, 31),
            signs: [LobbyButton.FORCE_FTUE]
        );
        Add("calendar", "Daily", isLocked: true);
        Add("gift", "Gifts", show: static lobbyButton => lobbyButton.StatusText = "Claim", signs: [LobbyButton.CLAIM]);
        Add("gift", "Gifts", show: static lobbyButton => lobbyButton.Timer.Initialize(static () => new(14, 22, 8)));
        Add("🍂", "Offer", new() { Auto = true }, show: static lobbyButton =>
            lobbyButton.Timer.Initialize(static () => new(30, 20, 0))
        );
        Add("leaf", "Harvest", tint: 0xFFDF7A4F, timer: new() { Auto = true }, hasBar: true, show: static lobbyButton =>
        {
            lobbyButton.Bar!.SetProgress(4, 25);
            lobbyButton.Timer.Initialize(static () => new(76, 0, 0));
        });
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
            signs: [LobbyButton.FINISHED]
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
            params string[] signs
        )
        {
            var place = sheet.Children.Count;
            var lobbyButton = LobbyButton.Build(picture, title, static () => { }, timer, hasBar, tint);
            lobbyButton.Box.Anchor = Anchor.TopLeft;
            lobbyButton.Box.Position = new(50 + 270 * (place % 7), -50 - 320 * (place / 7));
            lobbyButton.Add(new State(show, isLocked, signs));
            sheet.Add(lobbyButton);
        }
    }

    /// <summary>Brings the door that it lies on into a state.</summary>
    private sealed class State(Action<LobbyButton>? show, bool isLocked, string[] signs) : Component
    {
        protected override void OnStarted()
        {
            var lobbyButton = Get<LobbyButton>()!;
            lobbyButton.SetUnlockLevel(8);
            Array.ForEach(signs, sign => lobbyButton.Set(sign, true));
            lobbyButton.Set(LobbyButton.INSTANT, true);
            lobbyButton.Set(LobbyButton.UNLOCKED, !isLocked);
            show?.Invoke(lobbyButton);
        }
    }
}
