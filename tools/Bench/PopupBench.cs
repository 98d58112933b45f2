using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// Measures the cost of popups over a board: the first frame of a popup that hasn't been shown before, and the frames
/// of its animations.
/// </summary>
internal static class PopupBench
{
    public static void Run()
    {
        using var files = new TestFiles();
        var first = new List<double>();
        var frames = new List<double>();
        using var game = new TestGame();
        game.Screen.IsDrawn = true;
        game.Open(21);
        // The popups of an event open over the lobby, where the event's art is loaded.
        foreach (
            var template in PopUpsManager.CachedPopUpPrefabs.Where(static template =>
                template.Class.Namespace != typeof(SeasonEventScreen).Namespace
            )
        )
        {
            first.Add(Show(template));
            Show(template);
        }

        Benchmark.Print(
            "a popup opens for the first time, the slowest of all",
            first.Max(),
            "ms of processor time to its first picture",
            30
        );
        Benchmark.Print("a popup comes and goes at 540 x 960", frames.Average(), "ms of processor time a frame", 3);

        double Show(PopUpTemplate template)
        {
            PopUp? popup = null;
            var cost = Benchmark.MeasureCpuTime(() =>
            {
                popup = PopUpsManager.ShowPopUp(template);
                game.Wait(0.03);
            });
            frames.AddRange(Benchmark.MeasureFrames(game, 0.3, Benchmark.MeasureCpuTime));
            Dismiss(popup!);
            frames.AddRange(Benchmark.MeasureFrames(game, 0.2, Benchmark.MeasureCpuTime));
            game.Wait(0.2);
            return cost;
        }
    }

    /// <summary>
    /// Closes a popup. The popup of a won level only closes when the screen changes, and a tutorial only after it has
    /// appeared.
    /// </summary>
    private static void Dismiss(PopUp popup)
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
