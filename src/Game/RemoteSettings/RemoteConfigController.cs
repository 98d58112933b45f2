namespace Vex.RemoteConfigs;

/// <summary>The game's way to settings and levels on the content host.</summary>
public sealed class RemoteConfigController : SceneSingleton<RemoteConfigController>
{
    /// <summary>The settings from afar are in the records.</summary>
    public event Action? OnInitialized;

    /// <summary>There are none; the records keep what they have.</summary>
    public event Action? OnFailedToInitialize;

    /// <summary>Never raised.</summary>
    public event Action? GameAnalyticsInitialized
    {
        add { }
        remove { }
    }

    public bool Initialized { get; private set; }

    private static SkyloomRemoteConfigs Skyloom => SkyloomRemoteConfigs.Instance;

    /// <summary>Fetches the settings of the player's segment, once in a run, and puts them into the records.</summary>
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

    /// <summary>Whether there is something newer for a record than was fetched.</summary>
    public static bool IsOutdated(AbstractConfig config) => Skyloom.IsOutdated(config.ConfigID);

    /// <summary>Fetches the settings again, while the game runs. They change nothing until a record catches up with them.</summary>
    public async Task<bool> Reload()
    {
        if (!await Skyloom.Reload())
        {
            return false;
        }

        ConfigController.Instance.RemoteVariants = GetSkyloomConfig;
        return true;
    }

    /// <summary>The loaded variant for a record's id.</summary>
    public BatchFileEntity? GetSkyloomConfig(string configName) => Skyloom.GetConfig(configName);

    /// <summary>The text of a loaded variant. Other platforms than Skyloom have none.</summary>
    public string? GetValueString(string key, RemoteConfigPlatform remoteConfigPlatform)
    {
        var value = remoteConfigPlatform == RemoteConfigPlatform.Skyloom ? GetSkyloomConfig(key)?.variantContent : null;
        LogInfo($"Remote getting: {key}, got: {value?.Length ?? 0} characters");
        return string.IsNullOrEmpty(value) ? null : value;
    }

    /// <summary>There are no experiments.</summary>
    public IReadOnlyList<string>? GetExperimentKeys() => null;

    /// <summary>The levels of a collection from a first to a last number, as the host tells them.</summary>
    public Task<string> GetLevelsData(string collectionWithVariant, int startLevel, int endLevel) =>
        NetworkManager.IsNetworkAvailable
            ? Skyloom.GetLevelsData(collectionWithVariant, startLevel, endLevel)
            : Task.FromException<string>(new IOException("Network unavailable"));

    /// <summary>A text that is shipped with the game.</summary>
    public static string? ReadJSONFile(string filePath)
    {
        if (Files.ResolveInside(Files.ContentFolder, filePath) is { } path && File.Exists(path))
        {
            return File.ReadAllText(path);
        }

        Log.Error($"Could not load JSON file: {filePath}");
        return null;
    }

    /// <summary>While the player is signed in there is time to read what the settings from afar may change.</summary>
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
        var records = ConfigController.Instance;
        records.RemoteVariants = GetSkyloomConfig;
        records.OnRemoteChanged(() =>
        {
            foreach (
                var name in Skyloom.ConfigNames.Except(records.GetAllConfigs().Select(static record => record.ConfigID))
            )
            {
                Log.Warning($"<{typeof(RemoteConfigController)}>: There are no settings '{name}'");
            }

            Initialized = true;
            OnInitialized?.Invoke();
        });
    }

    private static void LogInfo(string line) => Log.Info($"<{typeof(RemoteConfigController)}>: {line}");
}
