using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Shows how an object looked at a point in time, while the object itself keeps changing.</summary>
public sealed class SnapshotGraphic : Graphic
{
    private readonly BranchSnapshot picture;
    private readonly SKRect place;

    private SnapshotGraphic(BranchSnapshot picture, float scale)
    {
        this.picture = picture;
        place = SKRect.Create(
            picture.Corner.X / scale,
            picture.Corner.Y / scale,
            picture.Image.Width / scale,
            picture.Image.Height / scale
        );
    }

    /// <summary>
    /// Creates an object with the current look of another one, for the same place in the same parent. Returns null if
    /// nothing is visible.
    /// </summary>
    public static SceneObject? Create(SceneObject source)
    {
        var scale = source.Stage!.PixelScale;
        if (BranchSnapshot.Take(source, Painter.VisualBoundsOf(source), scale, order: int.MaxValue) is not { } picture)
        {
            return null;
        }

        return new($"{source.Name} before")
        {
            new Box
            {
                Anchor = source.Box.Anchor,
                Position = source.Box.Position,
                Size = source.Box.Size,
            },
            new Group { BlocksPointer = false },
            new SnapshotGraphic(picture, scale),
        };
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box) =>
        canvas.DrawImage(picture.Image, place, new SKSamplingOptions(SKFilterMode.Linear));

    protected internal override SKRect VisualBounds(SKRect box) => place;

    protected override void OnDestroyed() => picture.Dispose();
}
