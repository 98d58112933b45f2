/*
 * Builds the scene tree of a tile and connects it to the WordItem component. Build creates the
 * parts first and then hands the same instances to both the WordItem and the tree, so the
 * component works on the objects in the scene. It sets no word data, which a tile only gets from
 * Initialize.
 */
namespace Lexora.Gameplay;

public sealed partial class WordItem
{
    private readonly TileFace face;

    /// <summary>
    /// Private, so only this class can create a tile. Build passes in the same face that it adds to
    /// the tree.
    /// </summary>
    private WordItem(TileFace face) => this.face = face;

    public required WordItemColoredText wordText { get; init; }

    public required WordItemColoredImage icon { get; init; }

    public required WordIconTooltip wordIconTooltip { get; init; }

    public required WordItemGlue glue { get; init; }

    public required BoardsView boardsView { get; init; }

    public required ScrewdriverView screwdriverView { get; init; }

    /// <summary>Builds a tile for a level type. The caller sets its size.</summary>
    public static SceneObject Build(LevelType levelType)
    {
        var text = new WordItemColoredText();
        var picture = new WordItemColoredImage();
        var tooltip = WordIconTooltip.Build();
        // WordItemGlue looks up the face on the parent of its own object, so the Glue object must
        // stay a direct child of the object that holds the face.
        var glue = new WordItemGlue();
        var boards = new BoardsView();
        var screwdriver = ScrewdriverView.Build();
        var word = new SceneObject("Word")
        {
            Box.Stretch(12, 26, 12, 36),
            new Group(),
            new Label("", TextStyles.Word),
            text,
        };

        // Make pictures smaller than emoji, to leave room for their frame.
        var part = levelType == LevelType.Emoji ? 0.54f : 0.5f;
        var icon = new SceneObject("Icon")
        {
            new Box
            {
                // Centers the icon in its parent: 0.54 gives anchors from 0.23 to 0.77 on both
                // axes, and 0.5 gives 0.25 to 0.75.
                Anchor = new(new((1 - part) / 2), new((1 + part) / 2), new(0.5f)),
                Position = DefaultWordPosition,
            },
            new Group(),
            new Picture(),
            picture,
        };
        var face = new TileFace { Contents = [word, icon] };
        return new("Word")
        {
            Box.Sized(236, 200),
            new Group(),
            new BitmapCache(),
            new Animator(TileAnimation.StateMachine),
            new WordItem(face)
            {
                levelType = levelType,
                wordText = text,
                icon = picture,
                wordIconTooltip = tooltip.Get<WordIconTooltip>()!,
                glue = glue,
                boardsView = boards,
                screwdriverView = screwdriver.Get<ScrewdriverView>()!,
            },
            new SceneObject("Tile")
            {
                face,
                word,
                icon,
                tooltip,
                new SceneObject("Glue") { glue },
                screwdriver,
                new SceneObject("Planks") { boards },
            },
        };
    }
}
