namespace Lexora.Popups;

/// <summary>Base class of popups that introduce a new feature and show how it looks on the board.</summary>
public abstract partial class NewFeaturePopup : PopUp
{
    private const float HeadHeight = 470;

    private static readonly Vector2 TileSize = new(236, 200);

    private readonly List<Label> words = [];

    protected Caption Title { get; private set; } = null!;

    protected Caption Text { get; private set; } = null!;

    /// <summary>Text key of the button.</summary>
    protected virtual string NextStep => LocallyKeys.CONTINUE;

    /// <param name="items">Tiles and other objects that illustrate the feature at the top of the card.</param>
    protected SceneObject WithFeature(Mode mode, string title, string text, params SceneObject[] items)
    {
        var stage = new SceneObject("Things") { Box.Sized(900, 200, y: 20) };
        Array.ForEach(items, stage.Add);
        var heading = Card.Title(title, 590);
        var paragraph = Card.Text(text, 730, lines: 3);
        Title = heading.Get<Caption>()!;
        Text = paragraph.Get<Caption>()!;
        return BuildTree(
            Card.Build(
                1100,
                Card.Header(mode, HeadHeight, stage),
                Pill.Tag(Box.Sized(0, 56, Anchor.Top, 0, 28 - HeadHeight), LexoraKeys.NEW),
                heading,
                paragraph,
                Card.MainButton(NextStep, Close)
            )
        );
    }

    /// <summary>Builds a tile with the next word of <see cref="ExampleFoundRow"/>.</summary>
    protected SceneObject Tile(float x, Body? body = null, float up = 0)
    {
        var word = new Label("", TextStyles.Word);
        words.Add(word);
        return new("Tile")
        {
            Box.Sized(TileSize.X, TileSize.Y, x: x),
            new Shape(body ?? Bodies.Tile(SurfaceStyle.Porcelain)),
            new SceneObject("Word") { Box.Stretch(17, 26 - up, 17, 36 + up), word },
        };
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        var exampleWords = ExampleFoundRow.Words;
        foreach (var (index, label) in words.Index())
        {
            label.Text = exampleWords[index % exampleWords.Count];
        }
    }
}
