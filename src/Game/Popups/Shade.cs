namespace OrreryGames.PopUps;

/// <summary>A place where it can be dark: right behind a popup, or below all of them. <see cref="Dusk"/> says where it is.</summary>
public sealed class Shade : Component
{
    internal const string FADE_IN = "BGFadeIn";
    private const string FADE_OUT = "BGFadeOut";

    private static readonly Channel Coming = Channel.Of<Shade>(
        nameof(Depth),
        static shade => shade.Depth,
        static (shade, depth) => shade.Depth = depth
    );

    private static readonly AnimationPlan Clips = new() { States = [To(FADE_OUT, 0), To(FADE_IN, 1)] };

    /// <summary>As dark as it gets.</summary>
    public SKColor Colour { get; set; }

    /// <summary>What is seen of it.</summary>
    public Shape Shape { get; } = new() { Enabled = false };

    public Animator Animator { get; } = new(Clips) { Clock = Time.Unscaled };

    /// <summary>How much of the dark is here, 0 to 1.</summary>
    public float Depth
    {
        get;
        set
        {
            field = value;
            Dusk.Mix();
        }
    }

    private Dusk Dusk => field ??= Object.Get<Dusk>() ?? Object.Parent!.Parent!.Get<Dusk>()!;

    /// <summary>From however dark it is, in the time that all others take.</summary>
    internal void Turn(bool isDark)
    {
        var (way, depth) = isDark ? (FADE_IN, 1) : (FADE_OUT, 0);
        if (Animator.CurrentState != way || Depth != depth)
        {
            Animator.CrossFade(way, 1);
        }
    }

    internal void Show(float darkness)
    {
        if (Shape.Enabled = darkness > 0)
        {
            Shape.Body = Bodies.Flat(Colour.WithAlpha((byte)MathF.Round(255 * darkness)), 0);
        }
    }

    private static State To(string name, float depth) =>
        new(name) { Clip = new(0.18f) { Track.Of(Coming, depth, depth) } };
}
