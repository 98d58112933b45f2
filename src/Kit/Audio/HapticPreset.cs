/*
 * Numbers the vibration patterns passed to HapticsManager.Vibrate, from Selection at 0 to
 * SoftImpact at 8.
 */
namespace Lexora.Services;

/// <summary>Short vibration patterns.</summary>
public enum HapticPreset
{
    None = -1,
    Selection,
    Success,
    Warning,
    Failure,
    LightImpact,
    MediumImpact,
    HeavyImpact,
    RigidImpact,
    SoftImpact,
}
