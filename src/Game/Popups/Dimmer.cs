namespace OrreryGames.PopUps;

/// <summary>
/// A dark layer, either directly behind a popup or behind all popups. <see cref="Controller"/> decides which one is
/// visible.
/// </summary>
public sealed class Dimmer : Component
{
    internal const string FADE_IN = "BGFadeIn";
    private const string FADE_OUT = "BGFadeOut";

    private static readonly Channel WeightChannel = Channel.Of<Dimmer>(
        nameof(Weight),
        static dimmer => dimmer.Weight,
        static (dimmer, weight) => dimmer.Weight = weight
    );

    private static readonly AnimationStateMachine Clips = new() { States = [To(FADE_OUT, 0), To(FADE_IN, 1)] };

    /// <summary>The color of the layer when it is fully visible.</summary>
    public SKColor Color { get; set; }

    /// <summary>The rectangle that draws the dark layer. Disabled while the layer is fully transparent.</summary>
    public Shape Shape { get; } = new() { Enabled = false };

    public Animator Animator { get; } = new(Clips) { Clock = Time.Unscaled };

    /// <summary>How dark this layer is, 0 to 1.</summary>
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

    /// <summary>
    /// Fades the layer in or out, starting from its current darkness. All dimmers fade at the same speed, so that the
    /// total darkness stays constant when one replaces another.
    /// </summary>
    internal void FadeInOrOut(bool isDark)
    {
        var (state, weight) = isDark ? (FADE_IN, 1) : (FADE_OUT, 0);
        if (Animator.CurrentState != state || Weight != weight)
        {
            Animator.CrossFade(state, 1);
        }
    }

    internal void Show(float darkness)
    {
        if (Shape.Enabled = darkness > 0)
        {
            Shape.Body = Bodies.Flat(Color.WithAlpha((byte)MathF.Round(255 * darkness)), 0);
        }
    }

    private static State To(string name, float weight) =>
        new(name) { Clip = new(0.18f) { Track.Of(WeightChannel, weight, weight) } };
}
