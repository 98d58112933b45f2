using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// Measures how long each popup takes to open for the first time over a board, and the frame times of its animations.
/// </summary>
internal static class PopupBench
{
    public static void Run()
    {
        using var files = new TestFiles();
        var openings = new List<double>();
        var frames = new List<double>();
        using var game = new TestGame();
        game.Screen.IsDrawn = true;
        game.Open(21);
        // Skip the popups of season events. They need art that is only loaded in the lobby.
        foreach (
            var template in PopUpsManager.CachedPopUpPrefabs.Where(static template =>
                template.Class.Namespace != typeof(SeasonEventScreen).Namespace
            )
        )
        {
            openings.Add(Show(template));
            Show(template);
        }

        Benchmark.Print("popup, slowest first opening", openings.Max(), "ms of CPU time until it is visible", 30);
        Benchmark.Print(
            "popup, opening and closing animations at 540 x 960",
            frames.Average(),
            "ms of CPU time per frame",
            3
        );

        double Show(PopUpTemplate template)
        {
            PopUp? popup = null;
            var opening = Benchmark.MeasureCpuTime(() =>
            {
                popup = PopUpsManager.ShowPopUp(template);
                game.Wait(0.03);
            });
            frames.AddRange(Benchmark.MeasureFrames(game, 0.3, Benchmark.MeasureCpuTime));
            Close(popup!);
            frames.AddRange(Benchmark.MeasureFrames(game, 0.2, Benchmark.MeasureCpuTime));
            game.Wait(0.2);
            return opening;
        }
    }

    /// <summary>
    /// Closes a popup. Skips the closing animation of the win popup, which would leave the level, and of tutorials that
    /// haven't appeared yet.
    /// </summary>
    private static void Close(PopUp popup)
    {
        if (popup is LevelEndPopup or { VirtuallyClosed: true })
        {
            popup.Closed();
        }
        else
        {
            popup.Close();
        }
    }
}
