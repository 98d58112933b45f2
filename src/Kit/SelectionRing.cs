namespace Lexora.Kit;

/// <summary>Shows what the keyboard would click.</summary>
public sealed class SelectionRing : Component, ILateUpdated
{
    private const float Gap = 10;

    private readonly Shape ring = new();

    public static SceneObject Build()
    {
        var selection = new SelectionRing();
        return new("Selection")
        {
            new Group { Order = Layers.Selection, BlocksPointer = false },
            selection,
            new SceneObject("Ring") { Box.Square(0), selection.ring },
        };
    }

    protected override void OnCreated() => Object.StaysAcrossScenes = true;

    void ILateUpdated.OnLateUpdate()
    {
        var selected = Object.Stage!.Pointer.Selected;
        ring.Object.Active = selected != null;
        if (selected == null)
        {
            return;
        }

        var (rect, corner) = (selected.Box.CanvasRect, selected.Get<Shape>()?.Body.Corner.TopLeft ?? 40);
        ring.Box.Size = new(rect.Width + 2 * Gap, rect.Height + 2 * Gap);
        ring.Box.Position = ring.Box.PositionAt(selected.Box.CanvasMiddle);
        ring.Body = new() { Corner = corner + Gap, Ring = new(7, Palette.Sun) };
    }
}
