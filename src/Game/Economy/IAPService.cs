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

    /// <summary>Whether the store has been asked for something and has not answered yet.</summary>
    public static bool IsPurchaseInProgress { get; private set; }

    public void Initialize() => OnInitialized?.Invoke();
}
