using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>The picture behind a canvas of a page, in memory.</summary>
internal sealed class CanvasSheet : IDisposable
{
    /// <summary>What all pictures of a page may take together.</summary>
    private const long MostPixels = 40_000_000;

    private readonly PixelBudget budget;
    private SKSurface surface;
    private SKImage? image;
    private bool isGiven;
    private bool hasChanged;

    public CanvasSheet(PixelBudget budget, int width, int height)
    {
        this.budget = budget;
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
            Forget();
            hasChanged = true;
            return surface.Canvas;
        }
    }

    /// <summary>As it looks now, for somebody else to keep and to dispose of; none when it looks as it did the last time.</summary>
    public SKImage? Give()
    {
        if (!hasChanged)
        {
            return null;
        }

        (hasChanged, isGiven) = (false, true);
        return Image;
    }

    /// <summary>Gives it another size, or the same: either way it is empty afterwards, and its context as new.</summary>
    public void Resize(int width, int height)
    {
        Dispose();
        surface = Take(width, height);
        Context = new(this);
    }

    public void Dispose()
    {
        budget.Pixels -= (long)Width * Height;
        Forget();
        Context.Dispose();
        surface.Dispose();
    }

    private void Forget()
    {
        if (!isGiven)
        {
            image?.Dispose();
        }

        (image, isGiven) = (null, false);
    }

    private SKSurface Take(int width, int height)
    {
        (Width, Height) = (Math.Max(1, width), Math.Max(1, height));
        budget.Pixels += (long)Width * Height;
        return budget.Pixels <= MostPixels
            ? SKSurface.Create(new SKImageInfo(Width, Height, SKColorType.Bgra8888, SKAlphaType.Premul)) ?? throw new PageLimitException("a canvas can't be made")
            : throw new PageLimitException("its pictures are too large");
    }
}

/// <summary>How much the pictures of a page take.</summary>
internal sealed class PixelBudget
{
    public long Pixels { get; set; }
}

/// <summary>The page took more than it may have, and is ended.</summary>
internal sealed class PageLimitException(string message) : Exception(message);
