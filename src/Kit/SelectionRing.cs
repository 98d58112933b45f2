namespace Lexora.Kit;

/// <summary>
/// A ring around the object that the keyboard has selected. Badges on the object's edge stay visible.
/// </summary>
public sealed class SelectionRing : Component, ILateUpdated
{
    private const float Gap = 14;

    /// <summary>
    /// Width of the dark outline on both sides of the yellow line. The line alone has too little contrast on paper and
    /// on yellow buttons.
    /// </summary>
    private const float OutlineWidth = 3;
    private const float LineWidth = 7;

    private readonly Ring ring = new();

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

        var rect = selected.Box.CanvasRect;
        var corner = selected.Get<Shape>()?.Body.CornerRadius.TopLeft ?? 40;
        ring.Box.Size = new(rect.Width + 2 * Gap, rect.Height + 2 * Gap);
        ring.Box.Position = ring.Box.PositionAt(selected.Box.CanvasCenter);
        ring.Show(
            new()
            {
                CornerRadius = corner + Gap,
                InnerBorder = new(LineWidth + 2 * OutlineWidth, Palette.RevealedInk),
                Border = new(LineWidth, Palette.Sun, OutlineWidth),
            },
            BadgesOn(selected, rect)
        );
    }

    /// <summary>
    /// Finds badges that overlap the edge of the selected object. Positions are relative to the object's center.
    /// </summary>
    private static List<(SKRect Place, CornerRadius Corner)> BadgesOn(SceneObject selected, SKRect rect) =>
        [
            .. from shape in selected.FindAll<Shape>()
            let place = shape.Box.CanvasRect
            where !rect.Contains(place) && place.Width < rect.Width && place.Height < rect.Height
            select (
                place with
                {
                    Location = new(place.Left - rect.MidX, place.Top - rect.MidY),
                },
                shape.Body.CornerRadius
            ),
        ];

    private sealed class Ring : Graphic
    {
        /// <summary>Space between the ring and a badge.</summary>
        private const float Distance = 5;

        private Body body = new();
        private List<(SKRect Place, CornerRadius Corner)> badges = [];

        public void Show(Body body, List<(SKRect Place, CornerRadius Corner)> badges)
        {
            Set(ref this.body, body);
            if (!badges.SequenceEqual(this.badges))
            {
                this.badges = badges;
                OnChanged();
            }
        }

        protected override void Draw(SKCanvas canvas, SKRect box)
        {
            canvas.Save();
            foreach (var (place, corner) in badges)
            {
                using var hole = corner.ToRoundRect(
                    SKRect.Create(box.MidX + place.Left, box.MidY + place.Top, place.Width, place.Height),
                    Distance
                );
                canvas.ClipRoundRect(hole, SKClipOperation.Difference, antialias: true);
            }

            body.Draw(canvas, box);
            canvas.Restore();
        }

        protected override SKRect VisualBounds(SKRect box) => body.Bounds(box);
    }
}
