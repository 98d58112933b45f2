using System.Runtime.InteropServices;
using Skyloom;
using Skyloom.LocalStorage;
using LogLevel = Skyloom.Logging.LogLevel;

namespace Lexora.Services;

/// <summary>What the backend's client is told of the game and of the player's machine.</summary>
public sealed class SkyloomRuntime(string installer) : ISkyloomRuntime
{
    private const string InstallationKey = "InstallID";
    private const string DeviceKey = "DeviceID";

    private readonly Lazy<Guid> deviceId = new(ReadDeviceId);

    /// <summary>The machine's, in megabytes.</summary>
    public static int SystemMemory => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    public string DataFolder => Files.DataFolder;

    public string ApplicationVersion => GameVersion.Current;

    public string LaunchUrl => DeepLinkController.Instance.DeepLink;

    public DeviceFacts Device { get; } =
        new(
            Machine.Model,
            RuntimeInformation.OSDescription,
            (int)Stage.Current!.PixelSize.X,
            (int)Stage.Current.PixelSize.Y,
            SystemMemory
        );

    public NetworkReachability Network =>
        NetworkManager.IsNetworkAvailable ? NetworkReachability.LocalNetwork : NetworkReachability.NotReachable;

    /// <summary>A desktop has none.</summary>
    public string AdvertisingId => "";

    /// <summary>Drawn once for this machine.</summary>
    public string DeviceId => deviceId.Value.ToString();

    public string Installer => installer;

    public string? LegacyInstallationId
    {
        get => KeyValueStore.Current.GetText(InstallationKey);
        set
        {
            KeyValueStore.Current.Delete(InstallationKey);
            KeyValueStore.Current.Flush();
        }
    }

    public void Log(LogLevel level, string line)
    {
        Action<string> write = level switch
        {
            <= LogLevel.Error => LogService.LogError,
            LogLevel.Warn => LogService.LogWarning,
            _ => LogService.Log,
        };
        write(line);
    }

    /// <summary>An id that is there and can't be read stays: this run has another one.</summary>
    private static Guid ReadDeviceId()
    {
        var storage = new ApplicationScopeStorage(Files.DataFolder);
        var known = storage.LoadAsBytes(DeviceKey);
        if (known is { Length: 16 })
        {
            return new(known);
        }

        var made = Guid.NewGuid();
        if (known != null)
        {
            Frame.OnWorker(() => storage.Save(DeviceKey, made.ToByteArray())).Forget();
        }

        return made;
    }
}
