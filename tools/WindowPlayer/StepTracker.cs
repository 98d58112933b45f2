using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Lexora.WindowPlayer;

/// <summary>Sees to it that a window goes the twin's way: the game tells of where the player is and what happens there.</summary>
internal sealed partial class StepTracker : IDisposable
{
    /// <summary>Seconds that the window may be behind.</summary>
    private const double Timeout = 30;

    private readonly GameWindow window;
    private readonly string pictures;
    private readonly int firstStep;
    private readonly List<string> steps = [];

    /// <summary>Both begin here.</summary>
    public StepTracker(GameWindow window, string pictures)
    {
        (this.window, this.pictures, firstStep) = (window, pictures, window.FindInLog(Step).Count);
        Log.LineWritten += OnLogWritten;
    }

    /// <summary>Leaves out what comes in its own time.</summary>
    [GeneratedRegex(
        @"Raising (screen_shown with data: screen_name: \w+|level_\w+|bonus_level_\w+|purchase_\w+|store_open|daily_challenge_complete|season_event_window_shown|currency_\w+)"
    )]
    private static partial Regex Step { get; }

    private List<string> WindowSteps => window.FindInLog(Step)[firstStep..];

    /// <summary>Waits until the window has come as far.</summary>
    /// <param name="isAtRest">Whether it can't have gone on by itself, while the twin's clock stood still.</param>
    public void WaitForWindow(bool isAtRest)
    {
        for (
            var end = Stopwatch.StartNew();
            !(isAtRest ? WindowSteps : WindowSteps.Take(steps.Count)).SequenceEqual(steps);
            Thread.Sleep(100)
        )
        {
            if (end.Elapsed.TotalSeconds > Timeout)
            {
                window.SavePicture(Path.Combine(pictures, "lost.png"));
                var parting = WindowSteps.Zip(steps).TakeWhile(static pair => pair.First == pair.Second).Count();
                throw new TimeoutException(
                    $"After {parting} steps the window goes to \"{string.Join(" | ", WindowSteps.Skip(parting))}\", and not to \"{string.Join(" | ", steps.Skip(parting))}\""
                );
            }
        }

        window.CheckErrors();
    }

    public void Dispose() => Log.LineWritten -= OnLogWritten;

    private void OnLogWritten(LogLevel level, string line) =>
        steps.AddRange(Step.Matches(line).Select(static step => step.Value));
}
