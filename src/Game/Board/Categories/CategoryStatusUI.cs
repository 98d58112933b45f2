/*
 * Builds and updates the counter of found categories, including its pop animations and one
 * background card for each level mode. Build creates the scene objects and hands the parts that
 * change later to the component. UpdateCategoryStatus then rewrites the text and may fire a
 * trigger of the state machine, while UpdateBackground selects a card by index. That index fits
 * both lists only because Build adds the cards in the order of Mode.OfLevels.
 */
using static Lexora.Engine.Condition;

namespace Lexora.Categories;

/// <summary>The counter of found categories above the board.</summary>
public sealed class CategoryStatusUI : Component
{
    public const string ADDED_TRIGGER = "Added";
    public const string COMPLETED_TRIGGER = "Completed";

    /// <summary>
    /// Names the scene object in Build and the target of the tracks, so both must keep using this
    /// constant.
    /// </summary>
    private const string Count = "Count";

    /// <summary>
    /// Both clips lead back to Idle. Completed scales the whole counter to 1.08 and the number
    /// inside it to 1.2 at the same key, so the number peaks at about 1.3 times its size.
    /// </summary>
    private static readonly AnimationStateMachine Animation = new()
    {
        Triggers = [ADDED_TRIGGER, COMPLETED_TRIGGER],
        States =
        [
            new("Idle"),
            new("Added")
            {
                When = { On(ADDED_TRIGGER) },
                Clip = new(0.25f) { Pop(1.2f).On(Count) },
                Next = "Idle",
            },
            new("Completed")
            {
                When = { On(COMPLETED_TRIGGER) },
                Clip = new(0.35f) { Pop(1.08f), Pop(1.2f).On(Count) },
                Next = "Idle",
            },
        ],
    };

    public required VexMultipleText statusText { get; init; }

    /// <summary>Holds one background for each level mode.</summary>
    public required SceneObject backgroundParent { get; init; }

    /// <summary>The event's emblem, shown instead of the other icon in levels of a season event.</summary>
    public required SceneObject seasonIcon { get; init; }

    private Animator animator => field ??= Get<Animator>()!;

    /// <summary>Builds the counter for the end of the top bar in reading direction.</summary>
    public static SceneObject Build()
    {
        var text = new VexMultipleText();
        var backgrounds = new SceneObject("Backgrounds");
        var seasonIcon = SeasonDlcSprite.Build(Box.At(20, 22, 66, 68), "SE_Medal");
        foreach (var mode in Mode.OfLevels)
        {
            backgrounds.Add(
                new SceneObject("Card")
                {
                    new Shape(Bodies.Card(mode)),
                    new SceneObject("Icon") { Box.At(26, 28, 56, 56), new Picture("categories", mode.Accent) },
                }
            );
        }

        return new("Found categories")
        {
            Box.At(0, 0, 208, 112),
            new Animator(Animation),
            new CategoryStatusUI
            {
                statusText = text,
                backgroundParent = backgrounds,
                seasonIcon = seasonIcon,
            },
            backgrounds,
            seasonIcon,
            new SceneObject(Count)
            {
                Box.At(86, 0, 110, 112),
                new Label("", TextStyles.Title with { Size = 54 }),
                text,
            },
        };
    }

    public void UpdateCategoryStatus(int remainingCategories, int totalCategories, bool playAnimation)
    {
        // Must be read before SetText replaces it, because the comparison below needs the text
        // shown so far.
        var previous = statusText.text;
        var status = $"{totalCategories - remainingCategories}/{totalCategories}";
        statusText.SetText(status);
        // Repeated updates with the same numbers don't pop. With 5 categories, going from 3 to 2
        // remaining turns "2/5" into "3/5" and fires Added; 0 remaining gives "5/5" and fires
        // Completed.
        if (playAnimation && status != previous)
        {
            animator.Trigger(remainingCategories == 0 ? COMPLETED_TRIGGER : ADDED_TRIGGER);
        }
    }

    /// <summary>Applies the colors of a level mode.</summary>
    public void UpdateBackground(int index)
    {
        var mode = Mode.OfLevels[index];
        var card = backgroundParent.Children[index];
        backgroundParent.EnableChild(index);

        // Reapply the colors, because a season event may have changed them since the counter was built.
        card.Get<Shape>()!.Body = Bodies.Card(mode);
        // The search includes inactive objects, because an earlier call during a season event has
        // hidden this icon.
        var icon = card.Find<Picture>(includeInactive: true)!;
        icon.Tint = mode.Accent;
        seasonIcon.Active = GameManager.Instance.CurrentGameType == GameType.SeasonEvent;
        icon.Object.Active = !seasonIcon.Active;
        statusText.color = mode.Text;
    }

    /// <summary>
    /// Starts and ends at scale 1, so the counter is back at its normal size when Idle, which has
    /// no clip, takes over.
    /// </summary>
    private static Track Pop(float size) => Track.Keyframes(Channel.Scale, (0, 1), (0.4f, size), (1, 1));
}
