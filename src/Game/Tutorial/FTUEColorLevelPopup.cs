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

    /// <summary>Space between the markers and the text below them.</summary>
    private const float Gap = 22;
    private const float GrowTime = 0.35f;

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
    /// Leaves the markers, the pause button and the hint button bright, and also the board once a color is picked.
    /// </summary>
    private readonly SceneObject spotlight = Spotlight.Build(4, glowing: 2);
    private readonly SceneObject picking = BuildSpeechBubble(600, 170, LocallyKeys.COLOR_LEVELS_FTUE_1);
    private readonly SceneObject painting = BuildSpeechBubble(800, 170, LocallyKeys.COLOR_LEVELS_FTUE_2, lines: 3);
    private readonly SceneObject hand = new(Hand) { Box.Square(0), new Hand() };
    private bool isMarkerSelected;

    /// <summary>
    /// Progress of the animation that brightens the board, from 0 (the board is dark) to 1 (the whole board is bright).
    /// </summary>
    private float growth;

    private FTUEColorLevelPopup()
    {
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
        var tree = popUp.BuildTree(popUp.spotlight, popUp.picking, popUp.painting, popUp.hand);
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
        Subscribe(
            OnMarkerSelected,
            on => MarkersManager.OnMarkerSelected += on,
            off => MarkersManager.OnMarkerSelected -= off
        );
        Restart();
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
        var markers = Cutout.Of(Markers.markers[0].Object.Parent!);
        var board = Cutout.Of(WordManager.Instance.Grid.Object);
        var bar = markers.Area;

        // In wide windows the markers are next to the board instead of below it.
        var isNextToBoard = bar.Top < board.Area.Bottom;
        var hint = AlwaysAllowedButtons[1];
        spotlight
            .Get<Spotlight>()!
            .Highlight(
                isNextToBoard ? markers : Grow(markers, board.ExtendedTo(markers)),
                isNextToBoard ? Grow(board with { Area = GetCenter(board.Area) }, board) : default,
                Cutout.Of(AlwaysAllowedButtons[0]),
                Cutout.Of(hint, hint.Get<HintButton>()!.Badge)
            );

        // Let the hand point from above in wide windows, or if it would be cut off at the lower edge of the window.
        var isFromAbove = isNextToBoard || Object.Stage!.VisibleRect.Bottom - bar.Bottom < 0.6f * Kit.Hand.Length;
        hand.Get<Hand>()!.From = isFromAbove ? HandSide.Above : HandSide.Below;
        if (isNextToBoard)
        {
            picking.Get<Bubble>()!.PointAt(bar, bar with { Top = bar.Top - Kit.Hand.Length, Bottom = bar.Top });
        }
        else
        {
            // If the hand is above the markers, too, place the text next to it.
            picking
                .Get<Bubble>()!
                .PointAt(isFromAbove ? bar with { Left = Markers.markers[0].Box.CanvasRect.Right } : bar);
        }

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
            var top = bar.Bottom + Gap;
            var height = Math.Min(TapToContinueLabel.GetLowestPosition(Object.Stage!) - top, 150);
            Vector2 center;
            if (height < 90)
            {
                var isPauseLeft = AlwaysAllowedButtons[0].Box.CanvasCenter.X < board.Area.MidX;
                painting.Box.Size = new(700, 136);
                center = new(isPauseLeft ? 698 : Stage.CanvasWidth - 698, 84);
            }
            else
            {
                painting.Box.Size = new(940, height);
                center = new(board.Area.MidX, top + (height / 2));
            }

            painting.Box.Position = painting.Box.PositionAt(center);
        }

        var marker = Markers.markers[isFromAbove && !isNextToBoard ? 0 : 1];
        hand.Box.Position = hand.Box.PositionAt(marker.Box.CanvasPosition + (isFromAbove ? new Vector2(-24) : new(24)));
    }

    /// <summary>Returns the outline between two others that belongs to the animation's progress.</summary>
    private Cutout Grow(Cutout from, Cutout to) =>
        new(
            Grow(from.Area, to.Area),
            from.Corner + ((to.Corner - from.Corner) * growth),
            Grow(GetCenter(to.Badge), to.Badge)
        );

    private SKRect Grow(SKRect from, SKRect to) =>
        new(
            from.Left + ((to.Left - from.Left) * growth),
            from.Top + ((to.Top - from.Top) * growth),
            from.Right + ((to.Right - from.Right) * growth),
            from.Bottom + ((to.Bottom - from.Bottom) * growth)
        );

    private static SKRect GetCenter(SKRect area) => SKRect.Create(area.MidX, area.MidY, 0, 0);
}
