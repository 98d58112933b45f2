namespace Vex.Core.Utils;

/// <summary>The Escape key presses a button that could be clicked now, when nothing over it takes the key.</summary>
public sealed class BackButtonTrigger : SystemBackHandler
{
    public BackButtonTrigger() => Priority = -1;

    public required OrreryButton btn { get; init; }

    public override void Back()
    {
        if (btn is { Interactable: true, HasPrice: false } && Object.Stage!.Pointer.CanClick(btn.Object))
        {
            btn.OnButtonClick();
        }
    }
}
