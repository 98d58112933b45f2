namespace Lexora.Services;

/// <summary>A place for signing in elsewhere. It has nothing to do.</summary>
public sealed class FacebookService : SceneSingleton<FacebookService>, IService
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
