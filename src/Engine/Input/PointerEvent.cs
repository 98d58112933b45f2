using System.Numerics;

namespace Lexora.Engine;

/// <summary>Where the pointer is on the canvas, for a scroll how far the wheel turned, and which of several quick presses it is.</summary>
public readonly record struct PointerEvent(Vector2 Position, float Scroll = 0, int Presses = 1);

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
    /// <summary>Whether the keyboard may lead here.</summary>
    bool TakesKeys => true;

    /// <summary>Whether a click costs the player something: a key makes it only where the arrows have led there for it.</summary>
    bool HasPrice => false;

    /// <summary>Whether the first arrow key or Tab selects this object, if nothing more important can be clicked.</summary>
    bool IsInitialSelection => false;

    void OnPointerClick(PointerEvent press);
}

/// <summary>
/// A press that began here or below and went far enough is a drag: whatever else had the press loses it. Every further
/// move follows, also outside the window, and the end, whatever brings it.
/// </summary>
public interface IPointerDrag
{
    /// <summary>How far the pointer may wander before the press becomes a drag.</summary>
    float Slack => 10;

    /// <summary>A press that may become a drag.</summary>
    void OnPotentialDrag(PointerEvent press) { }

    void OnBeginDrag(PointerEvent move) { }

    void OnDrag(PointerEvent move);

    void OnEndDrag(PointerEvent move) { }
}

/// <summary>
/// A press that began here ended without a release: a drag took it over, the window lost the pointer, or the object was
/// switched off.
/// </summary>
public interface IPointerCancel
{
    void OnPointerCancel();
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
