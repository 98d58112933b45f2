namespace Vex.UI;

/// <summary>Gives sound and haptics to what is clicked; the action is up to another component of the same object.</summary>
public sealed class VexButton : Component, IPointerClick
{
    public void OnPointerClick(PointerEvent press)
    {
        HapticsManager.Instance.PlayLightImpact();
        AudioService.PlaySFX("button_click");
    }
}
