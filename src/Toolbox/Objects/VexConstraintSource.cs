namespace Vex.Core.ObjectConstraints;

/// <summary>Notifies the components that depend on it when it is enabled or disabled.</summary>
public class VexConstraintSource : Component
{
    public Action<bool>? OnActiveChanged;

    protected override void OnEnabled() => OnActiveChanged?.Invoke(true);

    protected override void OnDisabled() => OnActiveChanged?.Invoke(false);
}
