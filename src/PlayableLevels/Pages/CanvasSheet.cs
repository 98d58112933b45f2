using SkiaSharp;

namespace PlayableLevel.Pages;

/// <summary>The picture behind a canvas of a page, in memory.</summary>
internal sealed class CanvasSheet : IDisposable
{
    private readonly PixelBudget budget;
    private SKSurface surface;
    private SKImage? image;
    private SKImage? given;
    private bool isTouched;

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
            isTouched = true;
            return surface.Canvas;
        }
    }

    /// <summary>As it looks now, for somebody else to keep and to dispose of; none when it looks as it did the last time.</summary>
    public SKImage? Give()
    {
        // Who has touched the canvas need not have changed it: then its picture is the very one that was given last.
        if (!isTouched || Image == given)
        {
            return null;
        }

        return given = Image;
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
        budget.Return((long)Width * Height);
        (Width, Height) = (0, 0);
        Forget();
        Context.Dispose();
        surface.Dispose();
    }

    /// <summary>What it looked like is no longer true.</summary>
    public void Forget()
    {
        if (image != given)
        {
            image?.Dispose();
        }

        image = null;
    }

    private SKSurface Take(int width, int height)
    {
        var (wide, high) = (Math.Max(0, width), Math.Max(0, height));
        budget.Take((long)wide * high);
        (Width, Height) = (wide, high);
        var isEmpty = wide == 0 || high == 0;
        return SKSurface.Create(new SKImageInfo(isEmpty ? 1 : wide, isEmpty ? 1 : high, SKColorType.Bgra8888, SKAlphaType.Premul))
            ?? throw new PageLimitException("a canvas can't be made");
    }
}
