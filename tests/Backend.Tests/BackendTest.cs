using Skyloom;

namespace Lexora.Backend.Tests;

/// <summary>
/// Base class of tests that run the backend client with a fake platform library and fake device properties.
/// </summary>
public abstract class BackendTest : ISkyloomRuntime, IDisposable
{
    private readonly Lazy<SkyloomSdk> sdk;

    protected BackendTest()
    {
        sdk = new(() => new(Platform.Library, this));
        SkyloomEngineLogging.LogLevel = LogLevel.Debug;
        SkyloomEngineLogging.Sink = Log;
    }

    public string DataFolder { get; } = Directory.CreateTempSubdirectory("lexora-backend").FullName;

    public string ApplicationVersion => "1.2.3";

    public string LaunchUrl { get; protected set; } = "";

    public DeviceFacts Device { get; } = new("Desk", "Linux", 1080, 1920, 4096);

    public NetworkReachability Network { get; protected set; } = NetworkReachability.LocalNetwork;

    public string AdvertisingId { get; protected set; } = "";

    public string DeviceId => "device-4711";

    public string Installer { get; protected set; } = "";

    public string? LegacyInstallationId { get; set; }

    internal FakePlatformLibrary Platform { get; } = new();

    protected SkyloomSdk Sdk => sdk.Value;

    protected List<string> Lines { get; } = [];

    /// <summary>
    /// Records a log line. Thread-safe, because the worker thread that saves the installation ID also logs.
    /// </summary>
    public void Log(LogLevel level, string line)
    {
        lock (Lines)
        {
            Lines.Add($"{level} {line[(line.IndexOf("Skyloom: ", StringComparison.Ordinal) + 9)..]}");
        }
    }

    public void Dispose()
    {
        if (sdk.IsValueCreated)
        {
            Sdk.Requests.PendingSave.Wait();
        }

        Directory.Delete(DataFolder, recursive: true);
        GC.SuppressFinalize(this);
    }
}
