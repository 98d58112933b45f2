/*
 * Creates the local content host for the "backend" content folder and configures it from
 * ContentHostSettings.
 */
using Lexora.LocalBackend;

namespace Lexora.Services;

/// <summary>Runs the local content host.</summary>
public sealed class ContentHost() : InProcessHost<LocalContentHost>(ContentHostSettings.Here)
{
    protected override LocalContentHost Create()
    {
        var settings = ConfigController.GetEditorConfig<ContentHostSettings>();
        return new(Path.Combine(Files.ContentFolder, "backend"))
        {
            IsReachable = () => !settings.isOff && NetworkManager.IsNetworkAvailable,
            Calendar = static () => Clock.UtcNow,
            ReportError = static line => Log.Error($"[ContentHost] {line}"),
            Delay = TimeSpan.FromSeconds(settings.delay),
            TruncatesResponses = settings.isSpoiled,
        };
    }
}
