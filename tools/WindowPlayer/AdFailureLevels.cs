using System.Diagnostics;
using Lexora.Game.Tests;

namespace Lexora.WindowPlayer;

/// <summary>
/// Plays ten levels with ads while the ad network fails. Each level is played in a new window, and the game is killed
/// at its end. The saved progress must then contain everything that the player has earned.
/// </summary>
/// <param name="behavior">The source of the ads, see <see cref="AdsSettings.adBehavior"/>.</param>
/// <param name="failureMode">One of <see cref="FailureModes"/>.</param>
internal sealed class AdFailureLevels(string program, string pictures, int behavior, string failureMode) : IDisposable
{
    public static readonly string[] FailureModes = ["fails", "refuses", "throws", "silent"];

    /// <summary>
    /// The ad network's operation that fails in each level. The first level only has a banner, so operations of
    /// full-screen ads must not come first.
    /// </summary>
    private static readonly string[] Operations =
    [
        "initialize",
        "load",
        "isReady",
        "show",
        "displayed",
        "reward",
        "hidden",
        "revenue",
        "banner.create",
        "preBid.request",
    ];

    private const string SoundLogText = "Playing SFX";

    /// <summary>Max time to wait for the window's sounds, in seconds.</summary>
    private const double SoundTimeout = 5;

    /// <summary>
    /// Milliseconds to wait after a sound, so that the animation to which it belongs has ended, even on a busy machine.
    /// </summary>
    private const int DelayAfterSound = 400;

    private readonly TestFiles files = new();

    /// <summary>
    /// Number of sounds that the reference game has played since the last press. The window must play as many.
    /// </summary>
    private int soundCount;

    private string WindowFolder => Path.Combine(files.Folder, "window");

    private string WindowFiles => Path.Combine(WindowFolder, "memory", "Lexora");

    /// <summary>The player's level, coins and hints. They must not be lost when the game is killed.</summary>
    private static string Inventory => $"level {TestGame.Level}, {SaveManager.Coins} coins, {SaveManager.Hints} hints";

    public void Win()
    {
        files.OverrideSettings(
            typeof(AdsSettings),
            $$"""
            {
                "adBehavior": {{behavior}}, "showInterAfterPlayButton": 1, "showInterAfterLevelComplete": 1, "bannerStartLevel": 1,
                "interstitialStartTimeout": 0, "interstitialTimeout": 0, "timeoutAfterRewardedAd": 0, "flexibleAd": 0,
                "bootInterLoadDelay": 0, "bootRewardLoadDelay": 0
            }
            """
        );

        // Enable coins, which an ad can double. Disable daily features, because the window and the reference game have
        // different dates.
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "coinEconomy": 1, "dailyGoals": 0, "welcomeBackOffer": 0 }"""
        );
        Log.LineWritten += CountSounds;

        // Start with the files of a player who has completed the tutorial.
        files.Kill(new TestGame());
        GameWindow.Copy(Files.DataFolder, WindowFiles);
        var expected = "";
        foreach (var operation in Operations)
        {
            files.OverrideSettings(
                typeof(MediationSettings),
                $$"""{ "latency": [0.1, 0.1], "fillRate": 1, "faults": { "{{operation}}": { "{{failureMode}}": true } } }"""
            );
            expected = Win(operation, expected);
        }

        using var last = new TestGame();
        CheckInventory(expected);
    }

    public void Dispose()
    {
        Log.LineWritten -= CountSounds;
        files.Dispose();
    }

    /// <param name="expected">The inventory after the previous level; empty for the first level.</param>
    /// <returns>The inventory after this level.</returns>
    private string Win(string operation, string expected)
    {
        var watch = Stopwatch.StartNew();
        soundCount = 0;
        var name = $"{behavior}-{failureMode}-{operation}";
        var window = new GameWindow(program, RenderBackend.Memory, WindowFolder, TestGame.NoConsentRequired);
        var player = new TestGame(BootScene.Build()) { ButtonPressDelay = 1 };
        try
        {
            var reference = new ReferenceGame(player, [window], _ => WaitForSounds(window));
            reference.StartMirroring();
            window.WaitForLog("LoadingComplete = true");

            // Give the reference game time to load what the window has already loaded, such as ads.
            player.WaitFor(static () => SplashScreenManager.LoadingComplete, "the end of the loading screen");
            player.Wait(5);
            player.GoToBoard();
            CheckInventory(expected);
            var number = TestGame.Level;
            var coins = SaveManager.Coins;
            player.Solve();
            player.WaitFor(() => TestGame.Level > number, $"the end of level {number}");
            player.WaitForPopup();
            var reward = LevelCompleteRewardHandler.Instance.TotalBaseReward;

            // Every third ad is closed early.
            var watchesToEnd = number % 3 != 0;
            var isDoubled = DoubleCoins(player, watchesToEnd, () => Save(reference, window, name));
            reference.ContinueToNextLevel();
            reference.WaitForWindows();
            window.WaitForLog($"Attempting to load level at index: {number + 1}");
            Save(reference, window, $"{name}-next");
            if (SaveManager.Coins != coins + (isDoubled ? 2 : 1) * reward)
            {
                throw new TimeoutException(
                    $"Wrong number of coins after level {number}: {SaveManager.Coins}. "
                        + $"Before: {coins}, reward: {reward}, doubled by an ad: {isDoubled}"
                );
            }

            Console.WriteLine(
                $"Level {number}, {operation} {failureMode}: {reward} coins{(isDoubled ? ", doubled" : "")}, "
                    + $"{watch.Elapsed.TotalSeconds:F0} s"
            );
            return Inventory;
        }
        catch (TimeoutException)
        {
            window.SavePicture(Path.Combine(pictures, $"{name}-stuck.png"));
            throw;
        }
        finally
        {
            files.Kill(player);
            window.Dispose();
            GameWindow.Copy(WindowFiles, Files.DataFolder);
            files.ReloadValues();
        }
    }

    /// <summary>Watches the ad that doubles the coins, if one is available.</summary>
    /// <param name="watchesToEnd">Whether the player watches the whole ad. Otherwise they don't get the reward.</param>
    /// <param name="onOpened">Called when the ad is open.</param>
    /// <returns>Whether the coins were doubled.</returns>
    private static bool DoubleCoins(TestGame player, bool watchesToEnd, Action onOpened)
    {
        var offer = player.Screen.Stage.FindAll<LevelCompletePopCoinHandler>().FirstOrDefault()?.adCoinButtonObject;
        if (offer?.IsActiveInScene != true || !offer.Get<Button>()!.Interactable)
        {
            return false;
        }

        player.Screen.Tap(TestGame.PositionOf(offer.Get<Button>()!));
        player.WaitFor(
            static () => AdNetwork.Instance.Screen.IsOpen || !AdsManager.Instance.IsFullscreenAdShowing,
            "the ad to open or fail"
        );
        if (!AdNetwork.Instance.Screen.IsOpen)
        {
            return false;
        }

        player.Wait(1);
        onOpened();
        player.WatchAd(watchesToEnd);
        return watchesToEnd;
    }

    private void Save(ReferenceGame reference, GameWindow window, string name)
    {
        reference.WaitForWindows();
        window.SavePicture(Path.Combine(pictures, $"{name}.png"));
    }

    private static void CheckInventory(string expected)
    {
        if (expected.Length > 0 && Inventory != expected)
        {
            throw new TimeoutException($"Saved progress was lost. Expected: {expected}. Actual: {Inventory}");
        }
    }

    /// <summary>
    /// Waits until the window has caught up with the reference game. Both must have played the same number of sounds
    /// since the last press.
    /// </summary>
    private void WaitForSounds(GameWindow window)
    {
        // Don't wait while an ad is open. The ad continues to run in the window, and the short time in which it can be
        // closed early would pass.
        var isAdOpen = AdNetwork.Instance.Screen.IsOpen;
        window.WaitForLines(SoundLogText, soundCount, isAdOpen ? 0 : SoundTimeout);
        Thread.Sleep(isAdOpen ? 0 : DelayAfterSound);
        soundCount = 0;
    }

    private void CountSounds(LogLevel level, string line) => soundCount += line.Contains(SoundLogText) ? 1 : 0;
}
