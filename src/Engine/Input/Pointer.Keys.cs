using System.Numerics;

namespace Lexora.Engine;

/// <content>Keyboard control: the arrow keys move a selection between clickable objects.</content>
public sealed partial class Pointer
{
    private const double StepInterval = 0.1;

    /// <summary>
    /// The selected object, preceded by those that were selected before a popup covered them. When the popup closes, the
    /// selection returns to the object below it.
    /// </summary>
    private readonly List<SceneObject> selections = [];
    private double lastStep = double.NegativeInfinity;

    /// <summary>
    /// Whether a key can click the selected object although it has a price. Reset after each click, so that the player
    /// has to select the object again.
    /// </summary>
    private bool isPriceSelected;

    /// <summary>
    /// The selected object, if a key can click it now. Null before the first arrow key or Tab, and after each press of
    /// the pointer.
    /// </summary>
    public SceneObject? Selected =>
        ReachableSelection is { } selected && (isPriceSelected || !HasPrice(selected)) ? selected : null;

    private SceneObject? ReachableSelection =>
        selections.LastOrDefault() is { } selected && CanTakeKeys(selected) ? selected : null;

    /// <summary>
    /// Returns the object that a key clicks if nothing is selected, such as the main button of a popup. Objects with a
    /// price are ignored.
    /// </summary>
    public Func<SceneObject?> DefaultTarget { get; set; } = static () => null;

    /// <summary>
    /// Receives all keys except Escape while it is set, for example in a mini-game. The selection doesn't move then.
    /// </summary>
    public Action<KeyPress>? KeyHandler { get; set; }

    /// <summary>Raised before a key selects or clicks an object.</summary>
    public event Action? KeyPressed;

    /// <summary>
    /// Moves the selection in a direction; y points down. If nothing is selected yet, selects the object that the
    /// player most likely wants: one marked with <see cref="IPointerClick.IsInitialSelection"/>, then the default
    /// target, then the largest one. Unmarked objects with a price are selected last.
    /// </summary>
    public void StepSelection(Vector2 direction) => queue.Enqueue(new(Kind.Step, direction));

    /// <summary>
    /// Selects the next object in the order of the scene tree, or the previous one. After the last object, the
    /// selection continues with the first.
    /// </summary>
    public void StepThrough(bool isBackward = false) => queue.Enqueue(new(Kind.Tab, default, isBackward ? -1 : 1));

    public void ClickSelected() => queue.Enqueue(new(Kind.Click, default));

    /// <summary>Passes a letter or "Backspace" to the <see cref="KeyHandler"/>. Nothing else uses them.</summary>
    public void TypeLetter(string letter) => queue.Enqueue(new(Kind.Letter, default, Letter: letter));

    /// <summary>Whether a click on the center of an object could start now and would reach it.</summary>
    public bool CanClick(SceneObject sceneObject)
    {
        var touched =
            pressed == null && dragged == null && sceneObject.IsActiveInScene
                ? PressTargetAt(sceneObject.Box.CanvasCenter)
                : null;
        return touched != null && HandlerOf<IPointerClick>(touched) == sceneObject && Accepts(touched);
    }

    private bool CanTakeKeys(SceneObject sceneObject) =>
        CanClick(sceneObject) && sceneObject.Get<IPointerClick>()!.AcceptsKeys;

    private static bool HasPrice(SceneObject sceneObject) => sceneObject.Get<IPointerClick>()!.HasPrice;

    private void DispatchKey(InputEvent key)
    {
        if (KeyHandler != null)
        {
            KeyHandler(ToKeyPress(key));
            return;
        }

        if (key.Kind == Kind.Letter)
        {
            return;
        }

        KeyPressed?.Invoke();
        switch (key.Kind)
        {
            case Kind.Step:
                MoveSelection(key.Position);
                break;
            case Kind.Tab:
                MoveSelection((int)key.Amount);
                break;
            case Kind.Click:
                PerformClick();
                break;
        }
    }

    private static KeyPress ToKeyPress(InputEvent inputEvent) =>
        inputEvent.Kind switch
        {
            Kind.Letter => new(inputEvent.Letter),
            Kind.Click => new("Enter"),
            Kind.Tab => new("Tab", IsShiftDown: inputEvent.Amount < 0),
            _ when inputEvent.Position.X != 0 => new(inputEvent.Position.X < 0 ? "ArrowLeft" : "ArrowRight"),
            _ => new(inputEvent.Position.Y < 0 ? "ArrowUp" : "ArrowDown"),
        };

    private void MoveSelection(Vector2 direction) =>
        MoveSelection(
            (from, all) =>
                all.Where(sceneObject => NavigationCost(from, sceneObject, direction) < float.PositiveInfinity)
                    .MinBy(sceneObject => NavigationCost(from, sceneObject, direction))
                ?? from
        );

    private void MoveSelection(int offset) =>
        MoveSelection((from, all) => all[(all.IndexOf(from) + offset + all.Count) % all.Count]);

    /// <param name="findNext">Finds the object to select after the selected one.</param>
    private void MoveSelection(Func<SceneObject, List<SceneObject>, SceneObject> findNext)
    {
        if (Clock.Frame - lastStep < StepInterval)
        {
            return;
        }

        lastStep = Clock.Frame;
        var all = stage
            .FindAll<IPointerClick>()
            .Select(static handler => ((Component)handler).Object)
            .Distinct()
            .Where(CanTakeKeys)
            .ToList();

        // Exclude objects that contain other clickable objects, such as a popup with buttons.
        var containers = all.SelectMany(static sceneObject => sceneObject.SelfAndAncestors.Skip(1)).ToHashSet();
        all.RemoveAll(containers.Contains);
        var previous = ReachableSelection;
        var next =
            Selected is { } from ? findNext(from, all)
            : previous != null && all.Contains(previous) ? previous
            : FindInitialSelection(all);
        if (next == null)
        {
            return;
        }

        if (previous != null)
        {
            selections.Remove(previous);
        }

        selections.Remove(next);
        selections.Add(next);
        isPriceSelected = HasPrice(next);
    }

    private SceneObject? FindInitialSelection(List<SceneObject> all)
    {
        var defaultTarget = DefaultTarget();
        return all.MaxBy(sceneObject =>
            (
                sceneObject.Get<IPointerClick>()!.IsInitialSelection,
                !HasPrice(sceneObject),
                sceneObject == defaultTarget,
                sceneObject.Box.CanvasRect.Width * sceneObject.Box.CanvasRect.Height
            )
        );
    }

    /// <summary>
    /// Rates an object as the next selection: its distance in the direction, plus double the gap to the side. Infinite
    /// if the object isn't in that direction. Of several objects in a row, one near the middle is slightly preferred.
    /// </summary>
    private static float NavigationCost(SceneObject from, SceneObject to, Vector2 direction)
    {
        var offset = to.Box.CanvasCenter - from.Box.CanvasCenter;
        var along = Vector2.Dot(offset, direction);
        var across = new Vector2(direction.Y, direction.X);
        var sideOffset = Math.Abs(Vector2.Dot(offset, across));
        var sideGap = Math.Max(0, sideOffset - Half(from, across) - Half(to, across));
        return along > Math.Max(Half(from, direction), Half(to, direction)) && sideGap <= 2 * along
            ? along + 2 * sideGap + sideOffset / 4
            : float.PositiveInfinity;

        static float Half(SceneObject sceneObject, Vector2 axis) =>
            Math.Abs(Vector2.Dot(new(sceneObject.Box.CanvasRect.Width, sceneObject.Box.CanvasRect.Height), axis)) / 2;
    }

    private void PerformClick()
    {
        var clicked = Selected
            ?? (
                DefaultTarget() is { } defaultTarget && CanTakeKeys(defaultTarget) && !HasPrice(defaultTarget)
                    ? defaultTarget
                    : null
            );
        isPriceSelected = false;
        if (clicked == null)
        {
            return;
        }

        DiscardDragsIfBlocked();
        var press = new PointerEvent(clicked.Box.CanvasCenter);
        NotifySelf<IPointerDown>(clicked, target => target.OnPointerDown(press));
        NotifySelf<IPointerUp>(clicked, target => target.OnPointerUp(press));
        NotifySelf<IPointerClick>(clicked, target => target.OnPointerClick(press));
    }
}
