namespace Vex.ColorSystem;

/// <summary>A part of a view that takes one colour of a set: that of its <see cref="ColorType"/>.</summary>
public abstract class ColoredElementView : Component
{
    /// <summary>Keeps to <see cref="OverrideColor"/>, whatever colour of the palette it is asked for.</summary>
    public bool IsOverrideColor { get; init; }

    public ElementColor OverrideColor { get; init; }

    public ColorType ColorType { get; init; }

    public virtual void TryColor(ElementColor elementColor) =>
        TryColor((IsOverrideColor ? OverrideColor : elementColor).GetColor(ColorType));

    public virtual void TryColor(ElementColorData colorData) => TryColor(colorData.GetColor(ColorType));

    public abstract void TryColor(SKColor color);
}
