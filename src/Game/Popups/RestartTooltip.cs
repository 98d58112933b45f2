using static Lexora.Engine.Condition;

namespace Lexora.Popups;

/// <summary>
/// Asks the player to press a button again before it discards progress or hints. Pressing any other button cancels the
/// question.
/// </summary>
public sealed class RestartTooltip : Component
{
    private const string SHOW = "Show";
    private const string HIDE = "Hide";

    private const float MaxLineWidth = 520;

    private static readonly Vector2 Margin = new(64, 40);

    private static readonly TextStyle Question = TextStyles.Row with
    {
        Size = 42,
        Fill = Palette.Paper,
        Align = SKTextAlign.Center,
        MaxLines = 2,
        IsBalanced = true,
    };

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [SHOW, HIDE],
        States =
        [
            new("Hidden")
            {
                When = { On(HIDE) },
                Blend = 0.15f,
                Clip = new(0) { Track.Fade(0, 0) },
            },
            new("Shown")
            {
                When = { On(SHOW) },
                Clip = new(0.25f) { Track.Fade(0, 1, end: 0.3f), Track.Scale(0.8f, 1, Ease.OutBack) },
            },
        ],
    };

    private readonly Animator animator = new(StateMachine) { Clock = Time.Unscaled };
    private readonly SceneObject text = Caption.Build(Box.Stretch(), "", Question);
    private readonly IReadOnlyList<Button> buttons;
    private readonly LayoutUpdater layoutUpdater;
    private readonly PressBurst burst = new();
    private IReadOnlyList<OrreryButton> others = [];
    private Button? pendingButton;

    private RestartTooltip(IEnumerable<SceneObject> buttons)
    {
        this.buttons = [.. buttons.Select(static button => button.Get<Button>()!)];
        layoutUpdater = new(this, UpdatePosition);
    }

    /// <summary>Text key of the question before a restart. It mentions lost hints if there are any.</summary>
    public static string RestartQuestion =>
        SaveManager.Instance.HasHintedWords(GameMode.Current.LevelInPlay, GameManager.Instance.CurrentGameType)
            ? LexoraKeys.RESTART_LOSES_HINTS
            : LocallyKeys.RESTART_DESCRIPTION;

    public bool IsVisible
    {
        get;
        private set
        {
            field = value;
            if (SmallPrint is { } print)
            {
                print.Alpha = value ? 0 : 1;
                print.Interactable = !value;
            }
        }
    }

    private Group? SmallPrint { get; init; }

    /// <summary>Builds the tooltip. Add it above the popup's other content.</summary>
    /// <param name="buttons">Buttons that need a second press.</param>
    /// <param name="smallPrint">A group of small texts to hide while the tooltip is visible.</param>
    public static SceneObject Build(IEnumerable<SceneObject> buttons, Group? smallPrint = null)
    {
        var tooltip = new RestartTooltip(buttons) { SmallPrint = smallPrint };
        var bubble = Bubble.Build(Box.Square(0), Palette.Ink, tooltip.text);
        bubble.Add(tooltip);
        bubble.Add(tooltip.animator);
        return bubble;
    }

    /// <summary>
    /// Returns whether the player has confirmed the question with another press of the button. The first press shows the
    /// question. Quick presses right after it are ignored, because they belong to a double or triple click.
    /// </summary>
    /// <param name="question">Text key of the question.</param>
    public bool TryConfirm(Button button, string question)
    {
        if (IsVisible && pendingButton == button)
        {
            return !burst.Continue();
        }

        Hide();
        pendingButton = button;
        burst.Start();
        button.IsHighlighted = true;
        text.Get<Caption>()!.Words = question;
        var words = TextLayout.Measure(text.Get<Label>()!.Text, Question, MaxLineWidth);
        Box.Size = new Vector2(words.Width, words.Height) + Margin;
        Show();
        UpdatePosition();
        return false;
    }

    public void Show()
    {
        IsVisible = true;
        animator.Trigger(SHOW);
    }

    public void Hide()
    {
        if (IsVisible)
        {
            IsVisible = false;
            pendingButton?.IsHighlighted = false;
            animator.Trigger(HIDE);
        }
    }

    protected override void OnEnabled()
    {
        IsVisible = false;
        layoutUpdater.Start();
        others = [.. Object.Parent!.FindAll<OrreryButton>(includeInactive: true).Except(buttons)];
        foreach (var other in others)
        {
            Subscribe(Hide, on => other.OnClicked += on, off => other.OnClicked -= off);
        }
    }

    protected override void OnDisabled()
    {
        layoutUpdater.Stop();
        pendingButton?.IsHighlighted = false;
    }

    /// <summary>Places the tooltip next to its button. Called again whenever the layout changes.</summary>
    private void UpdatePosition()
    {
        if (IsVisible && pendingButton is { } button)
        {
            Get<Bubble>()!
                .PointAt(
                    button.Box.CanvasRect,
                    [
                        .. others
                            .Concat(buttons)
                            .Where(other =>
                                other != button
                                && other.IsActiveAndEnabled
                                && (SmallPrint == null || other.Get<Group>() != SmallPrint)
                            )
                            .Select(static other => other.Box.CanvasRect),
                    ]
                );
        }
    }
}
