using System.Diagnostics;
using Lexora.Game.Tests;
using Lexora.LevelCompiler.Playing;

namespace Lexora.WindowPlayer;

/// <summary>The first level, won in several windows at once. A twin without a window plays the same moves and tells where the tiles are.</summary>
internal sealed class FirstLevel(IReadOnlyList<GameWindow> windows, string pictures)
{
    /// <summary>Seconds that one window may be behind another.</summary>
    private const double Patience = 20;

    /// <summary>Pixels on the edges of things may look different, but no letter may.</summary>
    private const int MostDifferent = 60;
    private const int Tolerance = 32;

    public void Win(string twinFolder)
    {
        foreach (var window in windows)
        {
            window.WaitForLog("Notified subscribers of LevelStartedEvent");
        }

        Files.DataFolder = twinFolder;
        using var twin = new PlayedGame();
        foreach (var (number, (word, target)) in Solver.Solve(LevelManager.Instance.CurrentLoadedLevel!, 0)!.Drags.Index())
        {
            var (from, to) = (PlayedGame.PlaceOf(word), PlayedGame.PlaceOf(target));
            foreach (var window in windows)
            {
                window.Carry(from, to);
            }

            if (number == 0)
            {
                Compare("window-drag");
            }

            foreach (var window in windows)
            {
                window.Drop();
            }

            RunAhead(() =>
            {
                twin.Drag(word, target);
                twin.Rest();
            });
            Compare("window");
        }

        RunAhead(twin.WaitForPopup);
        var next = twin.Screen.PlaceOf(Locally.GetLocal(LocallyKeys.CONTINUE));
        Compare("window-won");
        foreach (var window in windows)
        {
            window.Carry(next, next);
            window.Drop();
            window.WaitForLog("Attempting to load level at index: 2");
        }

        void RunAhead(Action play)
        {
            var since = twin.Screen.Time.Seconds;
            play();

            // The twin has its own time; the real game needs as long, and a little more on a busy machine.
            Thread.Sleep(TimeSpan.FromSeconds(1.3 * (twin.Screen.Time.Seconds - since)));
        }
    }

    /// <summary>All windows look the same, or soon will.</summary>
    private void Compare(string name)
    {
        for (var end = Stopwatch.StartNew(); ; Thread.Sleep(200))
        {
            var seen = windows.Select(window => Photograph(window, name)).ToArray();
            var difference = seen.Max(picture => Difference(seen[0], picture));
            Array.ForEach(seen, static picture => picture.Dispose());
            if (difference <= MostDifferent)
            {
                return;
            }

            if (end.Elapsed.TotalSeconds > Patience)
            {
                throw new TimeoutException($"The windows differ in {difference} pixels: see {pictures}.");
            }
        }
    }

    private SKBitmap Photograph(GameWindow window, string name)
    {
        var path = Path.Combine(pictures, $"{name}-{window.Name}.png");
        window.SavePicture(path);
        return SKBitmap.Decode(path);
    }

    private static int Difference(SKBitmap one, SKBitmap other) =>
        one.Pixels.Zip(other.Pixels).Count(static pair =>
            Math.Abs(pair.First.Red - pair.Second.Red) > Tolerance
            || Math.Abs(pair.First.Green - pair.Second.Green) > Tolerance
            || Math.Abs(pair.First.Blue - pair.Second.Blue) > Tolerance);
}
