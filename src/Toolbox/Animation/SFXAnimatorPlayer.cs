namespace Vex.UI;

/// <summary>Plays sounds by their names at the moments of the animations of its object.</summary>
public sealed class SFXAnimatorPlayer : Component
{
    public void PlaySFX(string sfxName) => AudioService.PlaySFX(sfxName);
}
