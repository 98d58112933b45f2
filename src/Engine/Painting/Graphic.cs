using SkiaSharp;

namespace Lexora.Engine;

/// <summary>A component that shows something in the box of its object.</summary>
public abstract class Graphic : Component
{
    /// <summary>Whether the pointer stops here although nothing answers it.</summary>
    public bool StopsPointer { get; init; }

    /// <summary>Draws into the box: around its pivot, y down.</summary>
    protected internal abstract void Draw(SKCanvas canvas, SKRect box);

    /// <summary>How far the ink reaches, shadows included.</summary>
    protected internal virtual SKRect Ink(SKRect box) => box;

    /// <summary>Sets a value that changes the look.</summary>
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
        {
            return;
        }

        field = value;
        Changed();
    }

    protected void Changed()
    {
        if (IsAttached)
        {
            Object.Invalidate();
        }
    }
}
