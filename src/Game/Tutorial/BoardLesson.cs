namespace Lexora.Popups;

/// <summary>
/// A lesson that is learnt on the board itself. Only what it teaches can be pressed, and the ways out of the level; whatever opens over
/// it is answered as ever.
/// </summary>
public abstract class BoardLesson : PopUp, ILesson, IEventObserver<ScreenTransitionEvent>
{
    protected const string PART1 = "Part1";
    protected const string PART2 = "Part2";
    protected const string PART3 = "Part3";

    protected static readonly TextStyle Text = TextStyles.Word with { Fill = Palette.Ink, IsEven = true };

    /// <summary>From the middle of a tile to where a finger leaves its word alone, as parts of the tile.</summary>
    private static readonly Vector2 OffWord = new(0.4f, 0.25f);

    protected BoardLesson() => Follower = new(this, Aim);

    /// <summary>Whether the player has done what is taught, and need not be taught again.</summary>
    public bool IsLearnt { get; protected set; }

    protected override SKColor Dimmer => SKColors.Transparent;

    private protected Follower Follower { get; }

    protected SceneObject[] WaysOut =>
        [Object.Stage!.FindAll<PauseButton>().First().Object, Object.Stage.FindAll<HintButton>().First().Object];

    /// <summary>What can be pressed besides; everything when there is nothing.</summary>
    protected abstract IEnumerable<SceneObject> Taught { get; }

    /// <summary>The key does what it always does in a level.</summary>
    public override void OnSystemBackHandler() => WaysOut[0].Get<BackButtonTrigger>()!.Back();

    /// <summary>Whoever leaves the level begins the lesson anew another time.</summary>
    public void OnNotify(ScreenTransitionEvent transition) => Closed();

    protected static SceneObject Say(float width, float height, string text, int lines = 2) =>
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
    internal static SceneObject BuildFoot()
    {
        var line = FootLine.Build(thing: static () => WordManager.Instance.Grid.Box.CanvasRect);
        line.Get<FootLine>()!.Avoided = HintPlaces;
        return new("Foot") { Box.Canvas(), line };
    }

    /// <summary>The place of the hint button, where there is one: a press there would cost something.</summary>
    internal static SKRect[] HintPlaces() =>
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
    protected abstract void Aim();

    protected override void OnEnabled()
    {
        base.OnEnabled();

        // The board below is what the player uses.
        Get<Group>()!.BlocksPointer = false;
        IsLearnt = false;
        Follower.Begin();
    }

    protected override void OnDisabled()
    {
        if (!VirtuallyClosed)
        {
            VexInputModule.Instance.ResetRestriction();
        }

        base.OnDisabled();
        Follower.End();
    }

    /// <summary>Where a tile of the board belongs: it may still be on its way there.</summary>
    protected static SKRect PlaceAt(int gridIndex) =>
        WordManager.Instance.Grid.GetPlaceholderCellAtIndex(gridIndex)!.Box.CanvasRect;

    /// <summary>The places of a whole row of the board.</summary>
    protected static SKRect RowAt(int row)
    {
        var columns = WordManager.Instance.Grid.VisibleColumns;
        return SKRect.Union(PlaceAt(row * columns), PlaceAt((row + 1) * columns - 1));
    }

    /// <summary>A place on a tile between its word and what lies above or below.</summary>
    protected static Vector2 BesideWord(SKRect tile, SKRect towards) =>
        new(
            tile.MidX + (OffWord.X * tile.Width),
            tile.MidY + (MathF.Sign(towards.MidY - tile.MidY) * OffWord.Y * tile.Height)
        );

    /// <summary>Whether the player carries a tile. What opens takes it out of the hand, and nobody is told.</summary>
    protected static bool IsTileHeld() =>
        WordManager.Instance.visibleWords.Exists(static word => word.dragData.isDragging);

    protected void Restrict()
    {
        VexInputModule.Instance.ResetRestriction();
        if (Taught.ToArray() is { Length: > 0 } taught)
        {
            VexInputModule.Instance.RestrictInput([.. taught, .. WaysOut]);
        }
    }
}
