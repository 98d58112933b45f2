using Lexora.Engine;

namespace Vex.SystemBack;

/// <summary>Hears the Escape key while it is enabled, unless another one is more important or came later.</summary>
public class SystemBackHandler : Component
{
    /// <summary>The larger, the more important.</summary>
    public int Priority { get; init; }

    public Action? OnSystemBack { get; set; }

    public virtual void Back() => OnSystemBack?.Invoke();

    protected override void OnEnabled() => SystemBackManager.RegisterHandler(this);

    protected override void OnDisabled() => SystemBackManager.RemoveHandler(this);
}
