namespace Vex.RemoteConfigs;

/// <summary>Hands out the settings records by type, each loaded when it is first asked for, and applies remote variants to them.</summary>
public sealed class ConfigController : SceneSingleton<ConfigController>
{
    private static readonly Lazy<List<Type>> RecordTypes = new(static () =>
        [.. JsonRecord.FindAll<AbstractConfig>().OrderBy(static type => type.Name, StringComparer.Ordinal)]
    );

    private readonly Dictionary<Type, AbstractConfig> configMap = [];
    private Task? loading;

    /// <summary>A record had its turn in a remote update, changed or not.</summary>
    public event Action<AbstractConfig>? OnRemoteConfigApplied;

    /// <summary>Finds the remote variant for a config id; there is none until a remote service has loaded them.</summary>
    public Func<string, BatchFileEntity?> RemoteVariants { get; set; } = _ => null;

    /// <summary>Reads a record from the files alone, for tools that run without the game.</summary>
    public static T GetEditorConfig<T>()
        where T : AbstractConfig, new() => (T)SettingsFiles.Load(typeof(T));

    /// <summary>Fills a reader's own reference on first use, so that later reads cost nothing.</summary>
    public static T ConfigNullChecker<T>(ref T? config)
        where T : AbstractConfig, new() => config ??= Instance.GetConfig<T>();

    /// <summary>The one record of a class, which stays the same object for the whole run.</summary>
    public T GetConfig<T>()
        where T : AbstractConfig, new() => (T)GetConfig(typeof(T));

    public T? GetConfig<T>(string configID)
        where T : AbstractConfig, new() => GetConfig<T>() is var config && config.ConfigID == configID ? config : null;

    public T? GetCredentialsConfig<T>()
        where T : AbstractConfig, new() => GetConfig<T>("Android");

    /// <summary>Every record of the game, in the order of their names.</summary>
    public List<AbstractConfig> GetAllConfigs() => [.. RecordTypes.Value.Select(GetConfig)];

    /// <summary>Applies a record's remote variant, each version of it once.</summary>
    public void TryApplyRemote(AbstractConfig config) => TryApply(config, NewVariantOf(config));

    /// <summary>Whether another variant of a record is loaded than the one that it has, also an older one.</summary>
    public bool IsOutdated(AbstractConfig config) =>
        VariantOf(config) is { } variant && variant.v != config.LastUpdateTime;

    /// <summary>Applies the variant that is loaded by now. Where a calendar was ahead, what it brought goes again.</summary>
    public void ApplyLoadedVariant(AbstractConfig config) =>
        TryApply(config, IsOutdated(config) ? VariantOf(config) : null);

    /// <summary>Applies all remote variants, one a frame, and then calls back.</summary>
    public void OnRemoteChanged(Action? completed) => Run(_ => TryApplyRemoteCoroutine(completed));

    public async Task TryApplyRemoteCoroutine(Action? completed)
    {
        await LoadAll();
        var isFrameUsed = false;
        foreach (var config in GetAllConfigs())
        {
            if (NewVariantOf(config) != null)
            {
                if (isFrameUsed)
                {
                    await Frame.Yield(Destruction);
                }

                TryApplyRemote(config);
                isFrameUsed = true;
            }

            OnRemoteConfigApplied?.Invoke(config);
        }

        completed?.Invoke();
    }

    /// <summary>Reads the records that nobody has asked for yet on another thread, so that no frame waits for it.</summary>
    public Task LoadAll() => loading ??= LoadRemaining();

    private async Task LoadRemaining()
    {
        var known = configMap.Keys.ToHashSet();
        foreach (
            var config in await Frame.OnWorker(() =>
                RecordTypes.Value.Where(type => !known.Contains(type)).Select(SettingsFiles.Load).ToList()
            )
        )
        {
            if (configMap.TryAdd(config.GetType(), config))
            {
                Log.Info(config.ConfigID);
            }
        }
    }

    private BatchFileEntity? NewVariantOf(AbstractConfig config) =>
        VariantOf(config) is { } variant && variant.v > config.LastUpdateTime ? variant : null;

    private BatchFileEntity? VariantOf(AbstractConfig config) =>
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
