namespace Vex.Core.Utils;

/// <summary>
/// Clicks a button when the player presses Escape, if no other handler takes the key and the button can be clicked.
/// Never clicks a button with a price.
/// </summary>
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
