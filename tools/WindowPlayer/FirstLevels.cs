using System.Diagnostics;
using Lexora.Game.Tests;

namespace Lexora.WindowPlayer;

/// <summary>
/// Plays the first levels as a new player, in one or several windows at the same time. Checks that all windows look the
/// same.
/// </summary>
internal sealed class FirstLevels(IReadOnlyList<GameWindow> windows, string pictures)
{
    /// <summary>The maximum time in seconds by which one window may be slower than another.</summary>
    private const double SyncTimeout = 20;

    /// <summary>
    /// Screenshots are scaled down by this factor before they are compared. That ignores offsets of one pixel, but not
    /// a different letter.
    /// </summary>
    private const int Downscale = 8;
    private const int MaxDifferentPixels = 3;

    /// <summary>The maximum difference per color channel at which two pixels count as equal.</summary>
    private const int Tolerance = 32;

    private HeadlessGame headlessGame = null!;
    private StepTracker? stepTracker;

    /// <param name="last">The last level to open. It isn't played.</param>
    public void Win(string language = Locally.DefaultLanguage, int last = 3)
    {
        using var files = new TestFiles();
        TestGame.SetConsent(GameWindow.Consent);
        using var tracker = windows.Count == 1 ? new StepTracker(windows[0], pictures) : null;
        stepTracker = tracker;
        using var player = new TestGame(BootScene.Build())
        {
            IsNewPlayer = true,
            ButtonPressDelay = tracker == null ? 0 : 1,
        };
        headlessGame = player.Screen;
        headlessGame.Time.UtcNow = DateTime.UtcNow;
        var reference = new ReferenceGame(player, windows, Compare);
        reference.StartMirroring();
        Answer(Locally.GetLocal(LexoraKeys.CONSENT_REFUSE), "while the banner is up");
        Answer(NameOf(language), $"screen_name: {TransitionScreenType.LanguageSelection.ToAnalyticsString()}");
        player.Wait(1);
        player.Tap(Locally.GetLocal(LocallyKeys.CONTINUE, language));
        WaitForLog("LoadingComplete = true");
        Answer(Locally.GetLocal(LocallyKeys.PLAY), "Playing SFX: welcome_appear");
        player.PlayTutorial();
        player.GoToBoard();
        while (TestGame.Level < last)
        {
            reference.Win();
        }

        WaitForLog($"Attempting to load level at index: {last}");
        reference.WaitForWindows();

        // Presses the button with the given text as soon as all windows have written `logText` to their logs.
        void Answer(string text, string logText)
        {
            WaitForLog(logText);
            player.WaitForPopup();
            player.Tap(text);
        }
    }

    private static string NameOf(string language) =>
        ConfigController
            .Instance.GetConfig<LanguagesReferenceConfig>()
            .languages.First(entry => entry.code == language)
            .name;

    private void WaitForLog(string text)
    {
        foreach (var window in windows)
        {
            window.WaitForLog(text);
        }
    }

    /// <summary>Waits until all windows look the same.</summary>
    private void Compare(bool isDragging)
    {
        var name = isDragging ? "window-drag" : "window";

        // The tutorial's hand never stops moving, so wait for a line in the log instead of comparing screenshots.
        if (
            headlessGame.Stage.FindAll<DragTutorial>().FirstOrDefault(static tutorial => tutorial.TileToDrag != null) is
            { } tutorial
        )
        {
            WaitForLog(tutorial.StartLogMessage);
            Thread.Sleep(1000);
            return;
        }

        // With a single window, there are no other screenshots to compare. Compare the window's analytics events with
        // those of the headless reference game instead.
        if (stepTracker != null)
        {
            stepTracker.WaitForWindow(isIdle: false);
            Thread.Sleep(isDragging ? 0 : 1000);
            return;
        }

        var watch = Stopwatch.StartNew();
        while (true)
        {
            var screenshots = windows.Select(window => TakeScreenshot(window, name)).ToArray();
            var difference = screenshots.Max(screenshot => CountDifferentPixels(screenshots[0], screenshot));
            Array.ForEach(screenshots, static screenshot => screenshot.Dispose());
            if (difference <= MaxDifferentPixels)
            {
                return;
            }

            if (watch.Elapsed.TotalSeconds > SyncTimeout)
            {
                throw new TimeoutException(
                    $"""
                    The windows look different in {difference} places, see the screenshots in {pictures}.
                    Texts in the reference game: {string.Join(" | ", headlessGame.Texts)}
                    The last log lines of the first window are:
                    {windows[0].LogTail}
                    """
                );
            }

            Thread.Sleep(200);
        }
    }

    private SKBitmap TakeScreenshot(GameWindow window, string name)
    {
        var path = Path.Combine(pictures, $"{name}-{window.Name}.png");
        window.SavePicture(path);
        using var picture = SKBitmap.Decode(path);
        return picture.Resize(
            new SKSizeI(picture.Width / Downscale, picture.Height / Downscale),
            new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear)
        );
    }

    private static int CountDifferentPixels(SKBitmap one, SKBitmap other) =>
        one
            .Pixels.Zip(other.Pixels)
            .Count(static pair =>
                Math.Abs(pair.First.Red - pair.Second.Red) > Tolerance
                || Math.Abs(pair.First.Green - pair.Second.Green) > Tolerance
                || Math.Abs(pair.First.Blue - pair.Second.Blue) > Tolerance
            );
}
