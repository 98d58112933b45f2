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

    /// <summary>Whether the player has done what is taught, and need not be taught again.</summary>
    public bool IsLearnt { get; protected set; }

    protected override SKColor Dimmer => SKColors.Transparent;

    protected SceneObject[] WaysOut => [Object.Stage!.FindAll<PauseButton>().First().Object, Object.Stage.FindAll<HintButton>().First().Object];

    /// <summary>What can be pressed besides; everything when there is nothing.</summary>
    protected abstract IEnumerable<SceneObject> Taught { get; }

    /// <summary>The key does what it always does in a level.</summary>
    public override void OnSystemBackHandler() => WaysOut[0].Get<BackButtonTrigger>()!.Back();

    /// <summary>Whoever leaves the level begins the lesson anew another time.</summary>
    public void OnNotify(ScreenTransitionEvent transition) => Closed();

    protected static SceneObject Say(float width, float height, string text) => Bubble.Build(
        Box.Sized(width, height),
        Palette.Paper,
        new SceneObject("Text") { Box.Stretch(40, 8, 40, 8), new Label("", Text), new Caption { Words = text, HighlightColors = [Palette.EmberText] } });

    /// <summary>Puts everything beside what it is about. All of it moves with the window.</summary>
    protected abstract void Aim();

    protected override void OnEnabled()
    {
        base.OnEnabled();

        // The board below is what the player uses.
        Get<Group>()!.BlocksPointer = false;
        IsLearnt = false;
        Object.Stage!.Resized += Aim;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        Object.Stage!.Resized -= Aim;
        VexInputModule.Instance.ResetRestriction();
    }

    /// <summary>Where a tile of the board belongs: it may still be on its way there.</summary>
    protected static SKRect PlaceAt(int gridIndex) => WordManager.Instance.Grid.GetPlaceholderCellAtIndex(gridIndex)!.Box.CanvasRect;

    protected void Restrict()
    {
        VexInputModule.Instance.ResetRestriction();
        if (Taught.ToArray() is { Length: > 0 } taught)
        {
            VexInputModule.Instance.RestrictInput([.. taught, .. WaysOut]);
        }
    }
}
