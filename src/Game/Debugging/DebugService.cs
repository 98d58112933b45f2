namespace Lexora.Services;

/// <summary>The panel with which the makers try things.</summary>
public sealed class DebugService : SceneSingleton<DebugService>, IService
{
    public event Action? OnInitialized;

    /// <summary>Never raised.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    public void Initialize() => OnInitialized?.Invoke();
}
