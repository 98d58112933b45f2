namespace Vex.Locally;

/// <summary>Opens links that are clicked in the label of the same object.</summary>
public sealed class TMPLinkOpener : Component, IPointerClick
{
    public void OnPointerClick(PointerEvent click)
    {
        if (Get<Label>()?.LinkAt(click.Position) is { } target)
        {
            Desktop.Open(target);
        }
    }
}
