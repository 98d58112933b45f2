/*
 * Builds a sheet of lobby doors for a single picture. Build calls its local function Add once per
 * variant, and Add creates the door, places it in a grid seven wide and attaches a State
 * component. The variant's state isn't applied during Build but when that component starts, so a
 * sheet that is never run on a stage shows no states.
 */
namespace Lexora.Bench;

/// <summary>What stands in the lobby beside the levels, in all its states, on a sheet of 2000 x 1920.</summary>
internal static class DoorSheet
{
    public static SceneObject Build()
    {
        var sheet = new SceneObject("Sheet") { new Shape(Bodies.Flat(Mode.Normal.Ridges[0], 0)) };
        Add(
            "calendar",
            "Daily",
            tint: 0xFF3B93D0,
            hasBar: true,
            show: static door => door.Bar!.SetProgress(11, 31),
            signs: [Door.CLAIM]
        );
        // Zero of 31 covers the empty bar, as the counterpart to the partly filled one above.
        Add(
            "calendar",
            "Daily",
            tint: 0xFF3B93D0,
            hasBar: true,
            show: static door => door.Bar!.SetProgress(0, 31),
            signs: [Door.FORCE_FTUE]
        );
        Add("calendar", "Daily", isLocked: true);
        Add("gift", "Gifts", show: static door => door.Note = "Claim", signs: [Door.CLAIM]);
        // The function returns the same value at each call, so the countdown doesn't depend on
        // when the picture is taken.
        Add("gift", "Gifts", show: static door => door.Timer.Initialize(static () => new(14, 22, 8)));
        Add("🍂", "Offer", new() { Auto = true }, show: static door =>
            door.Timer.Initialize(static () => new(30, 20, 0))
        );
        Add("leaf", "Harvest", tint: 0xFFDF7A4F, timer: new() { Auto = true }, hasBar: true, show: static door =>
        {
            door.Bar!.SetProgress(4, 25);
            door.Timer.Initialize(static () => new(76, 0, 0));
        });
        Add(
            "leaf",
            "Harvest",
            tint: 0xFFDF7A4F,
            timer: new(),
            hasBar: true,
            show: static door =>
            {
                door.Bar!.SetProgress(25, 25);
                door.Note = LexoraKeys.SEASON_EVENT_FINISHED;
            },
            signs: [Door.FINISHED]
        );
        return sheet;

        void Add(
            string picture,
            string title,
            VexTimer? timer = null,
            bool hasBar = false,
            Action<Door>? show = null,
            bool isLocked = false,
            SKColor? tint = null,
            params string[] signs
        )
        {
            // The count is read before the new door joins the sheet, so each door gets a place of
            // its own. Place 8, for example, is column 1 in row 1, at x = 50 + 270 = 320 and y =
            // -50 - 320 = -370.
            var (place, door) = (
                sheet.Children.Count,
                Door.Build(picture, title, static () => { }, timer, hasBar, tint)
            );
            (door.Box.Anchor, door.Box.Position) = (
                Anchor.TopLeft,
                new(50 + 270 * (place % 7), -50 - 320 * (place / 7))
            );
            door.Add(new State(show, isLocked, signs));
            sheet.Add(door);
        }
    }

    /// <summary>Brings the door that it lies on into a state.</summary>
    private sealed class State(Action<Door>? show, bool isLocked, string[] signs) : Component
    {
        protected override void OnStarted()
        {
            var door = Get<Door>()!;
            door.SetUnlockLevel(8);
            Array.ForEach(signs, sign => door.Set(sign, true));
            door.Set(Door.INSTANT, true);
            door.Set(Door.UNLOCKED, !isLocked);
            // Runs last, so that what a variant shows is set on a door whose signs and lock are
            // already in place.
            show?.Invoke(door);
        }
    }
}
