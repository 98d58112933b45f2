namespace OrreryGames.PopUps;

/// <summary>A place where it can be dark: right behind a popup, or below all of them. <see cref="Controller"/> says where it is.</summary>
public sealed class Dimmer : Component
{
    internal const string FADE_IN = "BGFadeIn";
    private const string FADE_OUT = "BGFadeOut";

    private static readonly Channel WeightChannel = Channel.Of<Dimmer>(
        nameof(Weight),
        static shade => shade.Weight,
        static (shade, depth) => shade.Weight = depth
    );

    private static readonly AnimationStateMachine Clips = new() { States = [To(FADE_OUT, 0), To(FADE_IN, 1)] };

    /// <summary>As dark as it gets.</summary>
    public SKColor Color { get; set; }

    /// <summary>What is seen of it.</summary>
    public Shape Shape { get; } = new() { Enabled = false };

    public Animator Animator { get; } = new(Clips) { Clock = Time.Unscaled };

    /// <summary>How much of the dark is here, 0 to 1.</summary>
    public float Weight
    {
        get;
        set
        {
            field = value;
            Controller.UpdateOpacities();
        }
    }

    private DimmerController Controller =>
        field ??= Object.Get<DimmerController>() ?? Object.Parent!.Parent!.Get<DimmerController>()!;

    /// <summary>From however dark it is, in the time that all others take.</summary>
    internal void FadeInOrOut(bool isDark)
    {
        var (way, depth) = isDark ? (FADE_IN, 1) : (FADE_OUT, 0);
        if (Animator.CurrentState != way || Weight != depth)
        {
            Animator.CrossFade(way, 1);
        }
    }

    internal void Show(float darkness)
    {
        if (Shape.Enabled = darkness > 0)
        {
            Shape.Body = Bodies.Flat(Color.WithAlpha((byte)MathF.Round(255 * darkness)), 0);
        }
    }

    private static State To(string name, float depth) =>
        new(name) { Clip = new(0.18f) { Track.Of(WeightChannel, depth, depth) } };
}
