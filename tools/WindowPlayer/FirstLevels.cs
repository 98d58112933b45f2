using System.Diagnostics;
using Lexora.Game.Tests;

namespace Lexora.WindowPlayer;

/// <summary>A new player's way, gone in several windows at once.</summary>
internal sealed class FirstLevels(IReadOnlyList<GameWindow> windows, string pictures)
{
    /// <summary>Seconds that one window may be behind another.</summary>
    private const double SyncTimeout = 20;

    /// <summary>What rests may lie a pixel off, but no letter may look different. So squares of so many pixels are compared.</summary>
    private const int Square = 8;
    private const int MaxDifferentPixels = 3;
    private const int Tolerance = 32;

    private HeadlessGame ahead = null!;
    private StepTracker? trail;

    /// <summary>Wins levels, at least until the way has led through the lobby.</summary>
    /// <param name="last">The level that is not won any more.</param>
    public void Win(string language = Locally.DefaultLanguage, int last = 3)
    {
        using var files = new OwnFiles();
        PlayedGame.SetConsent(GameWindow.Consent);
        using var only = trail = windows.Count == 1 ? new(windows[0], pictures) : null;
        using var player = new PlayedGame(BootScene.Build()) { IsNewPlayer = true, Calm = only == null ? 0 : 1 };
        ahead = player.Screen;
        ahead.Time.UtcNow = DateTime.UtcNow;
        var twin = new ReferenceGame(player, windows, Compare);
        twin.StartMirroring();
        Answer(Locally.GetLocal(LexoraKeys.CONSENT_REFUSE), "while the banner is up");
        Answer(Name(language), $"screen_name: {TransitionScreenType.LanguageSelection.ToAnalyticsString()}");
        player.Wait(1);
        player.Tap(Locally.GetLocal(LocallyKeys.CONTINUE, language));
        WaitForLog("LoadingComplete = true");
        Answer(Locally.GetLocal(LocallyKeys.PLAY), "Playing SFX: welcome_appear");
        player.Learn();
        player.GoToBoard();
        while (PlayedGame.Level < last)
        {
            twin.Win();
        }

        WaitForLog($"Attempting to load level at index: {last}");
        twin.WaitForWindows();

        void Answer(string text, string sign)
        {
            WaitForLog(sign);
            player.WaitForPopup();
            player.Tap(text);
        }
    }

    private static string Name(string language) =>
        ConfigController
            .Instance.GetConfig<LanguagesReferenceConfig>()
            .languages.First(known => known.code == language)
            .name;

    private void WaitForLog(string text)
    {
        foreach (var window in windows)
        {
            window.WaitForLog(text);
        }
    }

    /// <summary>All windows look the same, or soon will.</summary>
    private void Compare(bool isCarrying)
    {
        var name = isCarrying ? "window-drag" : "window";

        // The hand of a lesson never rests, and is never in two windows at the same place.
        if (
            ahead.Stage.FindAll<DragTutorial>().FirstOrDefault(static tutorial => tutorial.TileToDrag != null) is
            { } tutorial
        )
        {
            WaitForLog(tutorial.StartLogMessage);
            Thread.Sleep(1000);
            return;
        }

        // What can't be compared with another window must have come as far as the twin.
        if (trail != null)
        {
            trail.WaitForWindow(isAtRest: false);
            Thread.Sleep(isCarrying ? 0 : 1000);
            return;
        }

        for (var end = Stopwatch.StartNew(); ; Thread.Sleep(200))
        {
            var seen = windows.Select(window => TakeScreenshot(window, name)).ToArray();
            var difference = seen.Max(picture => Difference(seen[0], picture));
            Array.ForEach(seen, static picture => picture.Dispose());
            if (difference <= MaxDifferentPixels)
            {
                return;
            }

            if (end.Elapsed.TotalSeconds > SyncTimeout)
            {
                throw new TimeoutException(
                    $"The windows differ in {difference} places: see {pictures}. Where they should be can be read: {string.Join(" | ", ahead.Texts)}\nThe last words of one:\n{windows[0].LogTail}"
                );
            }
        }
    }

    private SKBitmap TakeScreenshot(GameWindow window, string name)
    {
        var path = Path.Combine(pictures, $"{name}-{window.Name}.png");
        window.SavePicture(path);
        using var picture = SKBitmap.Decode(path);
        return picture.Resize(
            new SKSizeI(picture.Width / Square, picture.Height / Square),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
        );
    }

    private static int Difference(SKBitmap one, SKBitmap other) =>
        one
            .Pixels.Zip(other.Pixels)
            .Count(static pair =>
                Math.Abs(pair.First.Red - pair.Second.Red) > Tolerance
                || Math.Abs(pair.First.Green - pair.Second.Green) > Tolerance
                || Math.Abs(pair.First.Blue - pair.Second.Blue) > Tolerance
            );
}
