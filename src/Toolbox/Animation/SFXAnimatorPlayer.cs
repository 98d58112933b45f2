namespace Vex.UI;

/// <summary>Plays sound effects by name on animation events.</summary>
public sealed class SFXAnimatorPlayer : Component
{
    public void PlaySFX(string sfxName) => AudioService.PlaySFX(sfxName);
}
