namespace Lexora.Services;

/// <summary>Reminds the player of the game.</summary>
public sealed class LocalNotificationService : SceneSingleton<LocalNotificationService>, IService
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
