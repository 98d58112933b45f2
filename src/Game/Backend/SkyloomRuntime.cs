using System.Runtime.InteropServices;
using Skyloom;
using Skyloom.LocalStorage;
using LogLevel = Skyloom.Logging.LogLevel;

namespace Lexora.Services;

/// <summary>Provides the backend client with information about the game and the machine.</summary>
public sealed class SkyloomRuntime(string installer) : ISkyloomRuntime
{
    private const string InstallationKey = "InstallID";
    private const string DeviceKey = "DeviceID";

    private readonly Lazy<Guid> deviceId = new(ReadDeviceId);

    /// <summary>The machine's memory in megabytes.</summary>
    public static int SystemMemory => (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    public string DataFolder => Files.DataFolder;

    public string ApplicationVersion => GameVersion.Current;

    public string LaunchUrl => DeepLinkController.Instance.DeepLink;

    public DeviceFacts Device
    {
        get
        {
            var screen = Stage.Current!.ScreenSize;
            return new(Machine.Model, RuntimeInformation.OSDescription, (int)screen.X, (int)screen.Y, SystemMemory);
        }
    }

    public NetworkReachability Network =>
        NetworkManager.IsNetworkAvailable ? NetworkReachability.LocalNetwork : NetworkReachability.NotReachable;

    /// <summary>Always empty, because desktops have no advertising ID.</summary>
    public string AdvertisingId => "";

    /// <summary>
    /// A random ID of this machine, created on first use. It has no hyphens, because the backend accepts at most 32
    /// characters.
    /// </summary>
    public string DeviceId => deviceId.Value.ToString("N");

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

    /// <summary>
    /// Returns the stored ID, or creates one. If the stored ID can't be read, returns a new ID for this run only and
    /// doesn't overwrite the stored one.
    /// </summary>
    private static Guid ReadDeviceId()
    {
        var storage = new ApplicationScopeStorage(Files.DataFolder);
        var stored = storage.LoadAsBytes(DeviceKey);
        if (stored is { Length: 16 })
        {
            return new(stored);
        }

        var created = Guid.NewGuid();
        if (stored != null)
        {
            Frame.OnWorker(() => storage.Save(DeviceKey, created.ToByteArray())).Forget();
        }

        return created;
    }
}
