using Lexora.Game.Tests;

namespace Lexora.WindowPlayer;

/// <summary>The first level of the season event, won from the lobby in a real window.</summary>
internal static class SeasonLevel
{
    /// <summary>The main game's level at which the event is open.</summary>
    private const int Unlocked = 18;

    private static readonly TimeSpan LongestChange = TimeSpan.FromSeconds(6);

    /// <summary>What the game and its backend have still to write.</summary>
    private static readonly TimeSpan Writing = TimeSpan.FromSeconds(2);

    /// <summary>What a busy machine needs more.</summary>
    private static readonly TimeSpan Margin = TimeSpan.FromSeconds(1);

    /// <param name="days">How far ahead the calendar is, by which the event is chosen.</param>
    public static void Win(string program, string pictures, string language, int days)
    {
        using var files = new OwnFiles();
        PlayedGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        files.LayOver(typeof(GameplaySettings), """{ "dailyGoals": 0, "progressBarGift": 0, "welcomeBackOffer": 0, "holidayOffer": 0 }""");

        // The twin's clock stands still between its frames, on a day of its own.
        var behind = (DateTime.UtcNow.Date - new ManualTime().UtcNow.Date).Days;
        Begin(language, days + behind);
        Set(days);
        Thread.Sleep(Writing);
        GameWindow.Copy(Files.DataFolder, Path.Combine(files.Folder, "memory", "Lexora"));
        Set(days + behind);

        using var window = new GameWindow(program, DrawnBy.Memory, files.Folder, PlayedGame.NobodyAsks);
        window.WaitForLog("LoadingComplete = true");
        Thread.Sleep(LongestChange);
        using var player = new PlayedGame(BootScene.Build());
        player.WaitFor(static () => Stage.Current!.SceneName == "Gameplay" && SeasonEventManager.Instance.EventId != null, "the event");
        player.Wait(5);
        new Twin(player, [window], isCarrying =>
        {
            if (!isCarrying)
            {
                Thread.Sleep(Margin);
                window.SavePicture(Path.Combine(pictures, "season.png"));
            }
        }).Lead();

        player.GoToLobby();
        player.AnswerLobby();
        var name = $"season-{language}-{SeasonEventManager.Instance.EventId}";
        Tap<SeasonEventLobbyView>(player);
        player.WaitFor(static () => PopUpsManager.CurrentPopUp is SeasonHowToPlayPopUp { InputEnabled: true }, "how it works");
        player.Wait(1);
        player.Screen.Tap(PlayedGame.PlaceOf(PopUpsManager.CurrentPopUp!.Object.Find<Button>()!));
        player.WaitFor(static () => !PopUpsManager.IsOpen<SeasonHowToPlayPopUp>(), "the event's window");
        player.Wait(1);
        player.Tap(Locally.GetLocal(LocallyKeys.LEVEL_NO).Replace("{X}", "1", StringComparison.Ordinal));
        player.WaitFor(
            static () => KindOfPlay.Current is SeasonEventPlay && GameManager.AcceptInput && GameManager.Instance.IsGameActive, "the event's level");
        player.Wait(3);
        player.AnswerUntil(static () => !PopUpsManager.PopUpOpen, "the board");
        Thread.Sleep(LongestChange);
        window.SavePicture(Path.Combine(pictures, $"{name}-board.png"));
        player.Solve();
        player.WaitFor(static () => SaveManager.SeasonEvent!.completedLevels == 1, "the win");
        window.WaitForLog($"{UserPropertyKeys.CurrentPopup} - level_complete");
        Thread.Sleep(LongestChange);
        window.SavePicture(Path.Combine(pictures, $"{name}-won.png"));
        Console.WriteLine($"{name}: the first level was won in the real window with the mouse; pictures are in {pictures}.");
    }

    private static void Begin(string language, int days)
    {
        using var player = new PlayedGame();
        Locally.SaveDeviceLanguageCode(language);
        SaveManager.CurrentLevel = Unlocked;
        DailyChallengeManager.Instance.IsSplashShown = true;
        SaveManager.IsColorLevelSplashShown = true;
        ShiftedCalendar.Days = days;
        player.Wait(2);
    }

    private static void Set(int days)
    {
        KeyValueStore.Current.Set("calendar_shift_days", days);
        KeyValueStore.Current.Flush();
    }

    private static void Tap<T>(PlayedGame player)
        where T : Component => player.Screen.Tap(PlayedGame.PlaceOf(player.Screen.Stage.FindAll<T>().First()));
}
