using System.Numerics;

namespace Lexora.Engine;

/// <content>Keyboard control: the arrow keys move a selection between clickable objects.</content>
public sealed partial class Pointer
{
    private const double StepInterval = 0.1;

    private SceneObject? selected;
    private double lastStep = double.NegativeInfinity;

    /// <summary>Whether the arrow keys have selected an object with a price, which hasn't been clicked since.</summary>
    private bool isPriceSelected;

    /// <summary>
    /// The object that a key would click now. Null before the first arrow key and after each press of the pointer.
    /// </summary>
    public SceneObject? Selected =>
        selected != null && CanTakeKeys(selected) && (isPriceSelected || !HasPrice(selected)) ? selected : null;

    /// <summary>
    /// The object that a key clicks if nothing is selected, such as the main answer to a question. Never one with a
    /// price.
    /// </summary>
    public Func<SceneObject?> DefaultTarget { get; set; } = static () => null;

    /// <summary>The object that the first arrow key selects, if it can be clicked.</summary>
    public SceneObject? InitialSelection { get; set; }

    /// <summary>
    /// Moves the selection in a direction; y points down. The first step selects <see cref="InitialSelection"/> or else
    /// the largest object, and one with a price only if there is no other.
    /// </summary>
    public void Step(Vector2 direction) => queue.Enqueue(new(Kind.Step, direction));

    public void ClickSelected() => queue.Enqueue(new(Kind.Click, default));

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
        CanClick(sceneObject) && sceneObject.Get<IPointerClick>()!.TakesKeys;

    private static bool HasPrice(SceneObject sceneObject) => sceneObject.Get<IPointerClick>()!.HasPrice;

    private void MoveSelection(Vector2 direction)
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

        // A popup can be clicked too, but only its buttons matter here.
        var containers = all.SelectMany(static sceneObject => sceneObject.SelfAndAncestors.Skip(1)).ToHashSet();
        var candidates = all.Where(sceneObject => !containers.Contains(sceneObject));
        selected = Selected is { } from
            ? candidates
                .Where(sceneObject => NavigationCost(from, sceneObject, direction) < float.PositiveInfinity)
                .MinBy(sceneObject => NavigationCost(from, sceneObject, direction))
                ?? from
            : candidates.MaxBy(sceneObject =>
                (
                    sceneObject == InitialSelection,
                    !HasPrice(sceneObject),
                    sceneObject.Box.CanvasRect.Width * sceneObject.Box.CanvasRect.Height
                )
            );
        isPriceSelected = selected != null && HasPrice(selected);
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

        var press = new PointerEvent(clicked.Box.CanvasCenter);
        NotifySelf<IPointerDown>(clicked, target => target.OnPointerDown(press));
        NotifySelf<IPointerUp>(clicked, target => target.OnPointerUp(press));
        NotifySelf<IPointerClick>(clicked, target => target.OnPointerClick(press));
    }
}
