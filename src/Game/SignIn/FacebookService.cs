namespace Lexora.Services;

/// <summary>
/// Placeholder for the Facebook sign-in, which isn't available on desktops. Initialization always succeeds.
/// </summary>
public sealed class FacebookService : SceneSingleton<FacebookService>, IService
{
    public event Action? OnInitialized;

    /// <summary>Never raised, because the initialization always succeeds.</summary>
    public event Action? OnFailedToInitialize
    {
        add { }
        remove { }
    }

    public void Initialize() => OnInitialized?.Invoke();
}
