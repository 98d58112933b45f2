using Lexora.LocalBackend;
using Skyloom;

namespace Lexora.Services;

/// <summary>Runs the backend's library for as long as the game runs: the one that does its work in the player's own folder.</summary>
public sealed class BackendHost : Component
{
    private readonly Lazy<LocalBackendSettings> settings = new(ConfigController.GetEditorConfig<LocalBackendSettings>);
    private readonly Lazy<LocalPlatform> platform;

    public BackendHost() => platform = new(() => new(
        Path.Combine(Files.DataFolder, "backend"),
        Path.Combine(Files.ContentFolder, "backend", "segments.json"),
        settings.Value.ToOptions(),
        static line => Log.Error($"[LocalBackend] {line}"))
    { IsReachable = static () => NetworkManager.IsNetworkAvailable, Calendar = static () => Clock.UtcNow });

    /// <summary>What a developer can do to the backend.</summary>
    public LocalPlatform Platform => platform.Value;

    /// <summary>Makes a client over the library, on any thread.</summary>
    public ISkyloomSdk Connect() => new SkyloomSdk(Platform.Library, new SkyloomRuntime(settings.Value.installer));

    protected override void OnCreated() => Object.StaysAcrossScenes = true;

    /// <summary>What was saved last still gets into the backend's files.</summary>
    protected override void OnDestroyed() => Platform.Dispose();
}
