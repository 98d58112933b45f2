namespace Lexora.Services;

/// <summary>Messages from the makers. None reach a desktop.</summary>
public sealed class OneSignalService : SceneSingleton<OneSignalService>, IService
{
    public event Action? OnInitialized;

    /// <summary>Never raised.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    public void Initialize() => OnInitialized?.Invoke();

    /// <summary>Whom the messages are for.</summary>
    public void SetUserId(string userId)
    {
    }

    /// <summary>Asks, once, whether the game may show notices.</summary>
    public void ShowNotificationPermission()
    {
    }
}
