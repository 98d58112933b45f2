namespace Skyloom;

public enum NetworkReachability
{
    NotReachable,
    CarrierData,
    LocalNetwork,
}

/// <summary>Information that the client needs about the program and the machine on which it runs.</summary>
public interface ISkyloomRuntime
{
    /// <summary>Folder for the client's own files.</summary>
    string DataFolder { get; }

    string ApplicationVersion { get; }

    /// <summary>The link with which the program was opened; empty if there was none.</summary>
    string LaunchUrl { get; }

    DeviceFacts Device { get; }

    NetworkReachability Network { get; }

    /// <summary>The advertising ID; empty if there is none or the player doesn't share it.</summary>
    string AdvertisingId { get; }

    string DeviceId { get; }

    /// <summary>The package that installed the program; empty if the player installed it directly.</summary>
    string Installer { get; }

    /// <summary>
    /// The installation ID as stored by an earlier version of the client. Set it to null to delete it.
    /// </summary>
    string? LegacyInstallationId { get; set; }

    void Log(LogLevel level, string line);
}

public sealed record DeviceFacts(
    string Model,
    string OperatingSystem,
    int ScreenWidth,
    int ScreenHeight,
    int MemoryInMegabytes,
    bool HasAccelerometer = false,
    bool HasGyroscope = false,
    bool HasLocation = false
);
