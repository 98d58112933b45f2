using System.Diagnostics;
using System.Text.RegularExpressions;

namespace Lexora.WindowPlayer;

/// <summary>Sees to it that a window goes the twin's way: the game tells of where the player is and what happens there.</summary>
internal sealed partial class Trail : IDisposable
{
    /// <summary>Seconds that the window may be behind.</summary>
    private const double Patience = 30;

    private readonly GameWindow window;
    private readonly string pictures;
    private readonly int begun;
    private readonly List<string> way = [];

    /// <summary>Both begin here.</summary>
    public Trail(GameWindow window, string pictures)
    {
        (this.window, this.pictures, begun) = (window, pictures, window.FindAll(Step).Count);
        Log.Written += Listen;
    }

    /// <summary>Leaves out what comes in its own time.</summary>
    [GeneratedRegex(
        @"Raising (screen_shown with data: screen_name: \w+|level_\w+|bonus_level_\w+|purchase_\w+|store_open|daily_challenge_complete|season_event_window_shown|currency_\w+)"
    )]
    private static partial Regex Step { get; }

    private List<string> Followed => window.FindAll(Step)[begun..];

    /// <summary>Waits until the window has come as far.</summary>
    /// <param name="isAtRest">Whether it can't have gone on by itself, while the twin's clock stood still.</param>
    public void Meet(bool isAtRest)
    {
        for (
            var end = Stopwatch.StartNew();
            !(isAtRest ? Followed : Followed.Take(way.Count)).SequenceEqual(way);
            Thread.Sleep(100)
        )
        {
            if (end.Elapsed.TotalSeconds > Patience)
            {
                window.SavePicture(Path.Combine(pictures, "lost.png"));
                var parting = Followed.Zip(way).TakeWhile(static pair => pair.First == pair.Second).Count();
                throw new TimeoutException(
                    $"After {parting} steps the window goes to \"{string.Join(" | ", Followed.Skip(parting))}\", and not to \"{string.Join(" | ", way.Skip(parting))}\""
                );
            }
        }

        window.CheckErrors();
    }

    public void Dispose() => Log.Written -= Listen;

    private void Listen(LogLevel level, string line) =>
        way.AddRange(Step.Matches(line).Select(static step => step.Value));
}
