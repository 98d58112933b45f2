namespace Lexora.Popups;

/// <summary>
/// Base class of tutorials in which the player uses the board. Input can be restricted to the tutorial's targets, the
/// pause button and the hint button. Popups that open above the tutorial work as usual.
/// </summary>
public abstract class BoardTutorial : PopUp, ITutorial, IEventObserver<ScreenTransitionEvent>
{
    protected const string PART1 = "Part1";
    protected const string PART2 = "Part2";
    protected const string PART3 = "Part3";

    /// <summary>
    /// Offset from a tile's center to the fingertip, in tile sizes. At this position the finger doesn't cover the word.
    /// </summary>
    private static readonly Vector2 FingerOffset = new(0.4f, 0.25f);

    protected BoardTutorial() => LayoutUpdater = new(this, UpdateLayout);

    /// <summary>Whether the tutorial is completed. Otherwise it is shown again later.</summary>
    public bool IsCompleted { get; protected set; }

    protected override SKColor DimmerColor => SKColors.Transparent;

    private protected LayoutUpdater LayoutUpdater { get; }

    protected SceneObject[] AlwaysAllowedButtons =>
        [Object.Stage!.FindAll<PauseButton>().First().Object, Object.Stage.FindAll<HintButton>().First().Object];

    /// <summary>
    /// Objects that accept input besides <see cref="AlwaysAllowedButtons"/>. If empty, input is not restricted.
    /// </summary>
    protected abstract IEnumerable<SceneObject> AllowedTargets { get; }

    /// <summary>The Escape key pauses the level, as it does without a tutorial.</summary>
    public override void OnSystemBackHandler() => AlwaysAllowedButtons[0].Get<BackButtonTrigger>()!.Back();

    /// <summary>
    /// Closes the tutorial when the player leaves the level. If it isn't completed yet, it is shown again later.
    /// </summary>
    public void OnNotify(ScreenTransitionEvent transition) => Closed();

    /// <param name="continueLabel">
    /// The text "Click to continue", if a click anywhere closes the tutorial. The bubble becomes higher by its height.
    /// </param>
    internal static SceneObject BuildSpeechBubble(
        float width,
        float height,
        string text,
        int lines = 2,
        SceneObject? continueLabel = null
    )
    {
        var foot = continueLabel == null ? 0 : TapToContinueLabel.HeightInBubble;
        var bubble = Bubble.Build(
            Box.Sized(width, height + foot),
            Palette.Paper,
            new SceneObject("Text")
            {
                Box.Stretch(40, 8, 40, 8 + foot),
                new Label("", TextStyles.Sentence with { MaxLines = lines }),
                new Caption { Words = text, HighlightColors = [Palette.EmberText] },
            }
        );
        if (continueLabel != null)
        {
            bubble.Add(continueLabel);
        }

        return bubble;
    }

    /// <summary>
    /// Removes the input restriction, so that the next tutorial can set its own while this one fades out.
    /// </summary>
    public override void VirtualClosed()
    {
        VexInputModule.Instance.ResetRestriction();
        base.VirtualClosed();
    }

    /// <summary>Positions all parts next to their targets. Called again when the targets may have moved.</summary>
    protected abstract void UpdateLayout();

    protected override void OnEnabled()
    {
        base.OnEnabled();

        // Let clicks through to the board, which the player uses during the tutorial.
        Get<Group>()!.BlocksPointer = false;
        IsCompleted = false;
        LayoutUpdater.Start();
    }

    protected override void OnDisabled()
    {
        if (!VirtuallyClosed)
        {
            VexInputModule.Instance.ResetRestriction();
        }

        base.OnDisabled();
        LayoutUpdater.Stop();
    }

    /// <summary>Outline of a board cell, even if its tile is still moving there.</summary>
    internal static Cutout GetCell(int gridIndex) =>
        Cutout.Of(WordManager.Instance.Grid.GetPlaceholderCellAtIndex(gridIndex)!.Object);

    /// <summary>Outline of a board row.</summary>
    internal static Cutout GetRow(int row)
    {
        var columns = WordManager.Instance.Grid.VisibleColumns;
        return GetCell(row * columns).ExtendedTo(GetCell((row + 1) * columns - 1));
    }

    /// <summary>
    /// Returns the point at which the tutorial's hand touches a tile. It is next to the word, in the upper or lower
    /// half of the tile, whichever is closer to <paramref name="towards"/>.
    /// </summary>
    protected static Vector2 NextToWord(SKRect tile, SKRect towards) =>
        new(
            tile.MidX + (FingerOffset.X * tile.Width),
            tile.MidY + (MathF.Sign(towards.MidY - tile.MidY) * FingerOffset.Y * tile.Height)
        );

    /// <summary>
    /// Whether the player drags a tile. A popup can end a drag without an event, so check this instead of counting
    /// events.
    /// </summary>
    protected static bool IsTileDragged() =>
        WordManager.Instance.visibleWords.Exists(static word => word.dragData.isDragging);

    protected void Restrict()
    {
        VexInputModule.Instance.ResetRestriction();
        if (AllowedTargets.ToArray() is { Length: > 0 } targets)
        {
            VexInputModule.Instance.RestrictInput([.. targets, .. AlwaysAllowedButtons]);
        }
    }
}
