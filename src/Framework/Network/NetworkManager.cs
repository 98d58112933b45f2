namespace Vex.Network;

/// <summary>Knows whether there is a network. Whoever would reach beyond the game asks here first.</summary>
public sealed class NetworkManager : SceneSingleton<NetworkManager>
{
    private const string LOG_TAG = "[Network]";

    /// <summary>Raised on the main thread with every report, changed or not.</summary>
    public static event Action<bool>? OnNetworkChanged;

    /// <summary>False until the first report.</summary>
    public static bool IsNetworkAvailable { get; private set; }

    public static bool Initialized { get; private set; }

    public static bool Registered { get; private set; }

    public NetworkMonitor Monitor { get; init; } = new();

    /// <summary>Begins to watch the network, once in a process. The first report comes at once.</summary>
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

    /// <summary>Plays that the network is back.</summary>
    public static void TestNetworkOn()
    {
        Log.Info($"{LOG_TAG} Test Network");
        Instance.OnConnectionChange("true");
    }

    /// <summary>Plays that there is no network: nothing comes from the backend or the host of the settings any more either.</summary>
    public static void TestNetworkOff()
    {
        Log.Info($"{LOG_TAG} Test Network Off");
        Instance.OnConnectionChange("false");
    }

    /// <summary>Takes a report.</summary>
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
