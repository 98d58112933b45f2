using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>The pixels of a canvas element.</summary>
internal sealed class CanvasSurface
{
    /// <summary>
    /// After this many pixels were created, the garbage collector is started explicitly. It doesn't know how much
    /// native memory unused canvases hold.
    /// </summary>
    private const long PixelsBetweenCollections = 25_000_000;

    private static long createdPixels;

    private SKSurface surface;
    private SKImage? image;
    private SKImage? lastSnapshot;
    private bool isDirty;

    public CanvasSurface(int width, int height)
    {
        surface = CreateSurface(width, height);
        Context = new(this);
    }

    public CanvasContext Context { get; private set; }

    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>The current content.</summary>
    public SKImage Image => image ??= surface.Snapshot();

    /// <summary>The canvas for drawing. Getting it marks the content as changed.</summary>
    public SKCanvas Canvas
    {
        get
        {
            InvalidateImage();
            isDirty = true;
            return surface.Canvas;
        }
    }

    /// <summary>
    /// Returns the current content, or null if it hasn't changed since the last call. The returned image is disposed
    /// when a later call returns a new one.
    /// </summary>
    public SKImage? GetSnapshot()
    {
        // Also compare the images, because Skia returns the same image again if nothing was drawn since the last
        // snapshot.
        if (!isDirty || Image == lastSnapshot)
        {
            return null;
        }

        lastSnapshot?.Dispose();
        lastSnapshot = Image;
        return lastSnapshot;
    }

    /// <summary>
    /// Changes the size. As in browsers, that clears the canvas and resets its context, even if the size stays the
    /// same. The context is replaced, because a script can resize the canvas while a drawing call converts its
    /// arguments.
    /// </summary>
    public void Resize(int width, int height)
    {
        InvalidateImage();
        surface.Dispose();
        surface = CreateSurface(width, height);
        Context = new(this);
    }

    /// <summary>Discards the cached image after the content has changed.</summary>
    public void InvalidateImage()
    {
        if (image != lastSnapshot)
        {
            image?.Dispose();
        }

        image = null;
    }

    private SKSurface CreateSurface(int width, int height)
    {
        Width = Math.Max(0, width);
        Height = Math.Max(0, height);
        var isEmpty = Width == 0 || Height == 0;
        createdPixels += (long)Width * Height;
        if (createdPixels > PixelsBetweenCollections)
        {
            createdPixels = 0;
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }

        return SKSurface.Create(
            new SKImageInfo(isEmpty ? 1 : Width, isEmpty ? 1 : Height, SKColorType.Bgra8888, SKAlphaType.Premul)
        ) ?? throw new InsufficientMemoryException($"Not enough memory for a canvas of {Width} x {Height} pixels");
    }
}
