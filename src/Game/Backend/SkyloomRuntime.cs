using System.Net.NetworkInformation;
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

    public string DataFolder => Files.DataFolder;

    public string ApplicationVersion { get; } = typeof(SkyloomRuntime).Assembly.GetName().Version!.ToString(fieldCount: 3);

    public string LaunchUrl => DeepLinkController.Instance.DeepLink;

    public DeviceFacts Device { get; } = new(
        $"{RuntimeInformation.OSArchitecture} desktop",
        RuntimeInformation.OSDescription,
        (int)Stage.Current!.PixelSize.X,
        (int)Stage.Current.PixelSize.Y,
        (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20));

    public NetworkReachability Network =>
        NetworkInterface.GetIsNetworkAvailable() ? NetworkReachability.LocalNetwork : NetworkReachability.NotReachable;

    /// <summary>A desktop has none.</summary>
    public string AdvertisingId => "";

    /// <summary>Drawn once for this machine.</summary>
    public string DeviceId
    {
        get
        {
            var storage = new ApplicationScopeStorage(DataFolder);
            if (storage.LoadAsBytes(DeviceKey) is { Length: 16 } known)
            {
                return new Guid(known).ToString();
            }

            var made = Guid.NewGuid();
            storage.Save(DeviceKey, made.ToByteArray());
            return made.ToString();
        }
    }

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
        if (level <= LogLevel.Error)
        {
            LogService.LogError(line);
        }
        else
        {
            LogService.Log(line);
        }
    }
}
