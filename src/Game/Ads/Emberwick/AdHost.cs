/*
 * Supplies the local ad backend with the game's platform, a JSON content file, the payload salt
 * and the simulated faults from AdHostSettings.
 */
using Lexora.LocalBackend;

namespace Lexora.Services;

/// <summary>Runs the local stand-in for the ad backend, on demand.</summary>
public sealed class AdHost() : InProcessHost<LocalAdHost>(AdHostSettings.Here)
{
    public required BackendHost Backend { get; init; }

    /// <summary>
    /// The network state and the time are passed as delegates and read when needed, but the fault
    /// is converted once, here.
    /// </summary>
    protected override LocalAdHost Create() =>
        new(
            Backend.Platform,
            Path.Combine(Files.ContentFolder, "backend", "adverts.json"),
            ConfigController.Instance.GetCredentialsConfig<CredentialsConfigs>()!.Emberwick.PayloadKeySalt
        )
        {
            IsReachable = static () => NetworkManager.IsNetworkAvailable,
            Calendar = static () => Clock.UtcNow,
            ReportError = static line => Log.Error($"[AdHost] {line}"),
            Fault = ConfigController.GetEditorConfig<AdHostSettings>().ToFault(),
        };
}
