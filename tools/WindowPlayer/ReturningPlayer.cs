using Lexora.Game.Tests;

namespace Lexora.WindowPlayer;

/// <summary>Somebody who knows the game and plays it in a real window. A twin with the same files goes ahead, on the same day.</summary>
internal sealed class ReturningPlayer : IDisposable
{
    /// <summary>What the game and its backend have still to write.</summary>
    private static readonly TimeSpan SaveDelay = TimeSpan.FromSeconds(2);

    /// <summary>What a busy machine needs more.</summary>
    private static readonly TimeSpan Margin = TimeSpan.FromSeconds(1);

    /// <summary>Seconds.</summary>
    private const double MaxTransition = 6;

    private readonly OwnFiles files = new();
    private readonly string pictures;
    private readonly StepTracker trail;

    /// <param name="level">The main game's next level.</param>
    /// <param name="days">How far ahead the calendar is, by which the event is chosen.</param>
    /// <param name="link">What the game is opened with, if anything.</param>
    public ReturningPlayer(string program, string pictures, string language, int level, int days = 0, string link = "")
    {
        this.pictures = pictures;
        PlayedGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        files.LayOver(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "welcomeBackOffer": 0, "holidayOffer": 0 }"""
        );

        // The twin's clock stands still between its frames, on a day of its own.
        var behind = (DateTime.UtcNow.Date - new ManualTime().UtcNow.Date).Days;
        Prepare(language, level, days + behind);
        Set(days);
        Thread.Sleep(SaveDelay);
        GameWindow.Copy(Files.DataFolder, Path.Combine(files.Folder, "memory", "Lexora"));
        Set(days + behind);

        Window = new GameWindow(program, RenderBackend.Memory, files.Folder, PlayedGame.NobodyAsks, link);
        Window.WaitForLog("LoadingComplete = true");
        Thread.Sleep(TimeSpan.FromSeconds(MaxTransition));
        Player = new PlayedGame(BootScene.Build(link));
        Player.WaitFor(
            static () => Stage.Current!.SceneName == "Gameplay" && SeasonEventManager.Instance.EventId != null,
            "the event"
        );
        Player.Wait(5);
        trail = new(Window, pictures);
        ReferenceGame = new(Player, [Window], Compare);
        ReferenceGame.StartMirroring();
    }

    public GameWindow Window { get; }

    public PlayedGame Player { get; }

    public ReferenceGame ReferenceGame { get; }

    /// <summary>Lets both come to rest, keeps a picture, and sees to it that the window went the same way.</summary>
    public void Save(string name)
    {
        Player.Wait(MaxTransition);
        ReferenceGame.WaitForWindows();
        trail.WaitForWindow(isAtRest: true);
        Window.SavePicture(Path.Combine(pictures, $"{name}.png"));
    }

    public void Tap<T>()
        where T : Component => Tap(Player.Screen.Stage.FindAll<T>().First());

    public void Tap(Component part) => Player.Screen.Tap(PlayedGame.PlaceOf(part));

    public void Dispose()
    {
        trail.Dispose();
        Player.Dispose();
        Window.Dispose();
        files.Dispose();
    }

    private void Compare(bool isCarrying)
    {
        if (!isCarrying)
        {
            trail.WaitForWindow(isAtRest: false);
            Thread.Sleep(Margin);
        }
    }

    private static void Prepare(string language, int level, int days)
    {
        using var player = new PlayedGame();
        Locally.SaveDeviceLanguageCode(language);
        SaveManager.CurrentLevel = level;
        DailyChallengeManager.Instance.IsSplashShown = DailyChallengeManager.Instance.IsFtueCompleted = true;
        SaveManager.IsColorLevelSplashShown = true;
        CalendarOffset.Days = days;
        player.Wait(2);
    }

    private static void Set(int days)
    {
        KeyValueStore.Current.Set("calendar_shift_days", days);
        KeyValueStore.Current.Flush();
    }
}
