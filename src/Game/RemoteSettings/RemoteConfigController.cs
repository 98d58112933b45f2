namespace Vex.RemoteConfigs;

/// <summary>Applies the remote settings and provides remote levels.</summary>
public sealed class RemoteConfigController : SceneSingleton<RemoteConfigController>
{
    /// <summary>Raised when the remote settings have been applied.</summary>
    public event Action? OnInitialized;

    /// <summary>Raised when the remote settings can't be loaded. All records keep their values.</summary>
    public event Action? OnFailedToInitialize;

    /// <summary>Never raised, because the game doesn't use this service.</summary>
    [Unused]
    public event Action? GameAnalyticsInitialized
    {
        add { }
        remove { }
    }

    public bool Initialized { get; private set; }

    private static SkyloomRemoteConfigs Skyloom => SkyloomRemoteConfigs.Instance;

    /// <summary>Loads the settings of the player's segment, once per run, and applies them.</summary>
    public async Task InitializeAsync(ISegmentInfo segmentInfo)
    {
        if (Initialized)
        {
            OnInitialized?.Invoke();
            return;
        }

        await Skyloom.InitializeAsync(segmentInfo, FetchComplete, FetchFailed);
    }

    public void Initialize() => OnInitialized?.Invoke();

    /// <summary>Whether the backend has a different version of a settings record than the loaded one.</summary>
    public static bool IsOutdated(AbstractConfig config) => Skyloom.IsOutdated(config.ConfigID);

    /// <summary>
    /// Downloads the remote settings again while the game is running. Callers then apply them to the records that they
    /// need.
    /// </summary>
    public async Task<bool> Reload()
    {
        if (!await Skyloom.Reload())
        {
            return false;
        }

        ConfigController.Instance.RemoteVariants = GetSkyloomConfig;
        return true;
    }

    /// <summary>Returns the loaded remote variant of a settings record; null if there is none.</summary>
    public BatchFileEntity? GetSkyloomConfig(string configName) => Skyloom.GetConfig(configName);

    /// <summary>
    /// Returns the loaded remote variant of a settings record as JSON. Null for all platforms except Skyloom.
    /// </summary>
    [Unused]
    public string? GetValueString(string key, RemoteConfigPlatform remoteConfigPlatform)
    {
        var value = remoteConfigPlatform == RemoteConfigPlatform.Skyloom ? GetSkyloomConfig(key)?.variantContent : null;
        LogInfo($"Remote getting: {key}, got: {value?.Length ?? 0} characters");
        return string.IsNullOrEmpty(value) ? null : value;
    }

    /// <summary>Always null: there are no experiments.</summary>
    [Unused]
    public IReadOnlyList<string>? GetExperimentKeys() => null;

    /// <summary>Downloads a range of levels of a collection, as JSON.</summary>
    public Task<string> GetLevelsData(string collectionWithVariant, int startLevel, int endLevel) =>
        NetworkManager.IsNetworkAvailable
            ? Skyloom.GetLevelsData(collectionWithVariant, startLevel, endLevel)
            : Task.FromException<string>(new IOException("Network unavailable"));

    /// <summary>Reads a file that is shipped with the game; null if it doesn't exist.</summary>
    [Unused]
    public static string? ReadJSONFile(string filePath)
    {
        if (Files.ResolveInside(Files.ContentFolder, filePath) is { } path && File.Exists(path))
        {
            return File.ReadAllText(path);
        }

        Log.Error($"Could not load JSON file: {filePath}");
        return null;
    }

    /// <summary>Loads all settings records in the background, while the player is being signed in.</summary>
    protected override void OnStarted() =>
        Run(static async token =>
        {
            await Frame.End(token);
            await ConfigController.Instance.LoadAll();
        });

    private void FetchComplete() => ApplyRemoteConfig();

    private void FetchFailed(Exception error) => OnFailedToInitialize?.Invoke();

    private void ApplyRemoteConfig()
    {
        var configs = ConfigController.Instance;
        configs.RemoteVariants = GetSkyloomConfig;
        configs.OnRemoteChanged(() =>
        {
            foreach (
                var name in Skyloom.ConfigNames.Except(configs.GetAllConfigs().Select(static config => config.ConfigID))
            )
            {
                Log.Warning($"<{typeof(RemoteConfigController)}>: Unknown settings record '{name}'");
            }

            Initialized = true;
            OnInitialized?.Invoke();
        });
    }

    private static void LogInfo(string line) => Log.Info($"<{typeof(RemoteConfigController)}>: {line}");
}
