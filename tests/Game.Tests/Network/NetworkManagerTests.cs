/*
 * Checks how NetworkManager turns the text from a connection monitor into its static availability
 * flag and change event. Open puts a manager into a stage. A test then calls OnConnectionChange
 * itself or registers that method with a NetworkMonitor whose offline file it controls. The flag
 * is static and outlives a test, so Dispose calls TestNetworkOn before the stage and folders go.
 */
namespace Lexora.Game.Tests.Network;

/// <summary>Tests the detection of the network connection.</summary>
public sealed class NetworkManagerTests : StageTest, IDisposable
{
    private readonly TestFiles files = new();

    private static string Switch => Path.Combine(Files.DataFolder, "offline");

    [Theory]
    [InlineData("true", true)]
    [InlineData("True", false)]
    [InlineData("false", false)]
    public void Network_counts_as_available_only_if_the_platform_reports_the_string_true(
        string report,
        bool isAvailable
    )
    {
        var network = Open(new());
        // Recording the argument beside the property shows that the property has already changed
        // when the event is raised.
        NetworkManager.OnNetworkChanged += available =>
            Received.Add($"{available}, {NetworkManager.IsNetworkAvailable}");
        network.OnConnectionChange(report);
        Assert.Equal([$"{isAvailable}, {isAvailable}"], Received);
    }

    [Fact]
    public void Offline_file_in_the_data_folder_simulates_a_missing_network()
    {
        Directory.CreateDirectory(Files.DataFolder);
        File.Create(Switch).Dispose();
        var watch = new NetworkMonitor { OfflineFile = static () => Switch };
        var network = Open(watch);
        watch.Register(network.OnConnectionChange);
        Assert.False(NetworkManager.IsNetworkAvailable);

        File.Delete(Switch);
        // At most 500 rounds of 10 ms, so an unnoticed deletion fails after about five seconds
        // instead of hanging.
        for (var timeout = 0; !NetworkManager.IsNetworkAvailable && timeout < 500; timeout++)
        {
            Thread.Sleep(10);
            Run();
        }

        watch.Unregister();
        Assert.True(NetworkManager.IsNetworkAvailable);
    }

    [Fact]
    public void Network_counts_as_available_if_it_cannot_be_monitored()
    {
        var network = Open(new());
        // Starting from unavailable, the final true has to come from registering a monitor whose
        // folder doesn't exist.
        network.OnConnectionChange("false");
        var watch = new NetworkMonitor
        {
            OfflineFile = static () => Path.Combine(Files.DataFolder, "missing", "offline"),
        };
        watch.Register(network.OnConnectionChange);
        watch.Unregister();
        Assert.True(NetworkManager.IsNetworkAvailable);
    }

    public new void Dispose()
    {
        NetworkManager.TestNetworkOn();
        try
        {
            base.Dispose();
        }
        finally
        {
            files.Dispose();
        }
    }

    private NetworkManager Open(NetworkMonitor watch)
    {
        var network = new NetworkManager { Monitor = watch };
        Stage.Open(new("Network") { new DispatcherHelper(), network });
        return network;
    }
}
