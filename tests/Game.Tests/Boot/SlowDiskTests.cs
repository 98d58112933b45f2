/*
 * Makes every raised Files.Waiting event sleep while a game is opened, won and paused, and
 * collects the stack trace of those raised on the main thread.
 */
namespace Lexora.Game.Tests.Boot;

/// <summary>Delays every disk access, and fails if the main thread waits for one.</summary>
public sealed class SlowDiskTests : IDisposable
{
    private const int Delay = 40;

    private readonly TestFiles files = new();
    private readonly List<string> waits = [];

    public SlowDiskTests() => Files.Waiting += Wait;

    [Fact]
    public void Slow_disk_never_blocks_the_main_thread()
    {
        using (var game = new TestGame())
        {
            NotificationCenter.IsAllowed = true;
            game.Open(25);
            game.Win();
            game.Screen.Stage.NotifyPause(true);
            game.Wait(1);
        }

        // Checked after the game is disposed, so that waits while it closes count too.
        Assert.Empty(waits);
    }

    public void Dispose()
    {
        Files.Waiting -= Wait;
        files.Dispose();
    }

    private void Wait()
    {
        // Only the main thread adds to the list, so it needs no lock.
        if (Frame.IsMainThread)
        {
            waits.Add(Environment.StackTrace);
        }

        Thread.Sleep(Delay);
    }
}
