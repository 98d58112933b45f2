/*
 * Forwards effect names to AudioService.PlaySFX, which ignores them while there is no AudioService
 * instance.
 */
namespace Lexora.Sounds;

/// <summary>Plays sound effects from animation events.</summary>
public sealed class SoundHelper : Component
{
    public void PlayTooltipAppearSound() => PlaySound("tutorial_tooltip_appear");

    public void PlayLevelProgressionSound() => PlaySound("level_progression");

    public void PlaySound(string name) => AudioService.PlaySFX(name);
}
