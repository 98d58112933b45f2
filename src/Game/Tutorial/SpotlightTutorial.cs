namespace Lexora.FTUE;

/// <summary>Says something about things on the screen, which stay bright. A press anywhere leads on.</summary>
public abstract class SpotlightTutorial : PopUp, ITutorial, IEventObserver<ScreenTransitionEvent>
{
    private static readonly TextStyle Text = TextStyles.Word with { Fill = Palette.Ink, IsBalanced = true, Lines = 3 };

    private readonly SceneObject spotlight;
    private readonly SceneObject bubble;
    private readonly TapToContinueLabel continueLabel;
    private readonly SceneObject continueLabelObject = BoardTutorial.BuildTapToContinueLabel();
    private readonly LayoutUpdater layoutUpdater;

    /// <param name="things">How many things it is about, at most.</param>
    protected SpotlightTutorial(string text, int things = 1)
    {
        layoutUpdater = new(this, UpdateLayout);
        spotlight = Spotlight.Build(things, ringed: things);
        bubble = Bubble.Build(
            Box.Sized(940, 236),
            Palette.Paper,
            new SceneObject("Text")
            {
                Box.Stretch(50, 8, 50, 8),
                new Label("", Text),
                new Caption { Words = text, HighlightColors = [Palette.EmberText] },
            }
        );
        continueLabel = continueLabelObject.Find<TapToContinueLabel>()!;
        continueLabel.Obstacles = () => [.. Places, .. BoardTutorial.GetHintButtonRects()];
        continueLabel.AnchorRect = () => Places.Aggregate(bubble.Box.CanvasRect, SKRect.Union);
    }

    /// <summary>Where on the canvas the things lie.</summary>
    protected abstract SKRect[] Places { get; }

    public bool IsCompleted { get; private set; }

    protected override bool OpensAutomatically => true;

    protected override SKColor DimmerColor => SKColors.Transparent;

    protected override AnimationStateMachine Clips => FadeOnlyClips;

    /// <summary>Whoever leaves the level is told another time.</summary>
    public void OnNotify(ScreenTransitionEvent transition) => Closed();

    public override void AppearSound() => AudioService.PlaySFX("tutorial_tooltip_appear");

    public override void OnPointerClick(PointerEvent press) => CloseClicked();

    public override void Close()
    {
        IsCompleted = true;
        base.Close();
    }

    protected SceneObject BuildTutorial() => BuildTree(spotlight, bubble, continueLabelObject);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        IsCompleted = false;
        UpdateLayout();
        layoutUpdater.Begin();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        layoutUpdater.End();
    }

    private void UpdateLayout()
    {
        var places = Places;
        spotlight.Get<Spotlight>()!.Highlight(places);

        // It points at the highest thing beside which it covers none.
        _ = Array.Exists([.. places.OrderBy(static place => place.Top)], place =>
            bubble.Get<Bubble>()!.PointAt(place, places)
        );
        continueLabel.Arrange();
    }
}
