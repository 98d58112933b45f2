using System.Numerics;

namespace Lexora.Engine;

/// <content>The keyboard in place of the pointer: arrows lead from one thing that can be clicked to the next.</content>
public sealed partial class Pointer
{
    private const double StepInterval = 0.1;

    private SceneObject? selected;
    private double lastStep = double.NegativeInfinity;

    /// <summary>Whether the arrows have led to a price, and no key was pressed since.</summary>
    private bool isPriceSelected;

    /// <summary>What a key would click now. There is nothing before the first step, and after each press of the pointer.</summary>
    public SceneObject? Selected =>
        selected != null && CanTakeKeys(selected) && (isPriceSelected || !HasPrice(selected)) ? selected : null;

    /// <summary>What a key clicks before any step: the one thing that the player is asked for, if there is one. It is never a price.</summary>
    public Func<SceneObject?> DefaultTarget { get; set; } = static () => null;

    /// <summary>
    /// Selects the next thing in a direction, y down. The first step selects what the player most likely wants: the marked object, the
    /// default target, then the largest one, and one with a price last.
    /// </summary>
    public void Step(Vector2 direction) => queue.Enqueue(new(Kind.Step, direction));

    /// <summary>Selects the next thing in the order of the scene tree, or the previous one. After the last one follows the first.</summary>
    public void StepThrough(bool isBackward = false) => queue.Enqueue(new(Kind.Tab, default, isBackward ? -1 : 1));

    public void ClickSelected() => queue.Enqueue(new(Kind.Click, default));

    /// <summary>Whether a click on the middle of a thing could begin now and would reach it.</summary>
    public bool CanClick(SceneObject thing)
    {
        var touched =
            pressed == null && dragged == null && thing.IsActiveInScene ? PressTargetAt(thing.Box.CanvasCenter) : null;
        return touched != null && HandlerOf<IPointerClick>(touched) == thing && Accepts(touched);
    }

    private bool CanTakeKeys(SceneObject thing) => CanClick(thing) && thing.Get<IPointerClick>()!.TakesKeys;

    private static bool HasPrice(SceneObject thing) => thing.Get<IPointerClick>()!.HasPrice;

    private void MoveSelection(Vector2 direction) =>
        MoveSelection(
            (from, all) =>
                all.Where(thing => NavigationCost(from, thing, direction) < float.PositiveInfinity)
                    .MinBy(thing => NavigationCost(from, thing, direction))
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

        // A popup can be clicked too, but its buttons are what matters.
        var around = all.SelectMany(static thing => thing.SelfAndAncestors.Skip(1)).ToHashSet();
        all.RemoveAll(around.Contains);
        selected = Selected is { } from ? findNext(from, all) : FindInitialSelection(all);
        isPriceSelected = selected != null && HasPrice(selected);
    }

    private SceneObject? FindInitialSelection(List<SceneObject> all)
    {
        var defaultTarget = DefaultTarget();
        return all.MaxBy(thing =>
            (
                thing.Get<IPointerClick>()!.IsInitialSelection,
                !HasPrice(thing),
                thing == defaultTarget,
                thing.Box.CanvasRect.Width * thing.Box.CanvasRect.Height
            )
        );
    }

    /// <summary>
    /// How far something lies in a direction, and double the gap beside it; without end what lies elsewhere or reaches past both.
    /// Of things in one row, the one nearest to the middle leads by a little.
    /// </summary>
    private static float NavigationCost(SceneObject from, SceneObject to, Vector2 direction)
    {
        var way = to.Box.CanvasCenter - from.Box.CanvasCenter;
        var along = Vector2.Dot(way, direction);
        var across = new Vector2(direction.Y, direction.X);
        var beside = Math.Abs(Vector2.Dot(way, across));
        var gap = Math.Max(0, beside - Half(from, across) - Half(to, across));
        return along > Math.Max(Half(from, direction), Half(to, direction)) && gap <= 2 * along
            ? along + 2 * gap + beside / 4
            : float.PositiveInfinity;

        static float Half(SceneObject thing, Vector2 axis) =>
            Math.Abs(Vector2.Dot(new(thing.Box.CanvasRect.Width, thing.Box.CanvasRect.Height), axis)) / 2;
    }

    private void PerformClick()
    {
        var clicked = Selected
            ?? (DefaultTarget() is { } answer && CanTakeKeys(answer) && !HasPrice(answer) ? answer : null);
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
