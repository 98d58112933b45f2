/*
 * Builds a tree of scene objects that shows buttons, rows, bars, tooltips, rewards and emblems at
 * fixed positions, for use as a picture. Build creates the tree, and wrappers such as Disabled and
 * With change a finished widget and return it, so that they can be nested inside the list. States
 * that need a running stage, such as a held button, a visible tooltip or a keyboard selection, are
 * set by small components in OnStarted. The sheet therefore shows them only after it has been
 * added to a stage and started.
 */
namespace Lexora.Bench;

/// <summary>A sheet of 2000 x 1920 pixels with the game's widgets in all their states.</summary>
internal static class WidgetSheet
{
    public static SceneObject Build()
    {
        // These three are created before the tree because they are needed in it and again
        // elsewhere: both language rows share the one toggle group, and the timers are initialized
        // after the tree is built.
        var languages = new OrreryToggleGroup();
        var countdown = new VexCountdownTimer();
        var clock = new VexTimer();
        // Coordinates are pixels of the sheet, so a widget that grows or moves can cover its
        // neighbors. Some entries are there for an edge case: the stepper with value 1 is at the
        // lower end of its range of 1 to 2000, the low row is 88 high instead of 116, and the bars
        // include an empty and a full one. The list of days has nine rows of 116, at least 1044 in
        // total, in a box 390 high, so it has to scroll.
        var sheet = new SceneObject("Sheet")
        {
            new Shape(Bodies.Flat(Palette.Cream, 0)),
            new SceneObject("Languages") { languages },
            SelectionRing.Build(),
            new SceneObject("Keyboard") { new ArrowKeyOnStart() },
            // Buttons
            Button.Build(Box.At(60, 60, 360, 150), "Play", Nothing, icon: "play"),
            Pressed(Button.Build(Box.At(450, 60, 360, 150), "Play", Nothing, icon: "play")),
            Disabled(Button.Build(Box.At(840, 60, 360, 150), "Play", Nothing, icon: "play")),
            Button.Build(Box.At(1230, 60, 340, 150), "Watch", Nothing, SurfaceStyle.Leaf, "advert"),
            Button.Build(Box.At(1600, 60, 340, 150), "Home", Nothing, SurfaceStyle.Porcelain, "home"),
            Button.Build(Box.At(60, 250, 136, 136), "", Nothing, SurfaceStyle.Porcelain, "gear"),
            Pressed(Button.Build(Box.At(226, 250, 136, 136), "", Nothing, SurfaceStyle.Porcelain, "gear")),
            Disabled(Button.Build(Box.At(392, 250, 136, 136), "", Nothing, SurfaceStyle.Porcelain, "gear")),
            Button.Build(Box.At(558, 250, 136, 136), "", Nothing, SurfaceStyle.Of(Mode.Hard), "bag"),
            With(Pill.Badge("3"), Button.Build(Box.At(724, 250, 136, 136), "", Nothing, icon: "bulb")),
            With(
                Pill.Badge("2/2", Palette.Ink),
                Button.Build(Box.At(890, 250, 404, 136), "Watch", Nothing, SurfaceStyle.Leaf, "advert", isHalf: true)
            ),
            Highlighted(
                Button.Build(
                    Box.At(1324, 250, 404, 136),
                    "Restart",
                    Nothing,
                    SurfaceStyle.Porcelain,
                    "restart",
                    isHalf: true
                )
            ),
            Button.Build(Box.At(1768, 274, 88, 88), "", Nothing, SurfaceStyle.Linen, "close"),
            // Rows
            ChoiceRow.Build(Box.At(60, 450, 820, 116), "🇬🇧", "English", languages, false),
            ChoiceRow.Build(Box.At(60, 578, 820, 116), "🇪🇸", "Español", languages, true),
            ListRow.Build(Box.At(60, 730, 820, 116), "🇬🇧", "Language", Nothing, ListRow.Value("English")),
            ListRow.Build(Box.At(60, 858, 820, 116), "mail", "Contact support", Nothing),
            Pressed(ListRow.Build(Box.At(60, 986, 820, 116), "shield", "Privacy", Nothing)),
            ListRow.Build(
                Box.At(60, 1114, 820, 116),
                "",
                "Statistics",
                null,
                ToggleButton.Build(Box.Sized(124, 88), isOn: true)
            ),
            ListRow.Build(
                Box.At(60, 1242, 820, 116),
                "",
                "Personalised adverts",
                null,
                ToggleButton.Build(Box.Sized(124, 88)),
                Disabled(ToggleButton.Build(Box.Sized(124, 88), isOn: true))
            ),
            ListRow.Build(
                Box.At(60, 1370, 820, 116),
                "",
                "Level number",
                null,
                Stepper.Build(Box.Sized(320, 72), 1, 2000, 12, null)
            ),
            ListRow.Build(
                Box.At(60, 1498, 820, 116),
                "",
                "First of many",
                null,
                Stepper.Build(Box.Sized(320, 72), 1, 2000, 1, null)
            ),
            ListRow.Build(
                Box.At(60, 1626, 820, 116),
                "",
                "Segment",
                null,
                Stepper.Build(Box.Sized(420, 72), ["default", "hard"], 0, null)
            ),
            ListRow.Build(Box.At(60, 1754, 820, 88), "", "Low row", null, ListRow.Value("always on")),
            // A list that scrolls
            ScrollList.Build(
                Box.At(980, 450, 400, 390),
                12,
                [
                    .. Enumerable
                        .Range(1, 9)
                        .Select(static day => ListRow.Build(Box.Sized(400, 116), "calendar", $"Day {day}")),
                ]
            ),
            // Text buttons, tags and timers
            TextButton.Build(Box.At(1380, 1280, 300, 100), "Keep adverts", Nothing),
            Pressed(TextButton.Build(Box.At(1680, 1280, 300, 100), "Keep adverts", Nothing)),
            Pill.Tag(Box.At(1500, 450, 0, 42), "Hard", Mode.Hard.Tag, Mode.Hard.TagText),
            Pill.Tag(Box.At(1640, 450, 0, 42), "New"),
            Pill.Tag(Box.At(1800, 450, 0, 42), "Popular"),
            TimeLeft.Build(Box.At(1440, 530, 240, 60), countdown, 46, Palette.Ink),
            new SceneObject("Waiting")
            {
                Box.At(1700, 520, 260, 80),
                new Shape(Bodies.Flat(Palette.Mint, 36)),
                TimeLeft.Build(Box.Stretch(), clock, 42, Palette.InkSoft),
            },
            // Bars
            Bar(640, 0, 10, Palette.Moves),
            Bar(700, 3, 10, Palette.Moves),
            Bar(760, 1, 10, Palette.FewMoves),
            Bar(820, 10, 10, Palette.Reached),
            // Tooltips
            Tooltip(210, 300, "Pick a colour.", Palette.Paper, Palette.Ink),
            Tooltip(640, 480, "Press again to start this level over", Palette.Ink, Palette.Paper),
            // Rewards
            Gift(980, new(RewardType.Hints, 5)),
            Gift(1286, new(RewardType.Coins, 500)),
            Gift(1592, new(RewardType.NoAds, 1800)),
            new SceneObject("Prize")
            {
                Box.At(980, 1260, 340, 160),
                new Shape(Bodies.Flat(Palette.Butter, 40)),
                GiftRewardView.Build(Box.Stretch(), 100, new(RewardType.Hints, 3), isHorizontal: true, sign: "+"),
            },
            // Emblems
            Message(980, 1640, Emblem.Build("gift", ShadePalette.Honey.Light, hasRays: true)),
            Message(1480, 1640, Emblem.Build("shield", Palette.Ice, 0xFF28648E)),
        };
        // The countdown runs to a moment 30 hours from now, so it covers a time of more than a
        // day. The clock's function returns the same value at each call, so its text doesn't
        // depend on when the picture is taken.
        countdown.Initialize(VexDateTime.Now.AddHours(30));
        clock.Initialize(static () => new(14, 22, 8));
        return sheet;
    }

    /// <summary>
    /// Shows current of total as a bar with the numbers beside it. The bar takes 380 on the left
    /// and the numbers 130 on the right, which leaves 10 of the 520 between them.
    /// </summary>
    private static SceneObject Bar(float y, int current, int total, Fill fill)
    {
        // The same label is passed to the progress bar as its text and placed in its own object,
        // so the bar can fill in a text that lies outside of it.
        var numbers = new Label { Style = TextStyles.Small with { Fill = Palette.Ink } };
        return new("Progress")
        {
            Box.At(1440, y, 520, 40),
            VexSliderProgressBar.Build(Box.Sized(380, 28, Anchor.Left), current, total, fill, text: numbers),
            new SceneObject("Numbers") { Box.Sized(130, 40, Anchor.Right), numbers },
        };
    }

    /// <summary>
    /// The x is the center of the target, not the left edge of the bubble: for 210, the target
    /// spans 190 to 230. The target starts at y 1896 and is 40 high, so its lower 16 pixels lie
    /// outside the sheet's height of 1920.
    /// </summary>
    private static SceneObject Tooltip(float x, float width, string words, SKColor color, SKColor text)
    {
        var target = new SceneObject("Target") { Box.At(x - 20, 1896, 40, 40), new Shape(Bodies.Flat(Palette.Sun)) };
        // The target has to exist first, because the tooltip is given its box to point at. Both
        // are then returned in one parent without a box of its own.
        var tooltip = TooltipController.Build(
            Bubble.Build(
                Box.Sized(width, 108),
                color,
                Caption.Build(Box.Stretch(24, 4, 24, 4), words, TextStyles.Paragraph with { Size = 40, Fill = text })
            ),
            new() { Target = target.Box }
        );
        // The tooltip is shown by a component because SetVisible should run when the sheet starts,
        // not while it is being built.
        tooltip.Add(new ShowOnStart());
        return new("Tooltip") { target, tooltip };
    }

    /// <summary>
    /// Cards are 276 wide and are placed 306 apart by Build, which leaves gaps of 30. The reward
    /// stays clear of the lowest 12 pixels of the card.
    /// </summary>
    private static SceneObject Gift(float x, Reward reward) =>
        new("Gift")
        {
            Box.At(x, 890, 276, 330),
            new Shape(Bodies.Slab(SurfaceStyle.Porcelain, 44, 12)),
            GiftRewardView.Build(Box.Stretch(bottom: 12), 148, reward),
        };

    private static SceneObject Message(float x, float y, SceneObject emblem) =>
        new("Message") { Box.At(x, y, 440, 200), new Shape(Bodies.Popup), emblem };

    /// <summary>
    /// Gives buttons and rows an action without any effect, so that pressing them for the picture
    /// changes nothing else. Rows that hold a toggle or a stepper get null instead, because the row
    /// itself has no action.
    /// </summary>
    private static void Nothing() { }

    /// <summary>
    /// Adds the badge as a child, so it is placed relative to the button. Both parameters have the
    /// same type, so swapped arguments would compile but put the button inside the badge.
    /// </summary>
    private static SceneObject With(SceneObject badge, SceneObject button)
    {
        button.Add(badge);
        return button;
    }

    /// <summary>
    /// The press happens only when the sheet starts. The object itself must have an OrreryButton,
    /// which is looked up at that time, so a wrong object fails there and not in this method.
    /// </summary>
    private static SceneObject Pressed(SceneObject button)
    {
        button.Add(new PressOnStart());
        return button;
    }

    /// <summary>
    /// Works for buttons and toggles alike, because both are found by their OrreryButton. An object
    /// without one throws here, while the sheet is being built.
    /// </summary>
    private static SceneObject Disabled(SceneObject button)
    {
        button.Get<OrreryButton>()!.Interactable = false;
        return button;
    }

    /// <summary>
    /// Unlike Pressed and Disabled, this looks for a Button, so it can't be assumed to work for
    /// each widget that has an OrreryButton.
    /// </summary>
    private static SceneObject Highlighted(SceneObject button)
    {
        button.Get<Button>()!.IsHighlighted = true;
        return button;
    }

    /// <summary>Shows the tooltip to which this component is added.</summary>
    private sealed class ShowOnStart : Component
    {
        protected override void OnStarted() => Get<TooltipController>()!.SetVisible(true, instant: true);
    }

    /// <summary>Presses an arrow key at the start, which selects a widget.</summary>
    private sealed class ArrowKeyOnStart : Component
    {
        /// <summary>
        /// Object.Stage is needed here, and the sheet has no stage yet while Build runs. The step
        /// is (0, 1), a move along the y axis only.
        /// </summary>
        protected override void OnStarted() => Object.Stage!.Pointer.StepSelection(Vector2.UnitY);
    }

    /// <summary>Presses the button to which this component is added, and holds it.</summary>
    private sealed class PressOnStart : Component
    {
        /// <summary>
        /// No matching release follows, so the button remains in its pressed state for the picture.
        /// </summary>
        protected override void OnStarted() => Get<OrreryButton>()!.OnPointerDown(default);
    }
}
