using SkiaSharp;

namespace Lexora.Engine;

/// <summary>Base class of components that draw something in the box of their object.</summary>
public abstract class Graphic : Component
{
    private Stencil? stencil;

    /// <summary>How the graphic masks others or is masked by them; null if neither applies.</summary>
    public Stencil? Stencil
    {
        get => stencil;
        set => Set(ref stencil, value);
    }

    /// <summary>Whether the graphic blocks the pointer even if nothing handles it.</summary>
    public bool BlocksPointer { get; init; }

    /// <summary>Draws the graphic. The box is relative to the object's pivot, with y pointing down.</summary>
    protected internal abstract void Draw(SKCanvas canvas, SKRect box);

    /// <summary>The area that is drawn to, including shadows.</summary>
    protected internal virtual SKRect VisualBounds(SKRect box) => box;

    /// <summary>The area that the graphic covers when it masks others.</summary>
    protected internal virtual SKRoundRect Outline(SKRect box) => new(box);

    protected override void OnEnabled() => Object.Invalidate();

    protected override void OnDisabled() => Object.Invalidate();

    internal void DrawOrDisable(SKCanvas canvas, SKRect box)
    {
        var depth = canvas.SaveCount;
        try
        {
            Draw(canvas, box);
        }
        catch (Exception exception)
        {
            canvas.RestoreToCount(depth);
            DisableAfterError(exception);
        }
    }

    internal SKRect VisualBoundsOrDisable(SKRect box)
    {
        try
        {
            return VisualBounds(box);
        }
        catch (Exception exception)
        {
            DisableAfterError(exception);
            return SKRect.Empty;
        }
    }

    /// <summary>Sets a field that affects the look, and requests a redraw if its value has changed.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
        {
            return;
        }

        field = value;
        OnChanged();
    }

    protected virtual void OnChanged()
    {
        if (IsAttached)
        {
            Object.Invalidate();
        }
    }

    /// <summary>Disables a graphic that fails to draw, so that the player still sees everything else.</summary>
    private void DisableAfterError(Exception exception)
    {
        Log.Exception(exception, $"[{GetType().Name}] '{Object.Name}' can't be drawn");
        Enabled = false;
    }
}
