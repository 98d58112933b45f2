namespace Vex.UI;

/// <summary>
/// Plays a sound and a vibration on clicks. The action is implemented by another component of the same object.
/// </summary>
public sealed class VexButton : Component, IPointerClick
{
    public void OnPointerClick(PointerEvent press)
    {
        HapticsManager.Instance.PlayLightImpact();
        AudioService.PlaySFX("button_click");
    }
}
