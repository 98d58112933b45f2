using static Lexora.Engine.Condition;

namespace Lexora.FTUE;

/// <summary>
/// An animated hand with a translucent tile that shows how to swap two words of a row. Hidden while the player drags a
/// tile.
/// </summary>
public sealed class FTUEExtraCategoryGuide
    : Component,
        IEventObserver<WordDragStartedEvent>,
        IEventObserver<WordDragEndedEvent>
{
    private const string SHOW = "Show";
    private const string HIDE = "Hide";

    /// <summary>Distance from the center of the dragged tile down to the fingertip of the drawn hand.</summary>
    private const float Grip = 40;

    private static readonly AnimationStateMachine StateMachine = new()
    {
        Triggers = [HIDE],
        States =
        [
            new(SHOW) { Clip = new(0.3f) { Track.Fade(0, 1) } },
            new("Loop") { Clip = new(0.15f) { Track.Fade(0, 1) } },
            new("Dragging") { Clip = new(0.15f) { Track.Fade(1, 0) } },
            new(HIDE)
            {
                When = { On(HIDE) },
                Clip = new(0.2f) { Track.Fade(1, 0), { 0.2f, nameof(HideAnimationCompleted) } },
            },
        ],
    };

    private readonly SceneObject spotlight = Spotlight.Build(1, glowing: 1);
    private readonly SceneObject hand;
    private readonly SceneObject dragTileParent = new("Tile")
    {
        Box.Square(0, y: Grip),
        new Group { Alpha = 0.8f },
        new Shape(Bodies.Tile(SurfaceStyle.Target).Lift()),
    };
    private readonly Label tileText = new("", TextStyles.Word);
    private readonly Picture tileImage = new();

    private FTUEExtraCategoryGuide() => hand = GuidingHand.Build(dragTileParent);

    /// <summary>Raised with the row's index when the row is complete and the guide has faded out.</summary>
    public event Action<int>? OnGuideCompleted;

    public int rowIndex { get; private set; }

    /// <summary>Outline of the row that the guide explains.</summary>
    public Cutout Row => BoardTutorial.GetRow(rowIndex);

    private static WordManager Board => WordManager.Instance;

    public static SceneObject Build()
    {
        var guide = new FTUEExtraCategoryGuide();
        guide.dragTileParent.Add(new SceneObject("Word") { Box.Stretch(17, 26, 17, 36), guide.tileText });
        guide.dragTileParent.Add(new SceneObject("Picture") { Box.Stretch(50, 30, 50, 40), guide.tileImage });
        return new("Guide")
        {
            guide,
            new Group(),
            new Animator(StateMachine) { Clock = Time.Unscaled },
            guide.spotlight,
            guide.hand,
        };
    }

    /// <summary>Index of the first incomplete row at or after the given one, or -1.</summary>
    public static int UnfinishedRow(int from) =>
        Enumerable
            .Range(from, Math.Max(0, Board.Grid.VisibleRows - from))
            .Where(static row => !Board.IsRowRevealed(row))
            .DefaultIfEmpty(-1)
            .First();

    public void Setup(int row)
    {
        rowIndex = row;
        Object.Active = true;
        Get<Animator>()!.CrossFade(SHOW, 0.1f);
        UpdateLayout();
    }

    public void UpdateLayout()
    {
        var words = Board.GetWordsAtRow(rowIndex, Board.Grid.VisibleColumns);
        var word = words[0];
        var target = words[^1];
        var icon = word.IsPictureCategory ? Board.GetEmojiSprite(word.WordText) ?? "" : "";
        tileText.Style = TextStyles.WordFor(word.WordText);
        tileText.Text = icon.Length > 0 ? "" : word.WordText;
        tileImage.Name = icon;
        var from = word.Box.CanvasRect;
        var to = target.Box.CanvasRect;
        dragTileParent.Box.Size = word.Box.Size;
        dragTileParent.Box.Scale = new(from.Width / word.Box.Width);
        spotlight.Get<Spotlight>()!.Highlight(Row);
        hand.Get<GuidingHand>()!.Show(new(from.MidX, from.MidY + Grip), new(to.MidX, to.MidY + Grip));
    }

    public void OnNotify(WordDragStartedEvent started) => Get<Animator>()!.CrossFade("Dragging", 0.1f);

    public void OnNotify(WordDragEndedEvent ended)
    {
        if (!ended.wasSuccessfulDrop)
        {
            Get<Animator>()!.CrossFade("Loop", 0.1f);
        }
    }

    public void Hide() => Get<Animator>()!.Trigger(HIDE);

    private void HideAnimationCompleted() => OnGuideCompleted?.Invoke(rowIndex);
}
