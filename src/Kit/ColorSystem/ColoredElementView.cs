namespace Vex.ColorSystem;

/// <summary>
/// A part of a view that is colored with one shade of a color, selected by its <see cref="ColorType"/>.
/// </summary>
public abstract class ColoredElementView : Component
{
    /// <summary>Whether to use <see cref="OverrideColor"/> instead of a requested <see cref="ElementColor"/>.</summary>
    public bool IsOverrideColor { get; init; }

    public ElementColor OverrideColor { get; init; }

    public ColorType ColorType { get; init; }

    public virtual void TryColor(ElementColor elementColor) =>
        TryColor((IsOverrideColor ? OverrideColor : elementColor).GetColor(ColorType));

    public virtual void TryColor(ElementColorData colorData) => TryColor(colorData.GetColor(ColorType));

    public abstract void TryColor(SKColor color);
}
