namespace Lexora.Popups;

/// <summary>
/// A lesson that is learnt on the board itself. Only what it teaches can be pressed, and the ways out of the level; whatever opens over
/// it is answered as ever.
/// </summary>
public abstract class BoardTutorial : PopUp, ITutorial, IEventObserver<ScreenTransitionEvent>
{
    protected const string PART1 = "Part1";
    protected const string PART2 = "Part2";
    protected const string PART3 = "Part3";

    protected static readonly TextStyle Text = TextStyles.Word with { Fill = Palette.Ink, IsBalanced = true };

    /// <summary>From the middle of a tile to where a finger leaves its word alone, as parts of the tile.</summary>
    private static readonly Vector2 FingerOffset = new(0.4f, 0.25f);

    protected BoardTutorial() => LayoutUpdater = new(this, UpdateLayout);

    /// <summary>Whether the player has done what is taught, and need not be taught again.</summary>
    public bool IsCompleted { get; protected set; }

    protected override SKColor DimmerColor => SKColors.Transparent;

    private protected LayoutUpdater LayoutUpdater { get; }

    protected SceneObject[] AlwaysAllowedButtons =>
        [Object.Stage!.FindAll<PauseButton>().First().Object, Object.Stage.FindAll<HintButton>().First().Object];

    /// <summary>What can be pressed besides; everything when there is nothing.</summary>
    protected abstract IEnumerable<SceneObject> AllowedTargets { get; }

    /// <summary>The key does what it always does in a level.</summary>
    public override void OnSystemBackHandler() => AlwaysAllowedButtons[0].Get<BackButtonTrigger>()!.Back();

    /// <summary>Whoever leaves the level begins the lesson anew another time.</summary>
    public void OnNotify(ScreenTransitionEvent transition) => Closed();

    protected static SceneObject BuildSpeechBubble(float width, float height, string text, int lines = 2) =>
        Bubble.Build(
            Box.Sized(width, height),
            Palette.Paper,
            new SceneObject("Text")
            {
                Box.Stretch(40, 8, 40, 8),
                new Label("", Text with { Lines = lines }),
                new Caption { Words = text, HighlightColors = [Palette.EmberText] },
            }
        );

    /// <summary>Says that a press leads on, where the board leaves room for it.</summary>
    internal static SceneObject BuildTapToContinueLabel()
    {
        var line = TapToContinueLabel.Build(thing: static () => WordManager.Instance.Grid.Box.CanvasRect);
        line.Get<TapToContinueLabel>()!.Obstacles = GetHintButtonRects;
        return new("Foot") { Box.Canvas(), line };
    }

    /// <summary>The place of the hint button, where there is one: a press there would cost something.</summary>
    internal static SKRect[] GetHintButtonRects() =>
        [
            .. Stage
                .Current!.FindAll<HintButton>()
                .Where(static hint => hint.Get<Group>() is not { Alpha: <= 0 })
                .Select(static hint => Spotlight.PlaceOf(hint.Object)),
        ];

    /// <summary>From now on the next lesson may lead the hand.</summary>
    public override void VirtualClosed()
    {
        VexInputModule.Instance.ResetRestriction();
        base.VirtualClosed();
    }

    /// <summary>Puts everything beside what it is about. All of it moves with the window.</summary>
    protected abstract void UpdateLayout();

    protected override void OnEnabled()
    {
        base.OnEnabled();

        // The board below is what the player uses.
        Get<Group>()!.BlocksPointer = false;
        IsCompleted = false;
        LayoutUpdater.Begin();
    }

    protected override void OnDisabled()
    {
        if (!VirtuallyClosed)
        {
            VexInputModule.Instance.ResetRestriction();
        }

        base.OnDisabled();
        LayoutUpdater.End();
    }

    /// <summary>Where a tile of the board belongs: it may still be on its way there.</summary>
    protected static SKRect GetCellRect(int gridIndex) =>
        WordManager.Instance.Grid.GetPlaceholderCellAtIndex(gridIndex)!.Box.CanvasRect;

    /// <summary>The places of a whole row of the board.</summary>
    protected static SKRect GetRowRect(int row)
    {
        var columns = WordManager.Instance.Grid.VisibleColumns;
        return SKRect.Union(GetCellRect(row * columns), GetCellRect((row + 1) * columns - 1));
    }

    /// <summary>A place on a tile between its word and what lies above or below.</summary>
    protected static Vector2 NextToWord(SKRect tile, SKRect towards) =>
        new(
            tile.MidX + (FingerOffset.X * tile.Width),
            tile.MidY + (MathF.Sign(towards.MidY - tile.MidY) * FingerOffset.Y * tile.Height)
        );

    /// <summary>Whether the player carries a tile. What opens takes it out of the hand, and nobody is told.</summary>
    protected static bool IsTileDragged() =>
        WordManager.Instance.visibleWords.Exists(static word => word.dragData.isDragging);

    protected void Restrict()
    {
        VexInputModule.Instance.ResetRestriction();
        if (AllowedTargets.ToArray() is { Length: > 0 } taught)
        {
            VexInputModule.Instance.RestrictInput([.. taught, .. AlwaysAllowedButtons]);
        }
    }
}
