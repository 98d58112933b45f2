/*
 * Forwards each call to the method for the same kind of vibration on the shared HapticsManager. It
 * keeps no state and reads the instance anew on each call, so the manager must be available
 * whenever an animation event fires.
 */
namespace Lexora.Services;

/// <summary>Triggers vibrations on animation events.</summary>
public sealed class HapticsBehaviour : Component
{
    public void PlayLightHaptic() => HapticsManager.Instance.PlayLightImpact();

    public void PlayMediumHaptic() => HapticsManager.Instance.PlayMediumImpact();

    public void PlayHeavyHaptic() => HapticsManager.Instance.PlayHeavyImpact();

    public void PlayRigidHaptic() => HapticsManager.Instance.PlayRigidImpact();

    public void PlaySoftHaptic() => HapticsManager.Instance.PlaySoftImpact();

    public void PlaySelectionHaptic() => HapticsManager.Instance.PlaySelection();

    public void PlaySuccessHaptic() => HapticsManager.Instance.PlaySuccess();

    public void PlayWarningHaptic() => HapticsManager.Instance.PlayWarning();

    public void PlayFailureHaptic() => HapticsManager.Instance.PlayFailure();
}
