using static Lexora.Engine.Condition;

namespace Lexora.SplashScreen;

/// <summary>The first picture of the game, with a bar that tells how far its start has come.</summary>
public sealed class SplashAnimation : Component
{
    private const string COMPLETE_TRIGGER = "Complete";
    private const string Progress = "Progress";

    private static readonly AnimationPlan Plan = new()
    {
        Triggers = [COMPLETE_TRIGGER],
        States =
        [
            new("Loading"),
            new("Complete") { When = { On(COMPLETE_TRIGGER) }, Clip = new(0.1f) { Track.Fade(1, 0).On(Progress) } },
        ],
    };

    private readonly List<Slider> progressbars = [new() { Track = SKColors.Transparent }];
    private readonly Label progressText = new("", TextStyles.Row with { Align = SKTextAlign.Center, Fill = Palette.Paper });

    private Animator animator => field ??= Get<Animator>()!;

    public static SceneObject Build()
    {
        var splash = new SplashAnimation();
        return new("Splash")
        {
            Box.Canvas(),
            splash,
            new Animator(Plan) { Clock = Time.Unscaled },
            WordMark.Build(WordMark.SplashHeight),
            new SceneObject(Progress)
            {
                Box.At(240, 1742, 600, 130),
                new SceneObject("Bar")
                {
                    Box.At(0, 0, 600, 36),
                    new Shape(Bodies.Flat(Mode.Normal.Place.Mix(Palette.Shadow, 0.3f))),
                    new SceneObject("Filling") { Box.Stretch(6, 6, 6, 6), splash.progressbars[0] },
                },
                new SceneObject("Text") { Box.At(0, 52, 600, 64), splash.progressText },
            },
        };
    }

    public void SetProgress(float progress)
    {
        progressText.Text = string.Create(CultureInfo.InvariantCulture, $"{100 * progress:F0}%");
        progressbars.ForEach(bar => bar.Value = progress);
    }

    public void SetComplete()
    {
        SetProgress(1);
        animator.Trigger(COMPLETE_TRIGGER);
    }

    protected override void OnCreated() => SetProgress(0);
}
