using static Lexora.Engine.Condition;

namespace Lexora.UI;

/// <summary>
/// The bar above the board. Contains the pause button, the remaining moves or a title, and the number of found
/// categories. If the bar is next to the board instead, the moves or the title are on a second line.
/// </summary>
public sealed class TopUIView : Component
{
    private const string MISTAKE_ANIMATION_TRIGGER = "Mistake";

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [MISTAKE_ANIMATION_TRIGGER],
        States =
        [
            new("Rest"),
            new("Mistake")
            {
                When = { On(MISTAKE_ANIMATION_TRIGGER) },
                Clip = new(0.25f)
                {
                    Track.Keyframes(Channel.OffsetX, (0, 0), (0.2f, 8), (0.5f, -8), (0.8f, 8), (1, 0)),
                },
            },
        ],
    };

    private const float Height = 112;
    private const float Width = 1016;
    private const float Gap = 16;

    /// <summary>Width of the bar next to the board.</summary>
    internal const float ColumnWidth = 664;

    private readonly SceneObject pause;
    private readonly SceneObject found = CategoryStatusUI.Build();
    private readonly SceneObject[] middle = [GameplayTitleView.Build(), EnergyTopUIView.Build()];

    private TopUIView(Action pause)
    {
        this.pause = PauseButton.Build(pause);

        // Let the first arrow key select this harmless button. Otherwise Enter would use up a hint.
        this.pause.Get<OrreryButton>()!.IsInitialSelection = true;
    }

    /// <summary>The box in the middle of the bar, which contains the remaining moves or a title.</summary>
    internal static Box Middle => Box.At(0, 0, ColumnWidth, Height);

    public static SceneObject Build(Action pause)
    {
        var view = new TopUIView(pause);
        var bar = new SceneObject("Top bar")
        {
            Box.Sized(Width, Height),
            new Group(),
            new BitmapCache(),
            view,
            new Animator(StateMachine),
            view.pause,
        };
        Array.ForEach(view.middle, bar.Add);
        bar.Add(view.found);
        return bar;
    }

    /// <summary>Arranges the bar in one line above a board of this width.</summary>
    public void ArrangeInLine(float boardWidth)
    {
        Box.Size = new(Math.Max(Width, boardWidth), Height);
        Arrange(middleWidth: Box.Size.X - Height - found.Box.Size.X - 2 * Gap, isColumn: false);
    }

    /// <summary>Arranges the bar in two lines, for windows in which it is next to the board.</summary>
    public void ArrangeInColumn()
    {
        Box.Size = new(ColumnWidth, 2 * Height + Gap);
        Arrange(ColumnWidth, isColumn: true);
    }

    private void Arrange(float middleWidth, bool isColumn)
    {
        Place(pause, 0, 0);
        Place(found, Box.Size.X - found.Box.Size.X, 0);
        foreach (var card in middle)
        {
            card.Box.Size = new(middleWidth, Height);
            Place(card, isColumn ? 0 : Height + Gap, isColumn ? Height + Gap : 0);
        }
    }

    /// <param name="start">Distance from the start of the bar in reading direction.</param>
    private void Place(SceneObject card, float start, float top)
    {
        var center = start + (card.Box.Size.X / 2);
        card.Box.Position = new(Locally.IsRightToLeft ? Box.Size.X - center : center, -top - (card.Box.Size.Y / 2));
    }
}
