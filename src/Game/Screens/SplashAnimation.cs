/*
 * Builds the loading scene and runs two separate animations: a state machine fades out the
 * progress display on completion, while tweens fade the logo around popups. SplashScreenManager
 * calls SetProgress as services load, and SetComplete before it opens the game. Each popup shown
 * restarts a single routine that decides whether the logo gives way and when it returns.
 */
using static Lexora.Engine.Condition;

namespace Lexora.SplashScreen;

/// <summary>The splash screen with the logo and a progress bar.</summary>
public sealed class SplashAnimation : Component
{
    private const string COMPLETE_TRIGGER = "Complete";
    /// <summary>
    /// Names both the object in Build and the target of the fade track, so the two must match.
    /// </summary>
    private const string Progress = "Progress";

    /// <summary>Max seconds to wait for another popup after one has closed. The logo stays hidden until then.</summary>
    private const double NextPopUpTimeout = 1;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [COMPLETE_TRIGGER],
        States =
        [
            new("Loading"),
            new("Complete")
            {
                When = { On(COMPLETE_TRIGGER) },
                Clip = new(0.1f) { Track.Fade(1, 0).On(Progress) },
            },
        ],
    };

    private readonly SceneObject wordMark = WordMark.Build(WordMark.SplashHeight);
    private readonly List<Slider> progressbars = [new() { From = Slider.End.Reading, Track = SKColors.Transparent }];
    private readonly Label progressText = new(
        "",
        TextStyles.Row with
        {
            Align = SKTextAlign.Center,
            Fill = Palette.Paper,
        }
    );

    private Routine? logoHiding;
    private bool isComplete;

    private Animator animator => field ??= Get<Animator>()!;

    public static SceneObject Build()
    {
        var splash = new SplashAnimation();
        return new("Splash")
        {
            Box.Canvas(),
            splash,
            new Animator(StateMachine) { Clock = Time.Unscaled },
            splash.wordMark,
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
        // Rounds to a whole percent: 0.756 shows as "76%", while the bar gets the exact value.
        progressText.Text = string.Create(CultureInfo.InvariantCulture, $"{100 * progress:F0}%");
        progressbars.ForEach(bar => bar.Value = progress);
    }

    public void SetComplete()
    {
        isComplete = true;
        SetProgress(1);
        animator.Trigger(COMPLETE_TRIGGER);
    }

    protected override void OnCreated()
    {
        // Fade changes the logo's opacity through this group and relies on its presence.
        wordMark.Add(new Group());
        SetProgress(0);
    }

    protected override void OnEnabled() =>
        Subscribe(
            HideWordMarkBehindPopUp,
            on => PopUpsManager.OnPopupShow += on,
            off => PopUpsManager.OnPopupShow -= off
        );

    /// <summary>
    /// Hides the logo while a popup is open, and shows it again when no other popup follows. A logo that is completely
    /// covered doesn't need to be hidden.
    /// </summary>
    private void HideWordMarkBehindPopUp()
    {
        // Only the latest popup may control the logo. An older routine could fade it in again too
        // early.
        logoHiding?.Stop();
        logoHiding = Run(async token =>
        {
            // Wait one frame, until the popup's card has its final height.
            await Frame.Next(token);
            var logo = wordMark.Box.CanvasRect;
            // The card must extend past the logo at both top and bottom. Without a current popup
            // or a CardScaler, the pattern fails and the logo fades out.
            if (
                PopUpsManager.CurrentPopUp?.Object.Find<CardScaler>()?.Box.CanvasRect is { } card
                && card.Top < logo.Top
                && card.Bottom > logo.Bottom
            )
            {
                // An earlier popup's routine may have been stopped while the logo was still faded.
                Fade(1);
                return;
            }

            Fade(0);
            await Frame.Until(static () => !PopUpsManager.IsAnyVisible, token);
            // SetComplete ends this wait early. A popup shown meanwhile stops the routine, so the
            // logo stays hidden.
            await Frame.Within(Frame.Until(() => isComplete, token), NextPopUpTimeout, token);
            Fade(1);
        });
    }

    /// <summary>
    /// Starts from the current opacity, so a fade interrupted at 0.4 rises to 1 without a jump and
    /// passes 0.7 halfway. The old tween is killed first, or both would write the same alpha.
    /// </summary>
    private void Fade(float alpha)
    {
        const float FadeTime = 0.2f;
        var group = wordMark.Get<Group>()!;
        var from = group.Alpha;
        Tween.Kill(wordMark);
        Tween.Run(wordMark, FadeTime, part => group.Alpha = from + ((alpha - from) * part), clock: Time.Unscaled);
    }
}
