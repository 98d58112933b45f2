namespace Vex.Locally;

/// <summary>Opens the link that was pressed in the label beside it.</summary>
public sealed class TMPLinkOpener : Component, IPointerClick
{
    public void OnPointerClick(PointerEvent press)
    {
        if (Get<Label>()?.LinkAt(press.Position) is { } target)
        {
            Desktop.Open(target);
        }
    }
}
