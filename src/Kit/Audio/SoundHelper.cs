namespace Lexora.Sounds;

/// <summary>Plays effects for the moments of an animation.</summary>
public sealed class SoundHelper : Component
{
    public void PlayTooltipAppearSound() => PlaySound("tutorial_tooltip_appear");

    public void PlayLevelProgressionSound() => PlaySound("level_progression");

    public void PlaySound(string name) => AudioService.PlaySFX(name);
}
