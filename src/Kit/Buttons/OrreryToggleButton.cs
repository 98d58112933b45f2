namespace OrreryGames.UI;

/// <summary>A button that can be switched on and off. In a group, at most one is on.</summary>
public class OrreryToggleButton : OrreryButton
{
    private bool state;

    public Action<bool>? OnStateChanged { get; set; }

    public OrreryToggleGroup? ToggleGroup
    {
        get;
        set
        {
            field = value;
            value?.RegisterToggle(this);
        }
    }

    public virtual bool State
    {
        get => state;
        set => SetToggleState(value);
    }

    public void SetToggleState(bool newState) => Change(newState, notify: true);

    public void SetIsOnWithoutNotify(bool newState) => Change(newState, notify: false);

    public override void OnButtonClick()
    {
        base.OnButtonClick();

        // The active toggle of a group can't be switched off, unless the group allows it.
        if (!State || ToggleGroup is not { allowSwitchOff: false })
        {
            State = !State;
        }
    }

    protected virtual void StateChanged(bool newState, bool notify)
    {
        // Don't notify the group of an inactive toggle yet. OnEnabled does that later.
        if (newState && IsActiveAndEnabled)
        {
            ToggleGroup?.NotifyToggleOn(this, notify);
        }

        if (notify)
        {
            OnStateChanged?.Invoke(newState);
        }
    }

    /// <summary>Notifies the group and the listeners of the current state whenever the toggle appears.</summary>
    protected override void OnEnabled()
    {
        ToggleGroup?.RegisterToggle(this);
        SetToggleState(State);
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        ToggleGroup?.UnregisterToggle(this);
    }

    private void Change(bool newState, bool notify)
    {
        state = newState;
        if (IsAttached)
        {
            StateChanged(newState, notify);
            Animate("On", newState);
        }
    }
}
