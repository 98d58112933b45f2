using Lexora.Engine;
using Vex.DesignPatterns;
using Vex.Logs;
using Vex.RemoteConfigs.Skyloom;

namespace Vex.RemoteConfigs;

/// <summary>Loads the settings records, hands them out by type and applies remote variants to them.</summary>
public sealed class ConfigController : SceneSingleton<ConfigController>
{
    private List<AbstractConfig> Configs => field ??= SettingsFiles.Load();

    /// <summary>A record had its turn in a remote update, changed or not.</summary>
    public event Action<AbstractConfig>? OnRemoteConfigApplied;

    /// <summary>Finds the remote variant for a config id; there is none until a remote service has loaded them.</summary>
    public Func<string, BatchFileEntity?> RemoteVariants { get; set; } = _ => null;

    /// <summary>Reads a record from the files alone, for tools that run without the game.</summary>
    public static T? GetEditorConfig<T>()
        where T : AbstractConfig =>
        SettingsFiles.Load().OfType<T>().FirstOrDefault();

    /// <summary>Fills a reader's own reference on first use, so that later reads cost nothing.</summary>
    public static T ConfigNullChecker<T>(ref T? config)
        where T : AbstractConfig =>
        config ??= Instance.GetConfig<T>();

    /// <summary>The record of a class. All of the game's have one.</summary>
    public T GetConfig<T>()
        where T : AbstractConfig
    {
        if (Configs.Find(config => config.GetType() == typeof(T)) is T found)
        {
            return found;
        }

        Log.Error($"Config of type: {typeof(T).Name} not found.");
        return null!;
    }

    public T? GetConfig<T>(string configID)
        where T : AbstractConfig =>
        Configs.OfType<T>().FirstOrDefault(config => config.ConfigID == configID);

    public T? GetCredentialsConfig<T>()
        where T : AbstractConfig =>
        GetConfig<T>("Android");

    public List<AbstractConfig> GetAllConfigs() => [.. Configs];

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
        foreach (var config in Configs)
        {
            TryApplyRemote(config);
            OnRemoteConfigApplied?.Invoke(config);
            await Frame.End(Destruction);
        }
        completed?.Invoke();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var config in Configs)
        {
            Log.Info(config.ConfigID);
        }
    }
}
