using static Lexora.Engine.Condition;

namespace Lexora.Kit;

/// <summary>Words alone that can be pressed, for "no, thanks".</summary>
public static class TextButton
{
    private static readonly AnimationStateMachine StateMachine = new()
    {
        Bools = ["Pressed"],
        States =
        [
            new("Rest") { When = { IfNot("Pressed") }, Blend = 0.12f },
            new("Pressed")
            {
                When = { If("Pressed") },
                Clip = new(0.06f) { Track.Fade(1, 0.5f) },
            },
        ],
    };

    /// <param name="box">All of it can be pressed: 100 high is enough.</param>
    public static SceneObject Build(Box box, string text, Action? clicked) =>
        new(text)
        {
            box,
            new Label(text, TextStyles.Help with { Size = 44, Weight = SKFontStyleWeight.Bold, Lines = 1 }),
            new Caption { Words = text },
            new OrreryButton { OnClicked = clicked },
            new Animator(StateMachine) { Clock = Time.Unscaled },
        };
}
