using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Shows what an object has looked like while the object itself goes on.</summary>
public sealed class Afterimage : Graphic
{
    private readonly SKImage picture;
    private readonly SKRect place;

    private Afterimage(SKImage picture, SKRect place) => (this.picture, this.place) = (picture, place);

    /// <summary>An object with the present look of another one, for the same place in the same parent. None when there is nothing to see.</summary>
    public static SceneObject? Of(SceneObject seen)
    {
        var scale = seen.Stage!.PixelScale;
        if (Painter.Photograph(seen, scale, out var corner) is not { } picture)
        {
            return null;
        }

        var place = SKRect.Create(corner.X / scale, corner.Y / scale, picture.Width / scale, picture.Height / scale);
        return new($"{seen.Name} before")
        {
            new Box { Anchor = seen.Box.Anchor, Position = seen.Box.Position, Size = seen.Box.Size },
            new Group { BlocksPointer = false },
            new Afterimage(picture, place),
        };
    }

    protected internal override void Draw(SKCanvas canvas, SKRect box) =>
        canvas.DrawImage(picture, place, new SKSamplingOptions(SKFilterMode.Linear));

    protected internal override SKRect Ink(SKRect box) => place;

    protected override void OnDestroyed() => picture.Dispose();
}
