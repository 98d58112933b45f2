/*
 * Plays both game instances in one process: Files.Claim stands for the running game's hold on the
 * data folder, and SingleInstance.ClaimOrForward for the second start. The result pairs the
 * claimed files, or null, with whether the link was delivered. Each test gets its own temporary
 * folder through the static Files.DataFolder.
 */
namespace Lexora.Engine.Tests;

/// <summary>Tests starting the game while another instance uses the same data folder.</summary>
public sealed class SingleInstanceTests : IDisposable
{
    private const string Link = "com.orrerygames.lexora://offers?target=holiday_offer";

    /// <summary>
    /// Must stay above the next field, whose initializer overwrites Files.DataFolder.
    /// </summary>
    private readonly string defaultFolder = Files.DataFolder;
    private readonly string folder = Files.DataFolder = Directory.CreateTempSubdirectory("lexora").FullName;
    private readonly List<string> receivedLinks = [];

    [Fact]
    public void Second_game_instance_forwards_its_start_link_to_the_running_one()
    {
        using var files = Files.Claim();
        using var open = new SingleInstance(
            (link, _) =>
            {
                receivedLinks.Add(link);
                return Task.CompletedTask;
            }
        );
        Assert.Equal((null, true), SingleInstance.ClaimOrForward(Link));
        Assert.Equal((null, true), SingleInstance.ClaimOrForward(""));
        Assert.Equal([Link, ""], receivedLinks);
    }

    [Fact]
    public void Second_game_instance_starts_when_the_running_one_closes()
    {
        var files = Files.Claim();
        var opening = Task.Run(() => SingleInstance.ClaimOrForward(Link));
        // Gives the second start time to find the folder claimed before the claim is released.
        Thread.Sleep(200);
        files!.Dispose();
        using var claimed = opening.Result.Files;
        Assert.NotNull(claimed);
    }

    [Fact]
    public void Second_game_instance_stops_waiting_if_the_running_one_does_not_respond()
    {
        using var files = Files.Claim();
        // The handler's task never completes, so the call can only return by giving up.
        using var open = new SingleInstance(static (_, _) => new TaskCompletionSource().Task);
        Assert.Equal((null, false), SingleInstance.ClaimOrForward(Link));
    }

    public void Dispose()
    {
        Files.DataFolder = defaultFolder;
        Directory.Delete(folder, recursive: true);
    }
}
