namespace Lexora.Services;

/// <summary>The game's way to what is for sale. Nothing is yet.</summary>
public sealed class IAPService : SceneSingleton<IAPService>, IService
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
