namespace Lexora.Kit;

/// <summary>Slightly enlarges a clickable object while the mouse pointer is over it.</summary>
public sealed class HoverEffect(Component clickable)
{
    private const float Duration = 0.1f;

    /// <summary>Total increase of the object's width and height, in canvas units.</summary>
    private const float Growth = 20;

    /// <summary>Max scale, so that small objects don't grow too much.</summary>
    private const float MaxZoom = 1.06f;

    private Tween? tween;
    private bool isShown;

    public void Show(bool isHovered)
    {
        if (isHovered == isShown)
        {
            return;
        }

        isShown = isHovered;
        tween?.Kill();
        var box = clickable.Box;
        var from = box.Zoom;
        var to = isHovered ? Math.Min(MaxZoom, 1 + (Growth / (box.Width + box.Height))) : 1;
        tween = Tween.Run(this, Duration, part => box.Zoom = from + ((to - from) * part), clock: Time.Unscaled);
    }

    /// <summary>Ends the hover effect without an animation, because the object is no longer visible.</summary>
    public void Reset()
    {
        isShown = false;
        tween?.Kill();
        clickable.Box.Zoom = 1;
    }
}
