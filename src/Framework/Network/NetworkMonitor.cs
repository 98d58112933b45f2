using System.Net.NetworkInformation;

namespace Vex.Network;

/// <summary>Watches the machine's network, and reports it at first and whenever it comes or goes.</summary>
public sealed class NetworkMonitor
{
    private Action<string> report = static _ => { };
    private FileSystemWatcher? switchWatch;

    /// <summary>Whether the game reaches beyond this machine. While all that it asks runs here, no cable is missed.</summary>
    public Func<bool> UsesRemoteHosts { get; init; } = static () => false;

    /// <summary>A file that takes the network away for as long as it is there, so that its loss can be tried; none for players.</summary>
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
                switchWatch = new(Path.GetDirectoryName(file)!, Path.GetFileName(file)) { EnableRaisingEvents = true };
                switchWatch.Created += OnOfflineFileChanged;
                switchWatch.Deleted += OnOfflineFileChanged;
            }
        }
        catch (Exception exception) when (exception is NetworkInformationException or IOException or ArgumentException)
        {
            // Not every system lets everybody watch. What holds now is known all the same.
            Log.Warning($"[Network] Changes of the network go unseen: {exception.Message}");
        }

        Report();
    }

    public void Unregister()
    {
        NetworkChange.NetworkAvailabilityChanged -= OnSystemChange;
        switchWatch?.Dispose();
    }

    private void Report() => report(IsAvailable ? "true" : "false");

    private void OnSystemChange(object? sender, NetworkAvailabilityEventArgs change) =>
        DispatcherHelper.InvokeAsync(Report);

    private void OnOfflineFileChanged(object sender, FileSystemEventArgs change) =>
        DispatcherHelper.InvokeAsync(Report);
}
