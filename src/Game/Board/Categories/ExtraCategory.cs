/*
 * Shows the extra category as a strip that first pops in and later gets a single sweep of light.
 * Build creates the strip with an invisible slab, Initialize sets its name and position, and
 * Reveal and Complete only fire triggers. The state machine does the rest, and its clips call
 * UpdateCategoryUI by name to notify listeners.
 */
using static Lexora.Engine.Condition;

namespace Lexora.Categories;

/// <summary>The category strip of the extra category.</summary>
public sealed class ExtraCategory : Component
{
    public const string REVEAL_ANIM_TRIGGER = "Reveal";
    public const string COMPLETE_ANIM_TRIGGER = "Complete";

    private const string Slab = "Slab";
    private const string Light = "Light";

    /// <summary>
    /// Neither clip has a next state, so the strip stays in the state it has reached. The event
    /// time in each clip equals the clip's length, so listeners hear of the change when the
    /// animation ends, not when it is triggered.
    /// </summary>
    private static readonly AnimationStateMachine Animation = new()
    {
        Triggers = [REVEAL_ANIM_TRIGGER, COMPLETE_ANIM_TRIGGER],
        States =
        [
            new("Hidden"),
            new("Revealed")
            {
                When = { On(REVEAL_ANIM_TRIGGER) },
                Clip = new(0.3f)
                {
                    Track.Fade(0, 1).On(Slab),
                    Track.Scale(0.8f, 1, Ease.OutBack).On(Slab),
                    { 0.3f, nameof(UpdateCategoryUI) },
                },
            },
            new("Completed")
            {
                When = { On(COMPLETE_ANIM_TRIGGER) },
                Clip = new(0.6f)
                {
                    Track.Fade(1, 1).On(Slab),
                    Track.Of(ShineEffect.ProgressChannel, 0, 1, Ease.InOut).On(Light),
                    { 0.6f, nameof(UpdateCategoryUI) },
                },
            },
        ],
    };

    public required VexMultipleText categoryNameText { get; init; }

    [Unused]
    public static SceneObject Build()
    {
        var text = new VexMultipleText();
        // Shared by the slab's shape and the light: the light takes over its corner radius and
        // leaves out its depth at the bottom, so that it covers only the face.
        var clay = Bodies.Tile(SurfaceStyle.Colored(ShadePalette.Honey));
        return new("Extra category")
        {
            Box.Sized(980, 200),
            new Animator(Animation),
            new ExtraCategory { categoryNameText = text },
            new SceneObject(Slab)
            {
                new Group { Alpha = 0 },
                new Shape(clay),
                new SceneObject("Name")
                {
                    Box.At(24, 0, 932, 82),
                    new Label("", TextStyles.Category with { Fill = ShadePalette.Honey.Text }),
                    text,
                },
            },
            new SceneObject(Light)
            {
                Box.Stretch(bottom: clay.Depth),
                new ShineEffect { Corner = clay.CornerRadius },
            },
        };
    }

    public void Initialize(string categoryName, Vector2 position)
    {
        // Shifts the strip 6 units to the left of the given position: (100, 40) becomes (94, 40).
        Box.Position = position - new Vector2(6, 0);
        categoryNameText.SetText(categoryName);
    }

    public void Reveal() => Get<Animator>()!.Trigger(REVEAL_ANIM_TRIGGER);

    public void Complete() => Get<Animator>()!.Trigger(COMPLETE_ANIM_TRIGGER);

    /// <summary>
    /// Called by the clips through nameof, so it runs once for the reveal and once more for the
    /// completion.
    /// </summary>
    public void UpdateCategoryUI() => EventManager.Instance.Notify(new CategoryUIUpdateEvent());
}
