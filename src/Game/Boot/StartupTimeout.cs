namespace Vex.Services;

/// <summary>
/// A timeout for the start of the game. It is paused while the player reads a popup, and for new players while there is
/// no network.
/// </summary>
public sealed class StartupTimeout(double seconds)
{
    /// <summary>Seconds between two checks whether the timeout is paused.</summary>
    private const double CheckInterval = 0.1;

    private double remaining = seconds;

    private static bool IsRunning =>
        !PopUpsManager.IsAnyVisible && (NetworkManager.IsNetworkAvailable || ServicesController.HasPlayed);

    /// <summary>
    /// Waits for the task and returns whether it completed in time. Doesn't cancel the task after a timeout.
    /// </summary>
    public async Task<bool> Within(Task task, CancellationToken token)
    {
        while (!task.IsCompleted && remaining > 0)
        {
            var start = Clock.Real;
            await Frame.Within(task, Math.Min(CheckInterval, remaining), token);
            remaining -= IsRunning ? Clock.Real - start : 0;
        }

        if (!task.IsCompleted)
        {
            return false;
        }

        await task;
        return true;
    }
}
