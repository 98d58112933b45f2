using Lexora.Engine;

namespace Vex.SystemBack;

/// <summary>
/// Handles the Escape key while it is enabled, unless another handler has a higher priority, or is newer and has the
/// same priority.
/// </summary>
public class SystemBackHandler : Component
{
    /// <summary>Higher values take precedence.</summary>
    public int Priority { get; init; }

    public Action? OnSystemBack { get; set; }

    public virtual void Back() => OnSystemBack?.Invoke();

    protected override void OnEnabled() => SystemBackManager.RegisterHandler(this);

    protected override void OnDisabled() => SystemBackManager.RemoveHandler(this);
}
