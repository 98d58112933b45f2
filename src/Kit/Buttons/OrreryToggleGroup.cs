/*
 * Holds toggles in the order they registered and switches the others off when one goes on. An
 * active toggle that is switched on calls NotifyToggleOn, which changes the rest through their own
 * setters. EnsureValidState runs when the group is enabled and started, because a toggle switched
 * on while inactive doesn't notify the group.
 */
namespace OrreryGames.UI;

/// <summary>A group of toggles. Switching one on switches the others off.</summary>
public sealed class OrreryToggleGroup : Component
{
    private readonly List<OrreryToggleButton> m_Toggles = [];

    /// <summary>Called for each toggle that is switched on.</summary>
    public Action<OrreryToggleButton>? OnToggle { get; set; }

    /// <summary>Whether all toggles may be off.</summary>
    public bool allowSwitchOff { get; set; }

    public void RegisterToggle(OrreryToggleButton toggle)
    {
        // A toggle registers when its group is set and again whenever it is enabled.
        if (!m_Toggles.Contains(toggle))
        {
            m_Toggles.Add(toggle);
        }
    }

    public void UnregisterToggle(OrreryToggleButton toggle) => m_Toggles.Remove(toggle);

    /// <summary>
    /// The flag only decides whether the toggles switched off here notify their listeners. OnToggle
    /// runs either way, before they change.
    /// </summary>
    public void NotifyToggleOn(OrreryToggleButton toggle, bool sendCallback = true)
    {
        OnToggle?.Invoke(toggle);
        if (!m_Toggles.Contains(toggle))
        {
            throw new ArgumentException($"Toggle {toggle.Object.Name} is not part of ToggleGroup {Object.Name}");
        }

        // Loops over a copy, because listeners may register or unregister toggles meanwhile.
        foreach (var other in m_Toggles.ToArray())
        {
            if (other != toggle)
            {
                SwitchOff(other, sendCallback);
            }
        }
    }

    public bool AnyTogglesOn() => ActiveToggles().Any();

    public IEnumerable<OrreryToggleButton> ActiveToggles() => m_Toggles.Where(static toggle => toggle.State);

    public OrreryToggleButton? GetFirstActiveToggle() => ActiveToggles().FirstOrDefault();

    public void SetAllTogglesOff(bool sendCallback = true) =>
        m_Toggles.ToList().ForEach(toggle => SwitchOff(toggle, sendCallback));

    public void EnsureValidState()
    {
        if (!allowSwitchOff && !AnyTogglesOn() && m_Toggles.Count > 0)
        {
            m_Toggles[0].State = true;
            NotifyToggleOn(m_Toggles[0]);
        }

        // Keeps the earliest registered toggle that is on: with the second and fourth on, the
        // fourth goes off.
        foreach (var surplus in ActiveToggles().Skip(1).ToArray())
        {
            surplus.State = false;
        }
    }

    protected override void OnEnabled() => EnsureValidState();

    protected override void OnStarted() => EnsureValidState();

    private static void SwitchOff(OrreryToggleButton toggle, bool sendCallback)
    {
        if (sendCallback)
        {
            toggle.State = false;
        }
        else
        {
            toggle.SetIsOnWithoutNotify(false);
        }
    }
}
