namespace Vex.Network;

/// <summary>Knows whether there is a network.</summary>
public sealed class NetworkManager : SceneSingleton<NetworkManager>
{
    public static event Action<bool>? OnNetworkChanged;

    public static bool IsNetworkAvailable { get; private set; } = true;

    public static void Initialize()
    {
    }

    /// <summary>Hears of every change.</summary>
    public void OnConnectionChange(string isConnected)
    {
        IsNetworkAvailable = isConnected == "true";
        OnNetworkChanged?.Invoke(IsNetworkAvailable);
    }
}
