using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Shows what an object has looked like while the object itself goes on.</summary>
public sealed class Afterimage : Graphic
{
    private readonly Photograph picture;
    private readonly SKRect place;

    private Afterimage(Photograph picture, float scale)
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
    public static SceneObject? Of(SceneObject seen)
    {
        var scale = seen.Stage!.PixelScale;
        if (Photograph.Take(seen, Painter.InkOf(seen), scale, order: int.MaxValue) is not { } picture)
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
            new Afterimage(picture, scale),
        };
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box) =>
        canvas.DrawImage(picture.Image, place, new SKSamplingOptions(SKFilterMode.Linear));

    protected internal override SKRect Ink(SKRect box) => place;

    protected override void OnDestroyed() => picture.Dispose();
}
