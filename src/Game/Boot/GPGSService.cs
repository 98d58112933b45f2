namespace Lexora.Services;

/// <summary>Signs the player in to a service of games, where there is one.</summary>
public sealed class GPGSService : SceneSingleton<GPGSService>, IService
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
