using Lexora.LocalBackend;
using Skyloom;

namespace Lexora.Services;

/// <summary>
/// Runs the local backend, which stores its files in the player's data folder, for as long as the game runs.
/// </summary>
public sealed class BackendHost : Component
{
    private readonly Lazy<LocalBackendSettings> settings = new(ConfigController.GetEditorConfig<LocalBackendSettings>);
    private readonly Lazy<LocalPlatform> platform;

    public BackendHost() => platform = new(Start);

    /// <summary>The local backend. Also used by debug options to control it.</summary>
    public LocalPlatform Platform => platform.Value;

    /// <summary>Creates a client of the local backend. Thread-safe.</summary>
    public ISkyloomSdk Connect() => new SkyloomSdk(Platform.Library, new SkyloomRuntime(settings.Value.installer));

    private LocalPlatform Start()
    {
        var platform = new LocalPlatform(
            Path.Combine(Files.DataFolder, "backend"),
            Path.Combine(Files.ContentFolder, "backend", "segments.json"),
            settings.Value.ToOptions(),
            static line => Log.Error($"[LocalBackend] {line}")
        )
        {
            IsReachable = static () => NetworkManager.IsNetworkAvailable,
            Calendar = static () => Clock.UtcNow,
        };
        foreach (
            var method in settings.Value.GetInvalidFaults([
                .. platform.Library.SelectMany(static part => part.MethodNames),
            ])
        )
        {
            Log.Warning(
                $"[LocalBackend] Ignoring the simulated fault of '{method}': there is no such method, or the fault has no effect"
            );
        }

        return platform;
    }

    protected override void OnCreated() => Object.StaysAcrossScenes = true;

    /// <summary>Waits until the backend has written its files.</summary>
    protected override void OnDestroyed() => Platform.Dispose();
}
