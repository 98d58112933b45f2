using System.Numerics;

namespace Lexora.Engine;

/// <summary>Where the pointer is on the canvas, and for a scroll how far the wheel turned.</summary>
public readonly record struct PointerEvent(Vector2 Position, float Scroll = 0);

public interface IPointerDown
{
    void OnPointerDown(PointerEvent press);
}

/// <summary>The end of a press that began here, wherever the pointer is by then.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent release);
}

/// <summary>A press that began and ended on the same object.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent press);
}

/// <summary>Every move between a press that began here and its end, also outside the window.</summary>
public interface IPointerDrag
{
    void OnDrag(PointerEvent move);
}

/// <summary>
/// A press that began here ended without a release: the window lost the pointer, or the object was switched off.
/// </summary>
public interface IPointerLost
{
    void OnPointerLost();
}

public interface IPointerHover
{
    void OnPointerEnter();

    void OnPointerExit();
}

/// <summary>Something that was dragged from another object was let go here.</summary>
public interface IPointerDrop
{
    void OnDrop(SceneObject dragged);
}

public interface IPointerScroll
{
    void OnScroll(PointerEvent turn);
}
