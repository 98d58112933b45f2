namespace Vex.Network;

/// <summary>Reports whether the network is available. Check it before accessing remote hosts.</summary>
public sealed class NetworkManager : SceneSingleton<NetworkManager>
{
    private const string LOG_TAG = "[Network]";

    /// <summary>
    /// Raised on the main thread each time the state of the network is reported, even if it hasn't changed.
    /// </summary>
    public static event Action<bool>? OnNetworkChanged;

    /// <summary>Whether the network is available. False before <see cref="Initialize"/> is called.</summary>
    public static bool IsNetworkAvailable { get; private set; }

    public static bool Initialized { get; private set; }

    public static bool Registered { get; private set; }

    public NetworkMonitor Monitor { get; init; } = new();

    /// <summary>
    /// Starts watching the network and reports its state immediately. Only the first call has an effect.
    /// </summary>
    public static void Initialize()
    {
        if (Initialized)
        {
            return;
        }

        Instance.Monitor.Register(Instance.OnConnectionChange);
        Initialized = Registered = true;
        Log.Info($"{LOG_TAG} Initialized with status: {IsNetworkAvailable}");
    }

    /// <summary>Simulates that the network is available again.</summary>
    public static void TestNetworkOn()
    {
        Log.Info($"{LOG_TAG} Test Network");
        Instance.OnConnectionChange("true");
    }

    /// <summary>Simulates the loss of the network. The backend and the content host become unreachable too.</summary>
    public static void TestNetworkOff()
    {
        Log.Info($"{LOG_TAG} Test Network Off");
        Instance.OnConnectionChange("false");
    }

    /// <summary>Handles a report of the <see cref="NetworkMonitor"/>.</summary>
    /// <param name="isConnected">"true", or anything else for no network.</param>
    public void OnConnectionChange(string isConnected)
    {
        IsNetworkAvailable = isConnected == "true";
        OnNetworkChanged?.Invoke(IsNetworkAvailable);
        Log.Info($"{LOG_TAG} OnConnectionChange with status: {IsNetworkAvailable}");
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this) && Registered)
        {
            OnNetworkChanged = null;
            Registered = false;
            Monitor.Unregister();
            Log.Info($"{LOG_TAG} Unregistered");
        }
    }
}
