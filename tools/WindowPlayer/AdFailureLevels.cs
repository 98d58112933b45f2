using System.Diagnostics;
using Lexora.Game.Tests;

namespace Lexora.WindowPlayer;

/// <summary>
/// Ten levels with adverts from the first one on, while the advertising network does wrong. Each is played in a new window, which
/// is killed at its end; what is found on the disk then must be what the player has earned.
/// </summary>
/// <param name="behavior">Which way the adverts come, as <see cref="AdsSettings.adBehavior"/> has it.</param>
/// <param name="way">What an operation does: "fails", "refuses", "throws" or "silent".</param>
internal sealed class AdFailureLevels(string program, string pictures, int behavior, string way) : IDisposable
{
    public static readonly string[] FailureModes = ["fails", "refuses", "throws", "silent"];

    /// <summary>One goes wrong in each level. The first level has no advert but the banner.</summary>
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

    private const string Sound = "Playing SFX";

    /// <summary>Seconds that a window may be behind in what can be heard.</summary>
    private const double SoundTimeout = 5;

    /// <summary>Milliseconds in which what was heard comes to rest, also on a busy machine.</summary>
    private const int AfterSound = 400;

    private readonly OwnFiles files = new();
    private int sounds;

    private string WindowFolder => Path.Combine(files.Folder, "window");

    private string WindowFiles => Path.Combine(WindowFolder, "memory", "Lexora");

    /// <summary>What a player would miss.</summary>
    private static string Inventory =>
        $"level {PlayedGame.Level}, {SaveManager.Coins} coins, {SaveManager.Hints} hints";

    public void Win()
    {
        files.LayOver(
            typeof(AdsSettings),
            $$"""
            {
                "adBehavior": {{behavior}}, "showInterAfterPlayButton": 1, "showInterAfterLevelComplete": 1, "bannerStartLevel": 1,
                "interstitialStartTimeout": 0, "interstitialTimeout": 0, "timeoutAfterRewardedAd": 0, "flexibleAd": 0,
                "bootInterLoadDelay": 0, "bootRewardLoadDelay": 0
            }
            """
        );

        // Coins are there to be doubled. What depends on the day would differ between the twin and the window.
        files.LayOver(typeof(GameplaySettings), """{ "coinEconomy": 1, "dailyGoals": 0, "welcomeBackOffer": 0 }""");
        Log.LineWritten += Listen;

        // Who has learned to play before can do so in the window too.
        files.Kill(new PlayedGame());
        GameWindow.Copy(Files.DataFolder, WindowFiles);
        var expected = "";
        foreach (var operation in Operations)
        {
            files.LayOver(
                typeof(MediationSettings),
                $$"""{ "latency": [0.1, 0.1], "fillRate": 1, "faults": { "{{operation}}": { "{{way}}": true } } }"""
            );
            expected = Win(operation, expected);
        }

        using var last = new PlayedGame();
        Check(expected);
    }

    public void Dispose()
    {
        Log.LineWritten -= Listen;
        files.Dispose();
    }

    private string Win(string operation, string expected)
    {
        var start = Stopwatch.StartNew();
        sounds = 0;
        var name = $"{behavior}-{way}-{operation}";
        var window = new GameWindow(program, RenderBackend.Memory, WindowFolder, PlayedGame.NobodyAsks);
        var player = new PlayedGame(BootScene.Build()) { Calm = 1 };
        try
        {
            var twin = new ReferenceGame(player, [window], _ => WaitForSounds(window));
            twin.StartMirroring();
            window.WaitForLog("LoadingComplete = true");

            // What the window has long loaded must be there for the twin too.
            player.WaitFor(static () => SplashScreenManager.LoadingComplete, "the end of the start");
            player.Wait(5);
            player.GoToBoard();
            Check(expected);
            var (number, coins) = (PlayedGame.Level, SaveManager.Coins);
            player.Solve();
            player.WaitFor(() => PlayedGame.Level > number, $"the end of level {number}");
            player.WaitForPopup();
            var reward = LevelCompleteRewardHandler.Instance.TotalBaseReward;
            var isDoubled = DoubleCoins(player, isPatient: number % 3 != 0, () => Save(twin, window, name));
            twin.ContinueToNextLevel();
            twin.WaitForWindows();
            window.WaitForLog($"Attempting to load level at index: {number + 1}");
            Save(twin, window, $"{name}-next");
            if (SaveManager.Coins != coins + (isDoubled ? 2 : 1) * reward)
            {
                throw new TimeoutException(
                    $"{coins} coins and {reward} for level {number} became {SaveManager.Coins}, doubled: {isDoubled}"
                );
            }

            Console.WriteLine(
                $"level {number}, {operation} {way}: {reward} coins{(isDoubled ? ", doubled" : "")}, {start.Elapsed.TotalSeconds:F0} s"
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
            files.OpenValues();
        }
    }

    /// <summary>Watches an advert for the coins, if there is one, to its end or not. Gives whether the coins are earned.</summary>
    private static bool DoubleCoins(PlayedGame player, bool isPatient, Action look)
    {
        var offer = player.Screen.Stage.FindAll<LevelCompletePopCoinHandler>().FirstOrDefault()?.adCoinButtonObject;
        if (offer?.IsActiveInScene != true || !offer.Get<Button>()!.Interactable)
        {
            return false;
        }

        player.Screen.Tap(PlayedGame.PlaceOf(offer.Get<Button>()!));
        player.WaitFor(
            static () => AdNetwork.Instance.Screen.IsOpen || !AdsManager.Instance.IsFullscreenAdShowing,
            "an answer"
        );
        if (!AdNetwork.Instance.Screen.IsOpen)
        {
            return false;
        }

        player.Wait(1);
        look();
        player.WatchAdvert(isPatient);
        return isPatient;
    }

    private void Save(ReferenceGame twin, GameWindow window, string name)
    {
        twin.WaitForWindows();
        window.SavePicture(Path.Combine(pictures, $"{name}.png"));
    }

    private static void Check(string expected)
    {
        if (expected.Length > 0 && Inventory != expected)
        {
            throw new TimeoutException($"The player should have {expected}, and has {Inventory}");
        }
    }

    /// <summary>What the twin has heard since it last pressed something must be heard in the window before it goes on.</summary>
    private void WaitForSounds(GameWindow window)
    {
        // An advert goes on meanwhile, and can be left early only for so long.
        var isPatient = !AdNetwork.Instance.Screen.IsOpen;
        window.WaitForLines(Sound, sounds, isPatient ? SoundTimeout : 0);
        Thread.Sleep(isPatient ? AfterSound : 0);
        sounds = 0;
    }

    private void Listen(LogLevel level, string line) => sounds += line.Contains(Sound) ? 1 : 0;
}
