using static Lexora.Engine.Condition;

namespace Lexora.Popups;

/// <summary>
/// Teaches painting on the first colour level: first to pick a colour, then to paint a category. Moves cost nothing while it
/// is open, and only what it points out can be pressed.
/// </summary>
public sealed class FTUEColorLevelPopup : PopUp, IEventObserver<CategoryFoundEvent>, IEventObserver<LevelLoadedEvent>, IEventObserver<ScreenTransitionEvent>
{
    private const string PART1 = "Part1";
    private const string PART2 = "Part2";
    private const string Picking = "Picking";
    private const string Hand = "Hand";
    private const float Rim = 7;
    private const float Gap = 11;
    private const float GrowTime = 0.35f;

    /// <summary>Larger than any window.</summary>
    private const float Everywhere = 8000;

    private static readonly TextStyle Text = TextStyles.Word with { Fill = Palette.Ink, IsEven = true };

    private static readonly AnimationPlan Plan = new()
    {
        Bools = [SHOW],
        Triggers = [APPEAR, HIDE, PART1, PART2, DISAPPEAR],
        States =
        [
            new("Hidden") { When = { On(APPEAR) }, Clip = new(0) { Track.Fade(0, 0).On(CONTENT), Track.Fade(0, 0).On($"{CONTENT}/{PART2}") } },
            new(PART1) { When = { On(PART1) }, Clip = new(0.3f) { Track.Fade(0, 1).On(CONTENT), Track.Fade(0, 0).On($"{CONTENT}/{PART2}"), { 0, nameof(SoundHelper.PlayTooltipAppearSound) }, { 0.3f, nameof(Opened) } } },
            new(PART2)
            {
                When = { On(PART2) },
                Clip = new(GrowTime)
                {
                    Track.Fade(1, 1).On(CONTENT),
                    Track.Fade(1, 0, end: 0.4f).On($"{CONTENT}/{Picking}"),
                    Track.Fade(1, 0, end: 0.4f).On($"{CONTENT}/{Hand}"),
                    Track.Fade(0, 1, start: 0.4f).On($"{CONTENT}/{PART2}"),
                    { 0.4f * GrowTime, nameof(SoundHelper.PlayTooltipAppearSound) },
                },
            },
            new(DISAPPEAR)
            {
                When = { On(DISAPPEAR) },
                Clip = new(0.3f) { Track.Fade(1, 0).On(CONTENT), { 0.1f, nameof(VirtualClosed) }, { 0.3f, nameof(Closed) } },
            },
        ],
    };

    private readonly SceneObject cutoutMask = new("Hole") { Box.Square(0) };
    private readonly SceneObject ring = new("Ring") { Box.Square(0), new Shape(Bodies.Flat(SKColors.Transparent, 58) with { Ring = new(Rim, Palette.Sun, -Rim) }) };
    private readonly SceneObject picking = Lesson(600, 170, LocallyKeys.COLOR_LEVELS_FTUE_1);
    private readonly SceneObject painting = Lesson(800, 170, LocallyKeys.COLOR_LEVELS_FTUE_2);
    private readonly SceneObject hand = new(Hand) { Box.Square(0), new Hand() };
    private bool isMarkerSelected;

    /// <summary>How far the hole has grown from the markers over the board.</summary>
    private float growth;

    private FTUEColorLevelPopup()
    {
        cutoutMask.Add(new Mask { Corner = 48, CutsOut = true });
        cutoutMask.Add(new SceneObject("Dim") { Box.Square(Everywhere), new Shape(Bodies.Flat(Palette.Dim, 0)) });
        (picking.Name, painting.Name) = (Picking, PART2);
    }

    public override bool UseSystemBackButton => false;

    protected override SKColor Dimmer => SKColors.Transparent;

    protected override AnimationPlan Clips => Plan;

    private static MarkersManager Markers => MarkersManager.Instance;

    private static IEnumerable<SceneObject> Pots => Markers.markers.Select(static marker => marker.Object);

    public static SceneObject Build()
    {
        var popUp = new FTUEColorLevelPopup();
        var tree = popUp.With(popUp.cutoutMask, popUp.ring, popUp.picking, popUp.painting, popUp.hand);
        tree.Add(new SoundHelper());
        return tree;
    }

    /// <summary>Whether the player has painted a category, and need not be taught again.</summary>
    public bool IsLearnt { get; private set; }

    public void OnNotify(CategoryFoundEvent found)
    {
        IsLearnt = true;
        Disappear();
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        if (LevelManager.IsCurrentColorLevel())
        {
            Begin();
        }
        else
        {
            Closed();
        }
    }

    /// <summary>Whoever leaves the level begins the lesson anew another time.</summary>
    public void OnNotify(ScreenTransitionEvent transition) => Closed();

    protected override void OnEnabled()
    {
        base.OnEnabled();

        // The board below is what the player uses.
        Get<Group>()!.BlocksPointer = false;
        EventManager.Instance.SubscribeAll(this);
        MarkersManager.OnMarkerSelected += Paint;
        Object.Stage!.Resized += Aim;
        Begin();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        EventManager.Instance.UnsubscribeAll(this);
        MarkersManager.OnMarkerSelected -= Paint;
        Object.Stage!.Resized -= Aim;
        VexInputModule.Instance.ResetRestriction();
    }

    private void Begin()
    {
        isMarkerSelected = IsLearnt = false;
        Tween.Kill(this);
        VexInputModule.Instance.ResetRestriction();
        VexInputModule.Instance.RestrictInput([.. Pots]);
        Grow(0);
        var delay = ConfigController.Instance.GetConfig<AnimationConfig>().colorLevelsAnimationData.colorLevelPopupPart1AnimationDelay;
        Tween.Delay(delay, () => PopUpAnimator!.Trigger(PART1), this);
    }

    private static SceneObject Lesson(float width, float height, string text) =>
        Bubble.Build(Box.Sized(width, height), Palette.Paper, Caption.Build(Box.Stretch(40, 8, 40, 8), text, Text));

    /// <summary>The place of the markers on the canvas.</summary>
    private static SKRect Bar() => Markers.markers.FirstOrDefault()?.Object.Parent!.Box.CanvasRect ?? SKRect.Empty;

    /// <summary>The player has picked a colour, and can paint now.</summary>
    private void Paint(Marker marker)
    {
        if (isMarkerSelected)
        {
            return;
        }

        isMarkerSelected = true;
        VexInputModule.Instance.ResetRestriction();
        VexInputModule.Instance.RestrictInput([.. WordManager.Instance.visibleWords.Select(static word => word.Object), .. Pots]);
        PopUpAnimator!.Trigger(PART2);
        Tween.Run(this, GrowTime, Grow, clock: Time.Unscaled);
    }

    private void Grow(float growth)
    {
        this.growth = growth;
        Aim();
    }

    /// <summary>Leaves a hole in the dark around what can be pressed, and puts the rest beside it. All of it moves with the window.</summary>
    private void Aim()
    {
        var (bar, board) = (Bar(), WordManager.Instance.Grid.Box.CanvasRect);

        // The tag stays whole, and nothing of the top bar can be seen.
        board.Top -= (ModeTag.Overhang - 8) * board.Width / WordManager.Instance.Grid.Box.Width;
        var all = SKRect.Union(bar, board);
        var hole = new SKRect(
            bar.Left + (all.Left - bar.Left) * growth, bar.Top + (all.Top - bar.Top) * growth,
            bar.Right + (all.Right - bar.Right) * growth, bar.Bottom + (all.Bottom - bar.Bottom) * growth);
        foreach (var frame in (SceneObject[])[cutoutMask, ring])
        {
            frame.Box.Size = new Vector2(hole.Width, hole.Height) + new Vector2(2 * Gap);
            frame.Box.Position = frame.Box.PositionAt(new(hole.MidX, hole.MidY));
        }

        picking.Get<Bubble>()!.AimAbove(bar);
        if (bar.Top < board.Bottom)
        {
            painting.Box.Size = new(800, 170);
            painting.Get<Bubble>()!.AimAbove(bar);
        }
        else
        {
            // In the place of the top bar.
            painting.Box.Size = new(1016, 112);
            painting.Box.Position = painting.Box.PositionAt(new(Stage.CanvasWidth / 2, 84));
        }

        if (Markers.markers.ElementAtOrDefault(1) is { } second)
        {
            hand.Box.Position = hand.Box.PositionAt(second.Box.CanvasPosition + new Vector2(24, 24));
        }
    }
}
