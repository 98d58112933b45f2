using System.Reflection;

namespace Vex.RemoteConfigs;

/// <summary>Hands out the settings records by type, each loaded when it is first asked for, and applies remote variants to them.</summary>
public sealed class ConfigController : SceneSingleton<ConfigController>
{
    private readonly Dictionary<Type, AbstractConfig> configMap = [];

    /// <summary>A record had its turn in a remote update, changed or not.</summary>
    public event Action<AbstractConfig>? OnRemoteConfigApplied;

    /// <summary>Finds the remote variant for a config id; there is none until a remote service has loaded them.</summary>
    public Func<string, BatchFileEntity?> RemoteVariants { get; set; } = _ => null;

    /// <summary>Reads a record from the files alone, for tools that run without the game.</summary>
    public static T GetEditorConfig<T>()
        where T : AbstractConfig, new() =>
        (T)SettingsFiles.Load(typeof(T));

    /// <summary>Fills a reader's own reference on first use, so that later reads cost nothing.</summary>
    public static T ConfigNullChecker<T>(ref T? config)
        where T : AbstractConfig, new() =>
        config ??= Instance.GetConfig<T>();

    /// <summary>The one record of a class, which stays the same object for the whole run.</summary>
    public T GetConfig<T>()
        where T : AbstractConfig, new() =>
        (T)GetConfig(typeof(T));

    public T? GetConfig<T>(string configID)
        where T : AbstractConfig, new() =>
        GetConfig<T>() is var config && config.ConfigID == configID ? config : null;

    public T? GetCredentialsConfig<T>()
        where T : AbstractConfig, new() =>
        GetConfig<T>("Android");

    /// <summary>Every record of the game, in the order of their names.</summary>
    public List<AbstractConfig> GetAllConfigs() =>
    [
        .. OurAssemblies().SelectMany(assembly => assembly.GetTypes())
            .Where(type => type.IsSubclassOf(typeof(AbstractConfig)) && !type.IsAbstract)
            .OrderBy(type => type.Name, StringComparer.Ordinal)
            .Select(GetConfig),
    ];

    /// <summary>Applies a record's remote variant, each version of it once.</summary>
    public void TryApplyRemote(AbstractConfig config)
    {
        if (!config.IsRemote || config.RemoteConfigPlatform != RemoteConfigPlatform.Skyloom)
        {
            return;
        }

        try
        {
            if (RemoteVariants(config.ConfigID) is not { variantContent.Length: > 0 } variant || variant.v <= config.LastUpdateTime)
            {
                return;
            }

            config.ApplyJson(variant.variantContent);
            config.LastUpdateTime = variant.v;
        }
        catch (Exception exception)
        {
            LogService.LogException(exception);
        }
    }

    /// <summary>Applies all remote variants, one record a frame, and then calls back.</summary>
    public void OnRemoteChanged(Action? completed) => Run(_ => TryApplyRemoteCoroutine(completed));

    public async Task TryApplyRemoteCoroutine(Action? completed)
    {
        foreach (var config in GetAllConfigs())
        {
            TryApplyRemote(config);
            OnRemoteConfigApplied?.Invoke(config);
            await Frame.End(Destruction);
        }
        completed?.Invoke();
    }

    /// <summary>The program and what it is built of, as far as records can stand in it.</summary>
    private static HashSet<Assembly> OurAssemblies()
    {
        var library = typeof(AbstractConfig).Assembly;
        HashSet<Assembly> found = [library];
        void Add(Assembly assembly)
        {
            var parts = assembly.GetReferencedAssemblies();
            if (parts.Any(part => part.Name == library.GetName().Name) && found.Add(assembly))
            {
                Array.ForEach(parts, part => Add(Assembly.Load(part)));
            }
        }

        Add(Assembly.GetEntryAssembly()!);
        return found;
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
