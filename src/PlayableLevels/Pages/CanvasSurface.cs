using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>The picture behind a canvas of a page, in memory.</summary>
internal sealed class CanvasSurface
{
    /// <summary>So many pixels are made before those of dropped canvases are looked for: the collector doesn't see them.</summary>
    private const long PixelsBetweenCollections = 25_000_000;

    private static long created;

    private SKSurface surface;
    private SKImage? image;
    private SKImage? given;
    private bool isDirty;

    public CanvasSurface(int width, int height)
    {
        surface = Take(width, height);
        Context = new(this);
    }

    public CanvasContext Context { get; private set; }

    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>As it looks now.</summary>
    public SKImage Image => image ??= surface.Snapshot();

    /// <summary>The canvas, to draw on it.</summary>
    public SKCanvas Canvas
    {
        get
        {
            InvalidateImage();
            isDirty = true;
            return surface.Canvas;
        }
    }

    /// <summary>As it looks now, until it is given again; none when it looks as it did the last time.</summary>
    public SKImage? GetSnapshot()
    {
        // Who has touched the canvas need not have changed it: then its picture is the very one that was given last.
        if (!isDirty || Image == given)
        {
            return null;
        }

        given?.Dispose();
        return given = Image;
    }

    /// <summary>
    /// Gives it another size, or the same: either way it is empty afterwards, and its context as new. The former one may still be drawing: a
    /// script can do this while its numbers are read.
    /// </summary>
    public void Resize(int width, int height)
    {
        InvalidateImage();
        surface.Dispose();
        surface = Take(width, height);
        Context = new(this);
    }

    /// <summary>What it looked like is no longer true.</summary>
    public void InvalidateImage()
    {
        if (image != given)
        {
            image?.Dispose();
        }

        image = null;
    }

    private SKSurface Take(int width, int height)
    {
        (Width, Height) = (Math.Max(0, width), Math.Max(0, height));
        var isEmpty = Width == 0 || Height == 0;
        created += (long)Width * Height;
        if (created > PixelsBetweenCollections)
        {
            created = 0;
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }

        return SKSurface.Create(
            new SKImageInfo(isEmpty ? 1 : Width, isEmpty ? 1 : Height, SKColorType.Bgra8888, SKAlphaType.Premul)
        ) ?? throw new InsufficientMemoryException("A canvas is too large");
    }
}
