namespace Skyloom;

public enum NetworkReachability
{
    NotReachable,
    CarrierData,
    LocalNetwork,
}

/// <summary>What the client asks of the program that it runs in, and of the machine.</summary>
public interface ISkyloomRuntime
{
    /// <summary>Where the client keeps files of its own.</summary>
    string DataFolder { get; }

    string ApplicationVersion { get; }

    /// <summary>The link with which the program was opened; empty without one.</summary>
    string LaunchUrl { get; }

    DeviceFacts Device { get; }

    NetworkReachability Network { get; }

    /// <summary>Empty where there is none or the player doesn't want it told.</summary>
    string AdvertisingId { get; }

    string DeviceId { get; }

    /// <summary>The package that installed the program; empty when the player did.</summary>
    string Installer { get; }

    /// <summary>The installation's id as an earlier client kept it; nothing forgets it.</summary>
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
