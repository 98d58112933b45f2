/*
 * Fades a card with either the general title or a season level number in and out above the board.
 * The public methods only choose a mode; the setter of Shown switches the matching text on and
 * fires the animator's triggers. Enabling the component returns it to the hidden state, so a title
 * must be requested after that.
 */
using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <summary>
/// The title above the board, shown in the first levels and in season events if moves aren't limited.
/// </summary>
public sealed class GameplayTitleView : Component
{
    private const string SHOW_TRIGGER = "Show";
    private const string HIDE_TRIGGER = "Hide";
    private const string SEASON_LEVEL_KEY = LexoraKeys.SEASON_EVENT_LEVEL_NO;

    private static readonly TextStyle Text = TextStyles.Title with { Size = 54 };

    /// <summary>
    /// Leaving can only be entered from Shown and leads back to Hidden after 0.18 seconds, so
    /// hiding a title that isn't visible plays no fade.
    /// </summary>
    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [SHOW_TRIGGER, HIDE_TRIGGER],
        States =
        [
            new("Hidden"),
            new("Shown")
            {
                When = { On(SHOW_TRIGGER) },
                Clip = new(0.3f) { Track.Fade(0, 1), Track.Move(new(0, 20), Vector2.Zero, Ease.OutBack) },
            },
            new("Leaving")
            {
                From = ["Shown"],
                When = { On(HIDE_TRIGGER) },
                Clip = new(0.18f) { Track.Fade(1, 0) },
                Next = "Hidden",
            },
        ],
    };

    private readonly Animator animator = new(StateMachine);
    private readonly Shape card = new(Bodies.Card(Mode.Normal));
    private readonly SceneObject titleSection = new("Title")
    {
        new LocallyTmpText { locallyKey = LocallyKeys.GAMEPLAY_TITLE, Style = Text },
    };
    private readonly LocallyAlphaNumericText seasonLevelText = new();
    private readonly SceneObject seasonLevelSection;

    /// <summary>
    /// The section is created here because a field initializer can't refer to another instance
    /// field, in this case seasonLevelText.
    /// </summary>
    private GameplayTitleView() => seasonLevelSection = new("Season level") { new Label("", Text), seasonLevelText };

    private GameplayTitleMode Shown
    {
        get;
        set
        {
            // Asking for the mode already shown doesn't replay the animation.
            if (field == value)
            {
                return;
            }

            field = value;
            if (value == GameplayTitleMode.None)
            {
                // Both sections keep their state here, so the text remains readable while the card
                // fades out.
                animator.Reset(SHOW_TRIGGER);
                animator.Trigger(HIDE_TRIGGER);
                return;
            }

            titleSection.Active = value == GameplayTitleMode.Title;
            seasonLevelSection.Active = value == GameplayTitleMode.SeasonLevel;
            // Withdraws a hide request that is still pending, so that it can't remove the title
            // that is about to appear.
            animator.Reset(HIDE_TRIGGER);
            animator.Trigger(SHOW_TRIGGER);
        }
    }

    public static SceneObject Build()
    {
        // The group starts with an alpha of 0 because the Hidden state has no clip that would make
        // the card invisible.
        var view = new GameplayTitleView();
        return new("Title")
        {
            TopUIView.Middle,
            new Group { Alpha = 0, BlocksPointer = false },
            new BitmapCache(),
            view.animator,
            view,
            view.card,
            new SceneObject("Text") { Box.Stretch(36, 0, 36, 0), view.titleSection, view.seasonLevelSection },
        };
    }

    public void ShowTitle() => Shown = GameplayTitleMode.Title;

    public void ShowSeasonLevel(int levelIndex)
    {
        // Set outside the setter, so going from season level 5 to 6 updates the number even though
        // the mode stays the same.
        seasonLevelText.SetTextByKeyInt(SEASON_LEVEL_KEY, levelIndex);
        Shown = GameplayTitleMode.SeasonLevel;
    }

    public void Hide() => Shown = GameplayTitleMode.None;

    /// <summary>Applies the colors of a level type.</summary>
    public void ApplyTheme(Mode mode)
    {
        card.Body = Bodies.Card(mode);
        // Includes inactive labels, because a section that is switched off would otherwise appear
        // later in the old color.
        foreach (var text in Object.FindAll<Label>(includeInactive: true))
        {
            text.Style = Text with { Fill = mode.Text };
        }
    }

    protected override void OnEnabled()
    {
        // Without this reset, a screen closed with a title and reopened with the same one would be
        // stopped by the equality check in Shown. Rebind comes second because the assignment may
        // fire the hide trigger.
        Shown = GameplayTitleMode.None;
        animator.Rebind();
    }
}
