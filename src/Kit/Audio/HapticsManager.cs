/*
 * Passes vibration requests to the Vibrate delegate. The named methods all go through PlayHaptic,
 * which checks the player's setting on each call, so a changed setting applies from the next
 * request. Vibrate is static and has to be assigned before a request can have an effect.
 */
namespace Lexora.Services;

/// <summary>Plays short vibrations, unless the player has switched them off.</summary>
public sealed class HapticsManager : SceneSingleton<HapticsManager>, IService
{
    /// <summary>Starts a vibration. Null on devices that can't vibrate, such as desktops.</summary>
    public static Action<HapticPreset>? Vibrate { get; set; }

    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    public void PlayHaptic(HapticPreset presetType)
    {
        if (KitHost.HapticEnabled())
        {
            // Without a delegate the request is dropped silently; only the switched-off case is
            // logged.
            Vibrate?.Invoke(presetType);
        }
        else
        {
            Log.Info("[HapticsManager] Haptic disabled");
        }
    }

    public void PlaySelection() => PlayHaptic(HapticPreset.Selection);

    public void PlaySuccess() => PlayHaptic(HapticPreset.Success);

    public void PlayWarning() => PlayHaptic(HapticPreset.Warning);

    public void PlayFailure() => PlayHaptic(HapticPreset.Failure);

    public void PlayLightImpact() => PlayHaptic(HapticPreset.LightImpact);

    public void PlayMediumImpact() => PlayHaptic(HapticPreset.MediumImpact);

    public void PlayHeavyImpact() => PlayHaptic(HapticPreset.HeavyImpact);

    public void PlayRigidImpact() => PlayHaptic(HapticPreset.RigidImpact);

    public void PlaySoftImpact() => PlayHaptic(HapticPreset.SoftImpact);

    public void Initialize() => OnInitialized?.Invoke();

    public void FailedToInitialize() => OnFailedToInitialize?.Invoke();

    protected override void OnCreated()
    {
        base.OnCreated();
        // Initialize raises this event too, so a handler must cope with more than one call.
        OnInitialized?.Invoke();
    }
}
