using static Lexora.Engine.Condition;

namespace Lexora.Popups;

/// <summary>
/// Tutorial for the first color level: the player picks a color, then paints a category. Painting uses no moves during
/// the tutorial. Input is restricted to the highlighted parts and to the pause and hint buttons.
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

    /// <summary>Width and height of the dimmer. They are larger than any window.</summary>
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

    /// <summary>
    /// Nested cutouts in the dimmer for the markers, the board, the pause button and the hint button. Each one is the
    /// parent of the next.
    /// </summary>
    private readonly SceneObject[] holes = [Hole(48), Hole(48), Hole(40), Hole(40)];

    /// <summary>Cutout for the badge of the hint button, which overlaps the ring around the markers.</summary>
    private readonly SceneObject badge = Hole(40);

    /// <summary>Rings around the cutouts for the markers and the board.</summary>
    private readonly SceneObject[] rings = [Ring(), Ring()];
    private readonly SceneObject picking = BuildSpeechBubble(600, 170, LocallyKeys.COLOR_LEVELS_FTUE_1);
    private readonly SceneObject painting = BuildSpeechBubble(800, 170, LocallyKeys.COLOR_LEVELS_FTUE_2);
    private readonly SceneObject hand = new(Hand) { Box.Square(0), new Hand() };
    private bool isMarkerSelected;

    /// <summary>Progress of the cutout's animation, from 0 (around the markers) to 1 (around the board).</summary>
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
        picking.Name = Picking;
        painting.Name = PART2;
    }

    protected override AnimationStateMachine Clips => StateMachine;

    private static MarkersManager Markers => MarkersManager.Instance;

    protected override IEnumerable<SceneObject> AllowedTargets =>
        [
            .. Markers.markers.Select(static marker => marker.Object),
            .. isMarkerSelected ? WordManager.Instance.visibleWords.Select(static word => word.Object) : [],
        ];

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
        MarkersManager.OnMarkerSelected += OnMarkerSelected;
        Restart();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        MarkersManager.OnMarkerSelected -= OnMarkerSelected;
    }

    private void Restart()
    {
        isMarkerSelected = false;
        IsCompleted = false;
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

    private static SKRect GetMarkerBarRect() =>
        Markers.markers.FirstOrDefault()?.Object.Parent!.Box.CanvasRect ?? SKRect.Empty;

    /// <summary>Continues with the second part: the player can now paint words.</summary>
    private void OnMarkerSelected(Marker marker)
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

    /// <summary>
    /// Moves the cutouts of the dimmer to the targets, and the speech bubbles and the hand next to them.
    /// </summary>
    protected override void UpdateLayout()
    {
        var bar = GetMarkerBarRect();
        var board = WordManager.Instance.Grid.Box.CanvasRect;

        // Include the tag with the level type on the board's upper edge, but not the top bar above it.
        board.Top -= (ModeTag.Overhang - 8) * board.Width / WordManager.Instance.Grid.Box.Width;

        // In wide windows the markers are next to the board instead of below it.
        var isNextToBoard = bar.Top < board.Bottom;
        var boardCenter = SKRect.Create(board.MidX, board.MidY, 0, 0);

        // Set the outer cutouts first, because each one moves the cutouts inside it.
        Fit(badge, AlwaysAllowedButtons[1].Get<HintButton>()!.Badge?.Box.CanvasRect ?? SKRect.Empty, 0);
        CutHole(0, isNextToBoard ? bar : GetGrownRect(bar, SKRect.Union(bar, board)), Gap);
        CutHole(1, isNextToBoard ? GetGrownRect(boardCenter, board) : boardCenter, growth > 0 ? Gap : 0);
        CutHole(2, AlwaysAllowedButtons[0].Box.CanvasRect, 0);
        CutHole(3, AlwaysAllowedButtons[1].Box.CanvasRect, 0);
        rings[1].Active = isNextToBoard && growth > 0;

        // Let the hand point from above if it would be cut off at the lower edge of the window.
        var isFromAbove = isNextToBoard || Object.Stage!.VisibleRect.Bottom - bar.Bottom < 0.6f * Kit.Hand.Length;
        hand.Get<Hand>()!.From = isFromAbove ? HandSide.Above : HandSide.Below;
        picking
            .Get<Bubble>()!
            .PointAt(isFromAbove ? new(bar.Left, bar.Top - Kit.Hand.Length, bar.Right, bar.Bottom) : bar);
        painting.Find("Pointer")!.Active = isNextToBoard;
        if (isNextToBoard)
        {
            painting.Box.Size = new(800, 170);
            painting.Get<Bubble>()!.PointAt(bar);
        }
        else
        {
            // Place the text below the markers. If there is no room, place it above the board, on the side without the
            // pause button.
            var top = bar.Bottom + (2 * Gap);
            var height = Math.Min(TapToContinueLabel.GetLowestPosition(Object.Stage!) - top, 150);
            Vector2 center;
            if (height < 90)
            {
                var isPauseLeft = AlwaysAllowedButtons[0].Box.CanvasCenter.X < board.MidX;
                painting.Box.Size = new(700, 136);
                center = new(isPauseLeft ? 698 : Stage.CanvasWidth - 698, 84);
            }
            else
            {
                painting.Box.Size = new(940, height);
                center = new(board.MidX, top + (height / 2));
            }

            painting.Box.Position = painting.Box.PositionAt(center);
        }

        if (Markers.markers.ElementAtOrDefault(1) is { } second)
        {
            hand.Box.Position = hand.Box.PositionAt(
                second.Box.CanvasPosition + (isFromAbove ? new Vector2(-24) : new(24))
            );
        }
    }

    /// <summary>
    /// Moves a cutout of the dimmer to a target, together with the ring around the cutout if there is one.
    /// </summary>
    private void CutHole(int index, SKRect target, float gap)
    {
        Fit(holes[index], target, gap);
        if (index < rings.Length)
        {
            Fit(rings[index], target, gap);
        }
    }

    private static void Fit(SceneObject frame, SKRect target, float gap)
    {
        frame.Box.Size = new Vector2(target.Width, target.Height) + new Vector2(2 * gap);
        frame.Box.Position = frame.Box.PositionAt(new(target.MidX, target.MidY));
    }

    private SKRect GetGrownRect(SKRect from, SKRect to) =>
        new(
            from.Left + ((to.Left - from.Left) * growth),
            from.Top + ((to.Top - from.Top) * growth),
            from.Right + ((to.Right - from.Right) * growth),
            from.Bottom + ((to.Bottom - from.Bottom) * growth)
        );
}
