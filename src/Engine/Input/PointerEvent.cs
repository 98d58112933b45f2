using System.Numerics;

namespace Lexora.Engine;

/// <summary>A press, movement or scroll of the pointer.</summary>
/// <param name="Position">Position on the canvas.</param>
/// <param name="Scroll">Scroll amount of the mouse wheel.</param>
/// <param name="PressCount">Number of quick presses in a row on the same object.</param>
/// <param name="IsStray">
/// Whether this press belongs to a double or triple click whose first press hit another object, for example a popup that
/// has closed since. The player didn't mean the object that is there now, so buttons ignore the press.
/// </param>
public readonly record struct PointerEvent(
    Vector2 Position,
    float Scroll = 0,
    int PressCount = 1,
    bool IsStray = false
);

public interface IPointerDown
{
    void OnPointerDown(PointerEvent press);
}

/// <summary>
/// Notified when a press that started on this object ends with a release, wherever the pointer is by then. See also
/// <see cref="IPointerCancel"/>.
/// </summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent release);
}

/// <summary>Notified when a press started and ended on this object.</summary>
public interface IPointerClick
{
    /// <summary>Whether the keyboard can select this object.</summary>
    bool AcceptsKeys => true;

    /// <summary>
    /// Whether a click costs the player something, such as coins or watching an ad. To avoid accidental clicks, keys
    /// only click such an object if the player has selected it explicitly.
    /// </summary>
    bool HasPrice => false;

    /// <summary>Whether the arrow keys or Tab select this object first, if nothing is selected yet.</summary>
    bool IsInitialSelection => false;

    void OnPointerClick(PointerEvent press);
}

/// <summary>
/// Notified of drags that start on this object or one of its children. When a drag starts, the press is canceled for
/// all other handlers. A drag continues outside of the window, and its end is always reported.
/// </summary>
public interface IPointerDrag
{
    /// <summary>How far the pointer can move before the press becomes a drag. Infinite if it never does.</summary>
    float DragThreshold => 10;

    /// <summary>Called when a press has started that may become a drag.</summary>
    void OnPotentialDrag(PointerEvent press) { }

    void OnBeginDrag(PointerEvent move) { }

    void OnDrag(PointerEvent move);

    void OnEndDrag(PointerEvent move) { }
}

/// <summary>
/// Notified when a press that started here is canceled, for example because a drag took over, the window lost the
/// pointer, or the object was deactivated.
/// </summary>
public interface IPointerCancel
{
    void OnPointerCancel();
}

public interface IPointerHover
{
    /// <summary>Whether the mouse pointer becomes a hand over this object.</summary>
    bool ShowsHand => false;

    void OnPointerEnter();

    void OnPointerExit();
}

/// <summary>Notified when an object dragged from elsewhere is dropped here.</summary>
public interface IPointerDrop
{
    void OnDrop(SceneObject dragged);
}

public interface IPointerScroll
{
    void OnScroll(PointerEvent turn);
}
