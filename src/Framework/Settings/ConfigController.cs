namespace Vex.RemoteConfigs;

/// <summary>
/// Provides the settings records by type and applies remote variants to them. Records are loaded on first use.
/// </summary>
public sealed class ConfigController : SceneSingleton<ConfigController>
{
    private static readonly Lazy<List<Type>> RecordTypes = new(static () =>
        [.. JsonRecord.FindAll<AbstractConfig>().OrderBy(static type => type.Name, StringComparer.Ordinal)]
    );

    private readonly Dictionary<Type, AbstractConfig> configMap = [];
    private Task? loading;

    /// <summary>Raised for each record during a remote update, even if it hasn't changed.</summary>
    public event Action<AbstractConfig>? OnRemoteConfigApplied;

    /// <summary>
    /// Returns the remote variant for a record's ID. Null for all records until a remote service has loaded the
    /// variants.
    /// </summary>
    public Func<string, BatchFileEntity?> RemoteVariants { get; set; } = _ => null;

    /// <summary>
    /// Reads a new copy of a record from its files, without remote values. Also works without a running game.
    /// </summary>
    public static T GetEditorConfig<T>()
        where T : AbstractConfig, new() => (T)SettingsFiles.Load(typeof(T));

    /// <summary>Returns the settings record in the caller's field, after loading it if the field is null.</summary>
    public static T ConfigNullChecker<T>(ref T? config)
        where T : AbstractConfig, new() => config ??= Instance.GetConfig<T>();

    /// <summary>Returns the record of this type. It is the same object during the whole run.</summary>
    public T GetConfig<T>()
        where T : AbstractConfig, new() => (T)GetConfig(typeof(T));

    public T? GetConfig<T>(string configID)
        where T : AbstractConfig, new() => GetConfig<T>() is var config && config.ConfigID == configID ? config : null;

    public T? GetCredentialsConfig<T>()
        where T : AbstractConfig, new() => GetConfig<T>("Android");

    /// <summary>All settings records, sorted by type name.</summary>
    public List<AbstractConfig> GetAllConfigs() => [.. RecordTypes.Value.Select(GetConfig)];

    /// <summary>Applies a record's remote variant if it is newer than the current one.</summary>
    public void TryApplyRemote(AbstractConfig config) => TryApply(config, GetNewerVariant(config));

    /// <summary>
    /// Whether the loaded remote variant of a record has a different version than the applied one, newer or older.
    /// </summary>
    public bool IsOutdated(AbstractConfig config) =>
        GetVariant(config) is { } variant && variant.v != config.LastUpdateTime;

    /// <summary>
    /// Applies the loaded remote variant, even if it is older than the applied one. This is necessary after a wrong
    /// clock was corrected, because the settings of a later date may have been applied.
    /// </summary>
    public void ApplyLoadedVariant(AbstractConfig config) =>
        TryApply(config, IsOutdated(config) ? GetVariant(config) : null);

    /// <summary>
    /// Applies all newer remote variants, one per frame, and then calls <paramref name="completed"/>.
    /// </summary>
    public void OnRemoteChanged(Action? completed) => Run(_ => TryApplyRemoteCoroutine(completed));

    public async Task TryApplyRemoteCoroutine(Action? completed)
    {
        await LoadAll();
        var hasChangedRecord = false;
        foreach (var config in GetAllConfigs())
        {
            if (GetNewerVariant(config) != null)
            {
                if (hasChangedRecord)
                {
                    await Frame.Yield(Destruction);
                }

                TryApplyRemote(config);
                hasChangedRecord = true;
            }

            OnRemoteConfigApplied?.Invoke(config);
        }

        completed?.Invoke();
    }

    /// <summary>
    /// Loads all records that haven't been used yet on a worker thread, so that no frame has to wait for them.
    /// </summary>
    public Task LoadAll() => loading ??= LoadRemaining();

    private async Task LoadRemaining()
    {
        var loadedTypes = configMap.Keys.ToHashSet();
        foreach (
            var config in await Frame.OnWorker(() =>
                RecordTypes.Value.Where(type => !loadedTypes.Contains(type)).Select(SettingsFiles.Load).ToList()
            )
        )
        {
            if (configMap.TryAdd(config.GetType(), config))
            {
                Log.Info(config.ConfigID);
            }
        }
    }

    private BatchFileEntity? GetNewerVariant(AbstractConfig config) =>
        GetVariant(config) is { } variant && variant.v > config.LastUpdateTime ? variant : null;

    private BatchFileEntity? GetVariant(AbstractConfig config) =>
        config is { IsRemote: true, RemoteConfigPlatform: RemoteConfigPlatform.Skyloom }
        && RemoteVariants(config.ConfigID) is { variantContent.Length: > 0 } variant
            ? variant
            : null;

    private static void TryApply(AbstractConfig config, BatchFileEntity? variant)
    {
        if (variant == null)
        {
            return;
        }

        try
        {
            config.ApplyJson(variant.variantContent!);
            config.LastUpdateTime = variant.v;
        }
        catch (Exception exception)
        {
            LogService.LogException(exception);
        }
    }

    private AbstractConfig GetConfig(Type type)
    {
        if (!configMap.TryGetValue(type, out var config))
        {
            configMap[type] = config = SettingsFiles.Load(type);
            Log.Info(config.ConfigID);
        }

        return config;
    }
}
