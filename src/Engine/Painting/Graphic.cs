using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A component that shows something in the box of its object.</summary>
public abstract class Graphic : Component
{
    private Stencil? stencil;

    /// <summary>How the graphic masks others or is masked by them, if it does.</summary>
    public Stencil? Stencil
    {
        get => stencil;
        set => Set(ref stencil, value);
    }

    /// <summary>Whether the pointer stops here although nothing answers it.</summary>
    public bool StopsPointer { get; init; }

    /// <summary>Draws into the box: around its pivot, y down.</summary>
    protected internal abstract void Draw(SKCanvas canvas, SKRect box);

    /// <summary>How far the ink reaches, shadows included.</summary>
    protected internal virtual SKRect VisualBounds(SKRect box) => box;

    /// <summary>What the graphic covers when it is a mask.</summary>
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

    /// <summary>Sets a value that changes the look.</summary>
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

    /// <summary>What can't be drawn is left out from now on, so that the player still sees all the rest.</summary>
    private void DisableAfterError(Exception exception)
    {
        Log.Exception(exception, $"[{GetType().Name}] '{Object.Name}' can't be drawn");
        Enabled = false;
    }
}
