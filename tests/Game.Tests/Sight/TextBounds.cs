/*
 * Finds the ink of a text by drawing it at half size into an alpha-only bitmap and searching the
 * rows for pixels that are opaque enough. Of looks up the result by text, style and box size,
 * calls Measure only if it is missing, and then moves the rectangle to the label's place on the
 * canvas.
 */
namespace Lexora.Game.Tests.Sight;

/// <summary>Measures the area that the letters of a text cover.</summary>
internal static class TextBounds
{
    /// <summary>
    /// Relative to the layout's origin, so a label that only moves reuses its entry.
    /// </summary>
    private static readonly Dictionary<(string Text, TextStyle Style, SKSize Room), SKRect> Inks = [];

    /// <summary>
    /// The exact bounds of the drawn letters on the canvas, without the space that the font reserves around them.
    /// </summary>
    public static SKRect Of(Label label)
    {
        var box = label.Box.DrawingRect;
        var key = (label.Text, label.Style, box.Size);
        if (!Inks.TryGetValue(key, out var ink))
        {
            Inks[key] = ink = Measure(TextLayout.GetOrCreate(label.Text, label.Style, box.Size));
        }

        var matrix = label.Box.ToCanvasMatrix;
        // A copy of the struct, so the offset doesn't change the cached value.
        var local = ink;
        local.Offset(box.Left, box.Top);
        var one = Vector2.Transform(new(local.Left, local.Top), matrix);
        var other = Vector2.Transform(new(local.Right, local.Bottom), matrix);
        // Sorts the corners again, because a mirroring matrix swaps them.
        return new(
            Math.Min(one.X, other.X),
            Math.Min(one.Y, other.Y),
            Math.Max(one.X, other.X),
            Math.Max(one.Y, other.Y)
        );
    }

    private static SKRect Measure(TextLayout layout)
    {
        const float Scale = 0.5f;
        // The margin catches strokes that reach beyond the layout's bounds.
        var bounds = SKRect.Inflate(layout.Bounds, 4, 4);
        using var picture = new SKBitmap(
            new SKImageInfo(
                Math.Max(1, (int)(bounds.Width * Scale)),
                Math.Max(1, (int)(bounds.Height * Scale)),
                SKColorType.Alpha8
            )
        );
        using (var canvas = new SKCanvas(picture))
        {
            canvas.Clear();
            canvas.Scale(Scale);
            canvas.Translate(-bounds.Left, -bounds.Top);
            using var paint = new SKPaint { Color = SKColors.Black };
            layout.Draw(canvas, 0, 0, paint);
        }

        var pixels = picture.GetPixelSpan();
        // Starts inside out: if no pixel exceeds 60, left stays at least as large as right and the
        // result is empty.
        var left = picture.Width;
        var top = picture.Height;
        var right = 0;
        var bottom = 0;
        for (var y = 0; y < picture.Height; y++)
        {
            var row = pixels.Slice(y * picture.RowBytes, picture.Width);
            var first = row.IndexOfAnyExceptInRange((byte)0, (byte)60);
            if (first >= 0)
            {
                left = Math.Min(left, first);
                right = Math.Max(right, row.LastIndexOfAnyExceptInRange((byte)0, (byte)60) + 1);
                top = Math.Min(top, y);
                bottom = y + 1;
            }
        }

        // Undoes scale and shift: with bounds.Left at -4, column 10 becomes -4 + 10 / 0.5 = 16.
        return left >= right
            ? SKRect.Empty
            : new(
                bounds.Left + (left / Scale),
                bounds.Top + (top / Scale),
                bounds.Left + (right / Scale),
                bounds.Top + (bottom / Scale)
            );
    }
}
