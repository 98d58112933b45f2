/*
 * Averages the frame cost of an open tutorial, then lets the lobby run untouched and compares its
 * redraws with its text changes. The number of changes serves as the target, so a redraw without a
 * new text shows up as excess.
 */
using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// Measures the frame times of a tutorial with an animated hand. Also counts how often an idle lobby with countdowns is
/// redrawn.
/// </summary>
internal static class IdleBench
{
    private const int Seconds = 10;

    public static void Run()
    {
        using var files = new TestFiles();
        using var game = new TestGame();
        game.Open(21);
        game.Open<FTUECategoryPopup>();
        game.Screen.IsDrawn = true;
        Benchmark.Print(
            "tutorial with its animated hand at 540 x 960",
            Benchmark.MeasureFrames(game, Seconds, Benchmark.MeasureThreadCpuTime).Average(),
            "ms on the main thread per frame",
            3
        );

        PopUpsManager.CurrentPopUp!.Closed();
        game.GoTo(ScreenType.MainMenu);
        game.CloseLobbyPopups();
        game.Wait(3);
        // Nothing needs to be drawn from here on, because the loop only reads whether a frame
        // asked for it.
        game.Screen.IsDrawn = false;
        var stage = game.Screen.Stage;
        var redraws = 0;
        var textChanges = 0;
        var texts = "";
        for (var end = Clock.Real + Seconds; Clock.Real < end; )
        {
            // A flag left over from an earlier frame would otherwise be counted again.
            stage.NeedsDrawing = false;
            game.Wait();
            redraws += stage.NeedsDrawing ? 1 : 0;
            var newTexts = string.Join('|', game.Texts);
            // Several texts that change in the same frame count as one change, just as they need
            // one redraw.
            textChanges += newTexts != texts ? 1 : 0;
            texts = newTexts;
        }

        Benchmark.Print(
            $"idle lobby, in {Seconds} s with {textChanges} changes of its texts",
            redraws,
            "redraws",
            textChanges
        );
    }
}
