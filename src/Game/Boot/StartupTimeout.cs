namespace Vex.Services;

/// <summary>
/// How long a player waits for the game to begin. Whoever reads a question or a message isn't waiting, and nobody waits for
/// services as long as there is no network.
/// </summary>
public sealed class StartupTimeout(double seconds)
{
    /// <summary>Seconds from one look at the player to the next.</summary>
    private const double CheckInterval = 0.1;

    private double left = seconds;

    private static bool IsRunning =>
        !PopUpsManager.IsAnyVisible && (NetworkManager.IsNetworkAvailable || ServicesController.HasPlayed);

    /// <summary>Whether the task ended in time. It goes on when it didn't.</summary>
    public async Task<bool> Within(Task task, CancellationToken token)
    {
        while (!task.IsCompleted && left > 0)
        {
            var before = Clock.Real;
            await Frame.Within(task, Math.Min(CheckInterval, left), token);
            left -= IsRunning ? Clock.Real - before : 0;
        }

        if (!task.IsCompleted)
        {
            return false;
        }

        await task;
        return true;
    }
}
