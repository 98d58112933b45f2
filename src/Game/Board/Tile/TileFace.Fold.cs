namespace Lexora.Gameplay;

/// <content>When its row is finished, a tile folds into a flat chip on the strip. The word moves along and is never stretched.</content>
internal sealed partial class TileFace
{
    private const float ChipCorner = 24;
    private const float ChipMargin = 4;

    private SKRect? chip;
    private SKColor chipColor;
    private float fold = 1;

    /// <summary>The word and the picture.</summary>
    public required IReadOnlyList<SceneObject> Contents { get; init; }

    /// <summary>How far the tile has folded, if it folds at all.</summary>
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

    /// <summary>The slab stays until the strip has come in below it.</summary>
    private float SlabAlpha => Math.Min(1, 5 * (1 - EffectiveFold));

    /// <summary>Folds the tile into a chip, given in the frame in which it draws; without one it is a tile again.</summary>
    public void SetChip(SKRect? newChip, SKColor color = default)
    {
        (chip, chipColor) = (newChip, color);
        PlaceContents();
        OnChanged();
    }

    private void PlaceContents()
    {
        var box = Box.DrawingRect;
        var target = chip ?? box;
        foreach (var content in Contents)
        {
            var place = content.Box;
            var height = content.Get<Label>()?.TextSize.Height ?? Math.Min(place.Width, place.Height);
            var scale = Math.Min(
                TextStyles.Chip.Size / TextStyles.Word.Size,
                (target.Height - 2 * ChipMargin) / height
            );
            place.Scale = Vector2.Lerp(Vector2.One, new(scale), EffectiveFold);
            place.Offset =
                new Vector2(target.MidX - box.MidX, box.MidY - look.Body.Depth / 2 - target.MidY) * EffectiveFold;
        }
    }

    private void DrawChip(SKCanvas canvas, SKRect box)
    {
        if (chip is not { } target || fold <= 0)
        {
            return;
        }

        float Between(float from, float to) => from + (to - from) * fold;
        var (left, top) = (Between(box.Left, target.Left), Between(box.Top, target.Top));
        var shape = new SKRect(left, top, Between(box.Right, target.Right), Between(box.Bottom, target.Bottom));
        Bodies
            .Flat(chipColor.Fade(Math.Min(1, 2 * fold)), Between(TileLook.Corner(box), ChipCorner))
            .Draw(canvas, shape);
    }
}
