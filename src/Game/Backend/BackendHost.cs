using Lexora.LocalBackend;
using Skyloom;

namespace Lexora.Services;

/// <summary>Runs the backend's library for as long as the game runs: the one that does its work in the player's own folder.</summary>
public sealed class BackendHost : Component
{
    private LocalPlatform? platform;

    /// <summary>What a developer can do to the backend.</summary>
    public LocalPlatform Platform => platform ??= new(
        Path.Combine(Files.DataFolder, "backend"),
        Path.Combine(Files.ContentFolder, "backend", "segments.json"),
        ConfigController.Instance.GetConfig<LocalBackendSettings>().ToOptions(),
        static line => Log.Error($"[LocalBackend] {line}"));

    /// <summary>Makes a client over the library.</summary>
    public ISkyloomSdk Connect() => new SkyloomSdk(Platform.Library, new SkyloomRuntime());

    protected override void OnCreated() => Object.StaysAcrossScenes = true;

    /// <summary>What was saved last still gets into the backend's files.</summary>
    protected override void OnDestroyed() => platform?.Dispose();
}
