/*
 * Keeps one color for a group of views and passes it on to them at the start and with each change.
 */
namespace Vex.ColorSystem;

/// <summary>Applies the same color to all colored views of its object and the object's children.</summary>
public sealed class ColoredStructureView : Component
{
    public ElementColor Color { get; set; }

    /// <summary>
    /// Collected on first access and then kept, so views that are added later aren't colored.
    /// </summary>
    public IReadOnlyList<ColoredElementView> ColoredElements =>
        field ??= [.. Object.FindAll<ColoredElementView>(includeInactive: true)];

    public void TryColor()
    {
        foreach (var element in ColoredElements)
        {
            element.TryColor(Color);
        }
    }

    public void SetColor(ElementColor color)
    {
        Color = color;
        TryColor();
    }

    public void SetCustomColor(ElementColorData colorData)
    {
        Color = ElementColor.Custom;
        foreach (var element in ColoredElements)
        {
            element.TryColor(colorData);
        }
    }

    protected override void OnStarted()
    {
        // The data of a custom color goes straight to the views and isn't stored here, so there is
        // nothing to apply again at the start.
        if (Color != ElementColor.Custom)
        {
            TryColor();
        }
    }
}
