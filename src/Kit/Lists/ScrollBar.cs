/*
 * Draws a thumb whose length and position are computed from the scroll view's size and offset, and
 * listens to the view's Moved event while enabled.
 */
namespace Lexora.Kit;

/// <summary>Shows the visible part of a scrolling list. Hidden if everything is visible.</summary>
public sealed class ScrollBar(ScrollView view) : Graphic
{
    protected override void OnEnabled() => Subscribe(OnChanged, on => view.Moved += on, off => view.Moved -= off);

    protected override void Draw(SKCanvas canvas, SKRect box)
    {
        if (view.MaxOffset <= 0)
        {
            return;
        }

        // With a view 400 high and a MaxOffset of 600, the thumb takes 0.4 of the bar.
        var length = box.Height * view.Box.Height / (view.Box.Height + view.MaxOffset);
        // Clamping keeps the thumb inside the bar when the offset is out of range.
        var top = box.Top + Math.Clamp(view.Offset / view.MaxOffset, 0, 1) * (box.Height - length);
        Bodies.Flat(Palette.ClaySide).Draw(canvas, SKRect.Create(box.Left, top, box.Width, length));
    }
}
