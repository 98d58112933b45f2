namespace Lexora.FTUE;

/// <summary>Says something about a thing on the screen, which stays bright. A press anywhere leads on.</summary>
public abstract class PointingLesson : PopUp, ILesson, IEventObserver<ScreenTransitionEvent>
{
    private static readonly TextStyle Text = TextStyles.Word with { Fill = Palette.Ink, IsEven = true };

    private readonly SceneObject light = Spotlight.Build(1, ringed: 1);
    private readonly SceneObject bubble;
    private readonly FootLine foot;
    private readonly SceneObject footLine = BoardLesson.BuildFoot();
    private readonly Follower follower;

    protected PointingLesson(string text)
    {
        follower = new(this, Aim);
        bubble = Bubble.Build(
            Box.Sized(940, 236),
            Palette.Paper,
            new SceneObject("Text") { Box.Stretch(50, 8, 50, 8), new Label("", Text), new Caption { Words = text, HighlightColors = [Palette.EmberText] } });
        foot = footLine.Find<FootLine>()!;
        foot.Speaker = () => SKRect.Union(bubble.Box.CanvasRect, Spotlight.PlaceOf(Thing.Object));
    }

    /// <summary>What it is about.</summary>
    protected abstract Box Thing { get; }

    public bool IsLearnt { get; private set; }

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
        var place = Spotlight.PlaceOf(Thing.Object);
        light.Get<Spotlight>()!.AimAt(place);
        bubble.Get<Bubble>()!.AimAt(place);
        foot.Arrange();
    }
}
