using Skyloom.Joybay.Auth;

namespace Lexora.LocalBackend.Tests;

/// <summary>Base class of tests that connect the real client to the local backend, in a temporary folder.</summary>
public abstract class LocalBackendTest : ISkyloomRuntime, IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("lexora-local-backend").FullName;

    protected LocalBackendTest()
    {
        File.Copy(Path.Combine(AppContext.BaseDirectory, "content/backend/segments.json"), Content);
        SkyloomEngineLogging.LogLevel = LogLevel.Warn;
        Start();
    }

    public string DataFolder => Path.Combine(folder, "client");

    public string ApplicationVersion => "1.2.3";

    public string LaunchUrl => "";

    public DeviceFacts Device { get; } = new("Desk", "Linux", 1080, 1920, 4096);

    public NetworkReachability Network => NetworkReachability.LocalNetwork;

    public string AdvertisingId => "";

    public string DeviceId { get; protected set; } = "device-4711";

    public string Installer => "";

    public string? LegacyInstallationId { get; set; }

    protected string Backend => Path.Combine(folder, "backend");

    protected string Content => Path.Combine(folder, "segments.json");

    protected LocalPlatform Platform { get; private set; } = null!;

    protected SkyloomSdk Sdk { get; private set; } = null!;

    /// <summary>Errors logged by the library.</summary>
    protected List<string> Errors { get; } = [];

    public void Log(LogLevel level, string line) { }

    public void Dispose()
    {
        End();
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// <summary>Restarts the local backend and the client, as if the game was started again.</summary>
    protected void Start(LocalBackendOptions? options = null)
    {
        End();
        Platform = new(Backend, Content, options ?? new(), Errors.Add);
        Sdk = new(Platform.Library, this);
    }

    protected async Task<User> SignIn()
    {
        Assert.True((await Sdk.Initialize("a key")).IsOk);
        var outcome = await Sdk.Joybay.Auth.Authenticate(isSandbox: false);
        Assert.True(outcome.IsOk, $"{outcome}");
        return outcome.Value;
    }

    /// <summary>
    /// Stops the backend and waits until the client has saved the installation ID, which the next start needs.
    /// </summary>
    private void End()
    {
        Platform?.Dispose();
        Sdk?.Requests.PendingSave.Wait();
    }
}
