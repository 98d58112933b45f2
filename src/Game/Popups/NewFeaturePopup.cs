namespace Lexora.Popups;

/// <summary>Introduces something new in the game, shown as it will look on the board.</summary>
public abstract partial class NewFeaturePopup : PopUp
{
    private const float HeadHeight = 470;

    private static readonly Vector2 TileSize = new(236, 200);

    private readonly List<Label> words = [];

    /// <summary>What it says: the names of texts, or the words.</summary>
    protected Caption Title { get; private set; } = null!;

    protected Caption Text { get; private set; } = null!;

    /// <summary>What its button says: what comes next.</summary>
    protected virtual string NextStep => LocallyKeys.CONTINUE;

    /// <param name="things">Tiles and what lies on them, in the middle of the scenery.</param>
    protected SceneObject WithFeature(Mode mode, string title, string text, params SceneObject[] things)
    {
        var stage = new SceneObject("Things") { Box.Sized(900, 200, y: 20) };
        Array.ForEach(things, stage.Add);
        var (heading, paragraph) = (Card.Title(title, 590), Card.Text(text, 730, lines: 3));
        (Title, Text) = (heading.Get<Caption>()!, paragraph.Get<Caption>()!);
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

    /// <summary>A tile as on the board, with a word that gives no answer away.</summary>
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
        var known = ExampleFoundRow.Words;
        foreach (var (place, label) in words.Index())
        {
            label.Text = known[place % known.Count];
        }
    }
}
