using static Lexora.Engine.Condition;

namespace Lexora.Kit;

/// <summary>A button without a background, for secondary choices such as "No, thanks".</summary>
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

    /// <param name="box">The clickable area. Make it at least 100 high.</param>
    public static SceneObject Build(Box box, string text, Action? clicked) =>
        new(text)
        {
            box,
            new Label(text, TextStyles.Help with { Size = 44, Weight = SKFontStyleWeight.Bold, MaxLines = 1 }),
            new Caption { Words = text },
            new OrreryButton { OnClicked = clicked },
            new Animator(StateMachine) { Clock = Time.Unscaled },
        };
}
