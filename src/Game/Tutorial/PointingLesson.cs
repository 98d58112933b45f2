namespace Lexora.FTUE;

/// <summary>Says something about things on the screen, which stay bright. A press anywhere leads on.</summary>
public abstract class PointingLesson : PopUp, ILesson, IEventObserver<ScreenTransitionEvent>
{
    private static readonly TextStyle Text = TextStyles.Word with { Fill = Palette.Ink, IsEven = true, Lines = 3 };

    private readonly SceneObject light;
    private readonly SceneObject bubble;
    private readonly FootLine foot;
    private readonly SceneObject footLine = BoardLesson.BuildFoot();
    private readonly Follower follower;

    /// <param name="things">How many things it is about, at most.</param>
    protected PointingLesson(string text, int things = 1)
    {
        follower = new(this, Aim);
        light = Spotlight.Build(things, ringed: things);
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
        foot = footLine.Find<FootLine>()!;
        foot.Avoided = () => [.. Places, .. BoardLesson.HintPlaces()];
        foot.Speaker = () => Places.Aggregate(bubble.Box.CanvasRect, SKRect.Union);
    }

    /// <summary>Where on the canvas the things lie.</summary>
    protected abstract SKRect[] Places { get; }

    public bool IsLearnt { get; private set; }

    protected override bool ComesByItself => true;

    protected override SKColor Dimmer => SKColors.Transparent;

    protected override AnimationPlan Clips => StillClips;

    /// <summary>Whoever leaves the level is told another time.</summary>
    public void OnNotify(ScreenTransitionEvent transition) => Closed();

    public override void AppearSound() => AudioService.PlaySFX("tutorial_tooltip_appear");

    public override void OnPointerClick(PointerEvent press) => CloseClicked();

    public override void Close()
    {
        IsLearnt = true;
        base.Close();
    }

    protected SceneObject BuildLesson() => With(light, bubble, footLine);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        IsLearnt = false;
        Aim();
        follower.Begin();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        follower.End();
    }

    private void Aim()
    {
        var places = Places;
        light.Get<Spotlight>()!.AimAt(places);

        // It points at the highest thing beside which it covers none.
        _ = Array.Exists([.. places.OrderBy(static place => place.Top)], place =>
            bubble.Get<Bubble>()!.AimAt(place, places)
        );
        foot.Arrange();
    }
}
