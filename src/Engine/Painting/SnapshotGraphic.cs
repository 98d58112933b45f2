using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Shows what an object has looked like while the object itself goes on.</summary>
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

    /// <summary>An object with the present look of another one, for the same place in the same parent. None when there is nothing to see.</summary>
    public static SceneObject? Create(SceneObject seen)
    {
        var scale = seen.Stage!.PixelScale;
        if (BranchSnapshot.Take(seen, Painter.VisualBoundsOf(seen), scale, order: int.MaxValue) is not { } picture)
        {
            return null;
        }

        return new($"{seen.Name} before")
        {
            new Box
            {
                Anchor = seen.Box.Anchor,
                Position = seen.Box.Position,
                Size = seen.Box.Size,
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
