using static Lexora.Engine.Condition;

namespace Lexora.Popups;

/// <summary>
/// Teaches painting on the first colour level: first to pick a colour, then to paint a category. Moves cost nothing while it
/// is open, and of the board only what it points out can be pressed. Pause and hints stay for whoever is at a loss.
/// </summary>
public sealed class FTUEColorLevelPopup
    : BoardTutorial,
        IEventObserver<CategoryFoundEvent>,
        IEventObserver<LevelLoadedEvent>
{
    private const string Picking = "Picking";
    private const string Hand = "Hand";
    private const float Gap = 11;
    private const float GrowTime = 0.35f;

    /// <summary>Larger than any window.</summary>
    private const float DimmerSize = 8000;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = [SHOW],
        Triggers = [APPEAR, HIDE, PART1, PART2, DISAPPEAR],
        States =
        [
            new("Hidden")
            {
                When = { On(APPEAR) },
                Clip = new(0) { Track.Fade(0, 0).On(CONTENT), Track.Fade(0, 0).On($"{CONTENT}/{PART2}") },
            },
            new(PART1)
            {
                When = { On(PART1) },
                Clip = new(0.3f)
                {
                    Track.Fade(0, 1).On(CONTENT),
                    Track.Fade(0, 0).On($"{CONTENT}/{PART2}"),
                    { 0, nameof(SoundHelper.PlayTooltipAppearSound) },
                    { 0.3f, nameof(Opened) },
                },
            },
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
            new("Painted")
            {
                When = { On(DISAPPEAR) },
                From = [PART2],
                Clip = new(0.3f)
                {
                    Track.Fade(1, 0).On(CONTENT),
                    Track.Fade(0, 0).On($"{CONTENT}/{Picking}"),
                    Track.Fade(0, 0).On($"{CONTENT}/{Hand}"),
                    { 0.1f, nameof(VirtualClosed) },
                    { 0.3f, nameof(Closed) },
                },
            },
            new(DISAPPEAR)
            {
                When = { On(DISAPPEAR) },
                Clip = new(0.3f)
                {
                    Track.Fade(1, 0).On(CONTENT),
                    Track.Fade(0, 0).On($"{CONTENT}/{PART2}"),
                    { 0.1f, nameof(VirtualClosed) },
                    { 0.3f, nameof(Closed) },
                },
            },
        ],
    };

    /// <summary>Holes in the dark, each in the one before: around the markers, around the board, and for the buttons that always work.</summary>
    private readonly SceneObject[] holes = [Hole(48), Hole(48), Hole(40), Hole(40)];

    /// <summary>What the hint button tells reaches over the rim of the markers, and stays whole.</summary>
    private readonly SceneObject badge = Hole(40);

    /// <summary>The first two holes are what the lesson is about.</summary>
    private readonly SceneObject[] rings = [Ring(), Ring()];
    private readonly SceneObject picking = BuildSpeechBubble(600, 170, LocallyKeys.COLOR_LEVELS_FTUE_1);
    private readonly SceneObject painting = BuildSpeechBubble(800, 170, LocallyKeys.COLOR_LEVELS_FTUE_2);
    private readonly SceneObject hand = new(Hand) { Box.Square(0), new Hand() };
    private bool isMarkerSelected;

    /// <summary>How far the hole has grown from the markers over the board.</summary>
    private float growth;

    private FTUEColorLevelPopup()
    {
        foreach (
            var (hole, inner) in holes.Zip(
                holes.Skip(1).Append(new("Dim") { Box.Square(DimmerSize), new Shape(Bodies.Flat(Palette.Dim, 0)) })
            )
        )
        {
            hole.Add(inner);
        }

        badge.Add(holes[0]);
        Array.ForEach(rings, badge.Add);
        (picking.Name, painting.Name) = (Picking, PART2);
    }

    protected override AnimationStateMachine Clips => StateMachine;

    private static MarkersManager Markers => MarkersManager.Instance;

    private static IEnumerable<SceneObject> Pots => Markers.markers.Select(static marker => marker.Object);

    protected override IEnumerable<SceneObject> AllowedTargets =>
        [.. Pots, .. isMarkerSelected ? WordManager.Instance.visibleWords.Select(static word => word.Object) : []];

    public static SceneObject Build()
    {
        var popUp = new FTUEColorLevelPopup();
        var tree = popUp.BuildTree(popUp.badge, popUp.picking, popUp.painting, popUp.hand);
        tree.Add(new SoundHelper());
        return tree;
    }

    public void OnNotify(CategoryFoundEvent found)
    {
        IsCompleted = true;
        Disappear();
    }

    public void OnNotify(LevelLoadedEvent loaded)
    {
        if (LevelManager.IsCurrentColorLevel())
        {
            Restart();
        }
        else
        {
            Closed();
        }
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        MarkersManager.OnMarkerSelected += Paint;
        Restart();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        MarkersManager.OnMarkerSelected -= Paint;
    }

    private void Restart()
    {
        isMarkerSelected = IsCompleted = false;
        Tween.Kill(this);
        LayoutUpdater.UpdateUntilSettled();
        Restrict();
        Grow(0);
        var delay = ConfigController
            .Instance.GetConfig<AnimationConfig>()
            .colorLevelsAnimationData.colorLevelPopupPart1AnimationDelay;
        Tween.Delay(delay, () => PopUpAnimator!.Trigger(PART1), this);
    }

    private static SceneObject Hole(float corner) =>
        new("Hole")
        {
            Box.Square(0),
            new Mask { CornerRadius = corner, CutsOut = true },
        };

    private static SceneObject Ring() =>
        new("Ring")
        {
            Box.Square(0),
            new TargetGlow { CornerRadius = 58 },
        };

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
        Restrict();
        PopUpAnimator!.Trigger(PART2);
        Tween.Run(this, GrowTime, Grow, clock: Time.Unscaled);
    }

    private void Grow(float growth)
    {
        this.growth = growth;
        UpdateLayout();
    }

    /// <summary>Leaves holes in the dark around what can be pressed, and puts the rest beside them. All of it moves with the window.</summary>
    protected override void UpdateLayout()
    {
        var (bar, board) = (Bar(), WordManager.Instance.Grid.Box.CanvasRect);

        // The tag stays whole, and nothing of the top bar can be seen.
        board.Top -= (ModeTag.Overhang - 8) * board.Width / WordManager.Instance.Grid.Box.Width;

        // In wide windows the markers lie beside the board, and the hand has no room below them.
        var isBeside = bar.Top < board.Bottom;
        var middle = SKRect.Create(board.MidX, board.MidY, 0, 0);

        // From the outside in: each hole moves with the one around it.
        Fit(badge, AlwaysAllowedButtons[1].Get<HintButton>()!.Badge?.Box.CanvasRect ?? SKRect.Empty, 0);
        CutHole(0, isBeside ? bar : Between(bar, SKRect.Union(bar, board)), Gap);
        CutHole(1, isBeside ? Between(middle, board) : middle, growth > 0 ? Gap : 0);
        CutHole(2, AlwaysAllowedButtons[0].Box.CanvasRect, 0);
        CutHole(3, AlwaysAllowedButtons[1].Box.CanvasRect, 0);
        rings[1].Active = isBeside && growth > 0;

        // Where the markers lie at the foot of the window, the hand would be cut.
        var isFromAbove = isBeside || Object.Stage!.VisibleRect.Bottom - bar.Bottom < 0.6f * Kit.Hand.Length;
        hand.Get<Hand>()!.From = isFromAbove ? HandSide.Above : HandSide.Below;
        picking
            .Get<Bubble>()!
            .PointAt(isFromAbove ? new(bar.Left, bar.Top - Kit.Hand.Length, bar.Right, bar.Bottom) : bar);
        painting.Find("Pointer")!.Active = isBeside;
        if (isBeside)
        {
            painting.Box.Size = new(800, 170);
            painting.Get<Bubble>()!.PointAt(bar);
        }
        else
        {
            // Below the markers; above the board only where there is no room, and then beside the number of the moves.
            var ceiling = bar.Bottom + (2 * Gap);
            var room = Math.Min(TapToContinueLabel.GetLowestPosition(Object.Stage!) - ceiling, 150);
            (painting.Box.Size, var place) =
                room < 90
                    ? (
                        new(700, 136),
                        new(AlwaysAllowedButtons[0].Box.CanvasCenter.X < board.MidX ? 698 : Stage.CanvasWidth - 698, 84)
                    )
                    : (new Vector2(940, room), new Vector2(board.MidX, ceiling + (room / 2)));
            painting.Box.Position = painting.Box.PositionAt(place);
        }

        if (Markers.markers.ElementAtOrDefault(1) is { } second)
        {
            hand.Box.Position = hand.Box.PositionAt(
                second.Box.CanvasPosition + (isFromAbove ? new Vector2(-24) : new(24))
            );
        }
    }

    private void CutHole(int place, SKRect hole, float gap)
    {
        foreach (var frame in place < rings.Length ? [holes[place], rings[place]] : (SceneObject[])[holes[place]])
        {
            Fit(frame, hole, gap);
        }
    }

    private static void Fit(SceneObject frame, SKRect hole, float gap)
    {
        frame.Box.Size = new Vector2(hole.Width, hole.Height) + new Vector2(2 * gap);
        frame.Box.Position = frame.Box.PositionAt(new(hole.MidX, hole.MidY));
    }

    private SKRect Between(SKRect from, SKRect to) =>
        new(
            from.Left + ((to.Left - from.Left) * growth),
            from.Top + ((to.Top - from.Top) * growth),
            from.Right + ((to.Right - from.Right) * growth),
            from.Bottom + ((to.Bottom - from.Bottom) * growth)
        );
}
