using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// What popups cost over a board: the first picture of one that was never shown, and the frames in which it comes and
/// goes.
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
        // An event's popups open over the lobby, where its art is unpacked.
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

    /// <summary>A won level is only left for another screen, and nobody closes a lesson that nobody sees yet.</summary>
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
