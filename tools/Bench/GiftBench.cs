/*
 * Prints the average frame cost of an open lesson, then counts how many frames of an untouched
 * lobby ask to be drawn. The count is set against the number of text changes in the same time.
 */
using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>
/// What a lesson costs while its hand moves, and how often a lobby with all its countdowns is drawn though nobody
/// touches it.
/// </summary>
internal static class GiftBench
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
            "a lesson with its moving hand at 540 x 960",
            Benchmark.MeasureFrames(game, Seconds, Benchmark.MeasureThreadCpuTime).Average(),
            "ms a frame",
            3
        );

        // The lesson and any lobby pop-ups must be gone before counting, or their movement would
        // ask for drawing too.
        PopUpsManager.CurrentPopUp!.Closed();
        game.GoTo(ScreenType.MainMenu);
        game.CloseLobbyPopups();
        game.Wait(3);
        game.Screen.IsDrawn = false;
        var pictures = 0;
        var texts = "";
        var changes = 0;
        var stage = game.Screen.Stage;
        for (var end = Clock.Real + Seconds; Clock.Real < end; )
        {
            // Cleared before each frame, so that a set flag afterwards comes from this frame
            // alone.
            stage.NeedsDrawing = false;
            game.Wait();
            var now = string.Join('|', game.Texts);
            pictures = pictures + (stage.NeedsDrawing ? 1 : 0);
            // The comparison starts with an empty text, so the first frame with any text counts as
            // a change.
            changes = changes + (now != texts ? 1 : 0);
            texts = now;
        }

        Benchmark.Print(
            $"pictures of a lobby at rest in {Seconds} s, in which its texts changed {changes} times",
            pictures,
            "pictures",
            changes
        );
    }
}
