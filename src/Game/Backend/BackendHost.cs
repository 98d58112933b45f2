using Lexora.LocalBackend;
using Skyloom;

namespace Lexora.Services;

/// <summary>Runs the backend's library for as long as the game runs: the one that does its work in the player's own folder.</summary>
public sealed class BackendHost : Component
{
    private readonly Lazy<LocalBackendSettings> settings = new(ConfigController.GetEditorConfig<LocalBackendSettings>);
    private readonly Lazy<LocalPlatform> platform;

    public BackendHost() => platform = new(Start);

    /// <summary>What a developer can do to the backend.</summary>
    public LocalPlatform Platform => platform.Value;

    /// <summary>Makes a client over the library, on any thread.</summary>
    public ISkyloomSdk Connect() => new SkyloomSdk(Platform.Library, new SkyloomRuntime(settings.Value.installer));

    private LocalPlatform Start()
    {
        var started = new LocalPlatform(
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
            var fault in settings.Value.GetInvalidFaults([
                .. started.Library.SelectMany(static part => part.MethodNames),
            ])
        )
        {
            Log.Warning(
                $"[LocalBackend] The fault '{fault}' will never come: there is no such method, or nothing that it does wrong"
            );
        }

        return started;
    }

    protected override void OnCreated() => Object.StaysAcrossScenes = true;

    /// <summary>What was saved last still gets into the backend's files.</summary>
    protected override void OnDestroyed() => Platform.Dispose();
}
