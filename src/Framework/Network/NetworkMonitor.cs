using System.Net.NetworkInformation;

namespace Vex.Network;

/// <summary>Reports whether the network is available, initially and on every change.</summary>
public sealed class NetworkMonitor
{
    private Action<string> report = static _ => { };
    private FileSystemWatcher? offlineFileWatcher;

    /// <summary>Whether the game uses remote hosts. If not, it works without a network.</summary>
    public Func<bool> UsesRemoteHosts { get; init; } = static () => false;

    /// <summary>
    /// Returns the path of a file for testing. While this file exists, the network counts as unavailable. Null for
    /// players.
    /// </summary>
    public Func<string?> OfflineFile { get; init; } = static () => null;

    private bool IsAvailable =>
        !File.Exists(OfflineFile()) && (!UsesRemoteHosts() || NetworkInterface.GetIsNetworkAvailable());

    public void Register(Action<string> newReport)
    {
        report = newReport;
        try
        {
            NetworkChange.NetworkAvailabilityChanged += OnSystemChange;
            if (OfflineFile() is { } file)
            {
                offlineFileWatcher = new(Path.GetDirectoryName(file)!, Path.GetFileName(file))
                {
                    EnableRaisingEvents = true,
                };
                offlineFileWatcher.Created += OnOfflineFileChanged;
                offlineFileWatcher.Deleted += OnOfflineFileChanged;
            }
        }
        catch (Exception exception) when (exception is NetworkInformationException or IOException or ArgumentException)
        {
            // Some systems don't allow watching the network. Report at least its current state.
            Log.Warning($"[Network] Can't watch the network for changes: {exception.Message}");
        }

        Report();
    }

    public void Unregister()
    {
        NetworkChange.NetworkAvailabilityChanged -= OnSystemChange;
        offlineFileWatcher?.Dispose();
    }

    private void Report() => report(IsAvailable ? "true" : "false");

    private void OnSystemChange(object? sender, NetworkAvailabilityEventArgs change) =>
        DispatcherHelper.InvokeAsync(Report);

    private void OnOfflineFileChanged(object sender, FileSystemEventArgs change) =>
        DispatcherHelper.InvokeAsync(Report);
}
