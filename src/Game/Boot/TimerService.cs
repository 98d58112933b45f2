namespace Lexora.Services;

/// <summary>Knows the time by the backend's clock, and how long the player has played.</summary>
public sealed class TimerService : SceneSingleton<TimerService>, IService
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
