using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Lexora.WindowPlayer;

/// <summary>
/// Checks that the game in a window makes the same progress as the reference game, by comparing the analytics events
/// that both log.
/// </summary>
internal sealed partial class StepTracker : IDisposable
{
    /// <summary>The maximum time in seconds by which the window may be slower than the reference game.</summary>
    private const double Timeout = 30;

    private readonly GameWindow window;
    private readonly string pictures;
    private readonly int firstStep;
    private readonly List<string> steps = [];

    /// <summary>
    /// Starts comparing the analytics events of the window and the reference game. Earlier events are ignored.
    /// </summary>
    public StepTracker(GameWindow window, string pictures)
    {
        this.window = window;
        this.pictures = pictures;
        firstStep = window.FindInLog(Step).Count;
        Log.LineWritten += OnLogWritten;
    }

    /// <summary>
    /// Matches the analytics events that always occur in the same order. The order of other events depends on timing.
    /// </summary>
    [GeneratedRegex(
        @"Raising (screen_shown with data: screen_name: \w+|level_\w+|bonus_level_\w+|purchase_\w+|store_open|daily_challenge_complete|season_event_window_shown|currency_\w+)"
    )]
    private static partial Regex Step { get; }

    private List<string> WindowSteps => window.FindInLog(Step)[firstStep..];

    /// <summary>Waits until the window has logged the same analytics events as the reference game.</summary>
    /// <param name="isIdle">
    /// Whether the window is waiting for input. Otherwise it may already have logged further events, because it
    /// continues to run while the reference game is stopped.
    /// </param>
    public void WaitForWindow(bool isIdle)
    {
        var watch = Stopwatch.StartNew();
        while (!(isIdle ? WindowSteps : WindowSteps.Take(steps.Count)).SequenceEqual(steps))
        {
            if (watch.Elapsed.TotalSeconds > Timeout)
            {
                window.SavePicture(Path.Combine(pictures, "lost.png"));
                var equal = WindowSteps.Zip(steps).TakeWhile(static pair => pair.First == pair.Second).Count();
                throw new TimeoutException(
                    $"""
                    The window differs from the reference game after {equal} steps.
                    Expected: {string.Join(" | ", steps.Skip(equal))}
                    Actual: {string.Join(" | ", WindowSteps.Skip(equal))}
                    """
                );
            }

            Thread.Sleep(100);
        }

        window.CheckErrors();
    }

    public void Dispose() => Log.LineWritten -= OnLogWritten;

    private void OnLogWritten(LogLevel level, string line) =>
        steps.AddRange(Step.Matches(line).Select(static step => step.Value));
}
