using Lexora.Game.Tests;

namespace Lexora.WindowPlayer;

/// <summary>
/// A player who has completed the tutorials and plays in a real window. The reference game has the same files and the
/// same date.
/// </summary>
internal sealed class ReturningPlayer : IDisposable
{
    /// <summary>Time for the game and the local backend to write their files.</summary>
    private static readonly TimeSpan SaveDelay = TimeSpan.FromSeconds(2);

    /// <summary>Extra time in case the machine is busy.</summary>
    private static readonly TimeSpan Margin = TimeSpan.FromSeconds(1);

    /// <summary>Max duration of a transition between screens, in seconds.</summary>
    private const double MaxTransition = 6;

    private readonly TestFiles files = new();
    private readonly string pictures;
    private readonly StepTracker stepTracker;

    /// <param name="level">The player's next main level.</param>
    /// <param name="days">Number of days by which the game's calendar is set forward, to select an event.</param>
    /// <param name="link">The link with which the game is opened, or an empty text.</param>
    public ReturningPlayer(string program, string pictures, string language, int level, int days = 0, string link = "")
    {
        this.pictures = pictures;
        TestGame.SetBackend("""{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }""");
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "welcomeBackOffer": 0, "holidayOffer": 0 }"""
        );

        // The manual clock of the reference game always starts on the same date, so shift its calendar to today.
        var daysToToday = (DateTime.UtcNow.Date - new ManualTime().UtcNow.Date).Days;
        CreateSave(language, level, days + daysToToday);
        ShiftCalendar(days);
        Thread.Sleep(SaveDelay);
        GameWindow.Copy(Files.DataFolder, Path.Combine(files.Folder, "memory", "Lexora"));
        ShiftCalendar(days + daysToToday);

        Window = new GameWindow(program, RenderBackend.Memory, files.Folder, TestGame.NoConsentRequired, link);
        Window.WaitForLog("LoadingComplete = true");
        Thread.Sleep(TimeSpan.FromSeconds(MaxTransition));
        Player = new TestGame(BootScene.Build(link));
        Player.WaitFor(
            static () => Stage.Current!.SceneName == "Gameplay" && SeasonEventManager.Instance.EventId != null,
            "the event"
        );
        Player.Wait(5);
        stepTracker = new(Window, pictures);
        ReferenceGame = new(Player, [Window], Compare);
        ReferenceGame.StartMirroring();
    }

    public GameWindow Window { get; }

    public TestGame Player { get; }

    public ReferenceGame ReferenceGame { get; }

    /// <summary>
    /// Waits until all transitions have ended, checks that the window has logged the same analytics events, and saves a
    /// screenshot.
    /// </summary>
    public void Save(string name)
    {
        Player.Wait(MaxTransition);
        ReferenceGame.WaitForWindows();
        stepTracker.WaitForWindow(isIdle: true);
        Window.SavePicture(Path.Combine(pictures, $"{name}.png"));
    }

    public void Tap<T>()
        where T : Component => Tap(Player.Screen.Stage.FindAll<T>().First());

    public void Tap(Component component) => Player.Screen.Tap(TestGame.PositionOf(component));

    public void Dispose()
    {
        stepTracker.Dispose();
        Player.Dispose();
        Window.Dispose();
        files.Dispose();
    }

    private void Compare(bool isDragging)
    {
        if (!isDragging)
        {
            stepTracker.WaitForWindow(isIdle: false);
            Thread.Sleep(Margin);
        }
    }

    private static void CreateSave(string language, int level, int days)
    {
        using var player = new TestGame();
        Locally.SaveDeviceLanguageCode(language);
        SaveManager.CurrentLevel = level;
        DailyChallengeManager.Instance.IsSplashShown = DailyChallengeManager.Instance.IsFtueCompleted = true;
        SaveManager.IsColorLevelSplashShown = true;
        CalendarOffset.Days = days;
        player.Wait(2);
    }

    private static void ShiftCalendar(int days)
    {
        KeyValueStore.Current.Set("calendar_shift_days", days);
        KeyValueStore.Current.Flush();
    }
}
