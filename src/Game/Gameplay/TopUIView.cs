using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <summary>The bar above the board, from the way out on the left to the found categories on the right.</summary>
public sealed class TopUIView : Component
{
    private const string MISTAKE_ANIMATION_TRIGGER = "Mistake";

    private static readonly AnimationPlan Plan = new()
    {
        Triggers = [MISTAKE_ANIMATION_TRIGGER],
        States =
        [
            new("Rest"),
            new("Mistake")
            {
                When = { On(MISTAKE_ANIMATION_TRIGGER) },
                Clip = new(0.25f) { Track.Through(Channel.Aside, (0, 0), (0.2f, 8), (0.5f, -8), (0.8f, 8), (1, 0)) },
            },
        ],
    };

    /// <summary>The middle of the bar: for the moves, and for the title while these are not counted.</summary>
    internal static Box Middle => Box.At(160, 40, 664, 112);

    public static SceneObject Build(Action pause) => new("Top bar")
    {
        new KeptPicture(),
        new TopUIView(),
        new Animator(Plan),
        PauseButton.Build(pause),
        GameplayTitleView.Build(),
        EnergyTopUIView.Build(),
        CategoryStatusUI.Build(),
    };
}
