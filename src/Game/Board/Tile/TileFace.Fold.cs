namespace Lexora.Gameplay;

/// <content>
/// The transition of a tile in a completed row into a small flat chip on the category strip. The word moves and shrinks
/// with it, but is never distorted.
/// </content>
internal sealed partial class TileFace
{
    private const float ChipCorner = 24;

    /// <summary>Minimum space above and below a word, relative to the height of the chip.</summary>
    private const float ChipMargin = 0.04f;

    /// <summary>
    /// <see cref="ChipMargin"/> for Arabic and Hindi, whose marks extend beyond the height of a line.
    /// </summary>
    private const float CaselessChipMargin = 0.08f;

    /// <summary>
    /// <see cref="ChipMargin"/> for pictures. They are drawn slightly larger than their box, and take 80% of the height.
    /// </summary>
    private const float PictureChipMargin = 0.13f;

    /// <summary>
    /// Font size of Arabic and Hindi words. Larger words would look larger than the name of their category.
    /// </summary>
    private const float CaselessChipSize = 52;

    /// <summary>Minimum space below a word that moves down to make room for a symbol.</summary>
    private const float WordMargin = 8;

    private SKRect? chip;
    private SKColor chipColor;
    private float fold = 1;

    /// <summary>The scene objects of the word and the picture.</summary>
    public required IReadOnlyList<SceneObject> Contents { get; init; }

    /// <summary>
    /// Progress of the transition from a tile (0) to a chip (1). Has no effect until <see cref="SetChip"/> is called.
    /// </summary>
    public float Fold
    {
        get => fold;
        set
        {
            Set(ref fold, value);
            PlaceContents();
        }
    }

    private float EffectiveFold => chip == null ? 0 : fold;

    /// <summary>Opacity of the tile. It stays opaque until the category strip is below it.</summary>
    private float SlabAlpha => Math.Min(1, 5 * (1 - EffectiveFold));

    /// <summary>
    /// Sets the color of the chip that the tile turns into, and its area in drawing coordinates. Null restores the
    /// tile.
    /// </summary>
    public void SetChip(SKRect? newChip, SKColor color = default)
    {
        chip = newChip;
        chipColor = color;
        PlaceContents();
        OnChanged();
    }

    private void PlaceContents()
    {
        var box = Box.DrawingRect;
        var target = chip ?? box;
        foreach (var content in Contents)
        {
            var contentBox = content.Box;
            var label = content.Get<Label>();
            var height = label?.TextSize.Height ?? Math.Min(contentBox.Width, contentBox.Height);
            var chipScale = TextStyles.Chip.Size / TextStyles.Word.Size;
            var (margin, maxScale) =
                label == null ? (PictureChipMargin, chipScale)
                : TextStyles.IsCaseless(label.Text) ? (CaselessChipMargin, CaselessChipSize / label.Style.Size)
                : (ChipMargin, chipScale);
            var scale = Math.Min(maxScale, (1 - 2 * margin) * target.Height / height);
            var (tileScale, drop) = label == null ? (1, 0) : AvoidSymbols(label, box);
            contentBox.Scale = Vector2.Lerp(new(tileScale), new(scale), EffectiveFold);
            contentBox.Offset = Vector2.Lerp(
                new(0, -drop),
                new(target.MidX - box.MidX, box.MidY - look.Body.Depth / 2 - target.MidY),
                EffectiveFold
            );
        }
    }

    /// <summary>
    /// Returns the scale and the distance by which a word has to move down, so that the symbols at the tile's corners
    /// don't cover any of its letters. In Arabic, a covered dot would turn a letter into another one.
    /// </summary>
    private (float Scale, float Drop) AvoidSymbols(Label label, SKRect box)
    {
        var text = label.TextSize;
        var top = box.Top + look.SymbolSize;
        var middle = box.MidY - label.Box.Position.Y;
        if (text.Width < box.Width - (2 * look.SymbolSize) || middle - (text.Height / 2) >= top)
        {
            return (1, 0);
        }

        var bottom = box.Bottom - look.Body.Depth - WordMargin;
        var scale = Math.Min(1, (bottom - top) / text.Height);
        return (scale, top + (scale * text.Height / 2) - middle);
    }

    private void DrawChip(SKCanvas canvas, SKRect box)
    {
        if (chip is not { } target || fold <= 0)
        {
            return;
        }

        float Between(float from, float to) => from + (to - from) * fold;
        var shape = new SKRect(
            Between(box.Left, target.Left),
            Between(box.Top, target.Top),
            Between(box.Right, target.Right),
            Between(box.Bottom, target.Bottom)
        );
        Bodies
            .Flat(chipColor.Fade(Math.Min(1, 2 * fold)), Between(TileLook.Corner(box), ChipCorner))
            .Draw(canvas, shape);
    }
}
