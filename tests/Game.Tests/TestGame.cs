using System.Text.Json.Nodes;
using Lexora.LevelCompiler.Playing;
using Lexora.LocalBackend;
using PlayableLevel.Pages;

namespace Lexora.Game.Tests;

/// <summary>Runs the whole game without a window. Tests read its texts, press its buttons and drag its tiles.</summary>
internal sealed class TestGame : IDisposable, IEventObserver<ScreenTransitionCompletedEvent>
{
    /// <summary>Backend settings without a delay.</summary>
    public const string FastBackend = """{ "faults": { "*": { "delay": 0 } } }""";

    /// <summary>Backend failure: the method can't be reached.</summary>
    public const string Unreachable = """{ "codes": [2, 2, 0, 2] }""";

    /// <summary>Backend failure: the method never responds.</summary>
    public const string Silent = """{ "silent": true }""";

    /// <summary>
    /// Backend failure: the method responds after the game's timeout. A short delay in real time is enough, because the
    /// simulated clock runs much faster.
    /// </summary>
    public const string Late = """{ "delay": 0.3 }""";

    /// <summary>Consent settings for a region where no consent is required.</summary>
    public const string NoConsentRequired = """{ "region": "other" }""";

    /// <summary>Default settings of the ad network: no ads until <see cref="EnableAds"/> is called.</summary>
    private const string NoAds = """{ "fillRate": 0, "latency": [0, 0] }""";

    private const string BackendVariable = $"LEXORA_{nameof(LocalBackendSettings)}";

    /// <summary>Offset from the center of a drop target, because players don't drop tiles exactly.</summary>
    private static readonly Vector2 DropOffset = new(-30, 20);

    /// <summary>Styles of the buttons that continue or close a popup, in order of preference.</summary>
    private static readonly SurfaceStyle[] Answers = [SurfaceStyle.Sun, SurfaceStyle.Linen, SurfaceStyle.Porcelain];

    private readonly HeadlessGame game;
    private readonly List<string> errors = [];
    private bool isOnTheWay;

    static TestGame()
    {
        SetBackend(Environment.GetEnvironmentVariable(BackendVariable) ?? FastBackend);
        SetConsent(NoConsentRequired);
        Environment.SetEnvironmentVariable($"LEXORA_{nameof(MediationSettings)}", NoAds);
        Desktop.Current = new NoDesktop();
    }

    public TestGame()
        : this(540, 960) { }

    /// <summary>Starts the whole game and continues to the first board.</summary>
    public TestGame(int width, int height)
        : this(BootScene.Build(), width, height)
    {
        try
        {
            GoToBoard();
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    /// <summary>Starts the game with a scene.</summary>
    /// <param name="utc">The start time. Set it here if the game reads it during startup.</param>
    public TestGame(Scene scene, DateTime? utc = null)
        : this(scene, 540, 960, utc) { }

    private TestGame(Scene scene, int width, int height, DateTime? utc = null)
    {
        if (Files.DataFolder == Files.DefaultDataFolder)
        {
            throw new InvalidOperationException(
                $"Create {nameof(TestFiles)} first, to protect the data of the real game."
            );
        }

        game = new(width, height);
        game.Time.UtcNow = utc ?? game.Time.UtcNow;
        Log.WritesToConsole = false;
        Log.LineWritten += Listen;
        game.IsDrawn = false;
        game.BeforeFrame = static () => Frame.WaitForWorkers();
        game.Stage.Open(scene);
        if (game.Stage.FindAll<BackendHost>().FirstOrDefault() is { } backend)
        {
            _ = SkyloomService.Instance.SDK;
            LocalHost[] hosts =
            [
                game.Stage.FindAll<ContentHost>().Single().Host,
                game.Stage.FindAll<AdHost>().Single().Host,
            ];
            game.BeforeFrame = () =>
            {
                // Finished work can start other work, so wait until there is none left.
                while (
                    Frame.WaitForWorkers()
                    | backend.Platform.WaitUntilIdle()
                    | hosts.Count(static host => host.WaitUntilIdle()) > 0
                ) { }
            };
        }

        game.Wait();
    }

    /// <summary>Raised for every error that any game logs.</summary>
    public static event Action<string>? ErrorLogged;

    public HeadlessGame Screen => game;

    /// <summary>Whether to play the tutorials of the first levels. By default they are marked as completed.</summary>
    public bool IsNewPlayer { get; set; }

    /// <summary>Seconds to wait before and after pressing a button, for tests that examine every frame.</summary>
    public double ButtonPressDelay { get; set; }

    public IReadOnlyList<string> Errors => errors;

    /// <summary>All visible texts, from back to front.</summary>
    public IReadOnlyList<string> Texts => game.Texts;

    /// <summary>How often the game has tried to quit.</summary>
    public static int Quits { get; private set; }

    public static int Level => LevelManager.CurrentLevelIndex(GameType.MainGame);

    /// <summary>
    /// The level, moves, hints, board and markers as text: everything that must survive a killed process.
    /// </summary>
    public static string Progress
    {
        get
        {
            var board = WordManager
                .Instance.BoardModel!.Cells.OrderBy(static cell => cell.GridIndex)
                .Select(static cell =>
                    $"{cell.WordText}{(cell.IsRevealed ? "!" : "")}{(cell is { IsRevealed: false, PaintColorIndex: >= 0 } ? cell.PaintColorIndex : "")}"
                );
            var markers = MarkersManager.Instance.markers.Select(static marker =>
                $"{marker.IsCompleted}{marker.TotalSelectedWords}"
            );

            // Watching an ad for moves can raise the total number of moves above that of the level. The higher total
            // isn't saved, so ignore it.
            var moves = EnergyManager.Instance.CurrentEnergy;
            var total = EnergyManager.Instance.TotalEnergy;
            return $"level {Level}, {moves} of {Math.Min(total, LevelManager.Instance.CurrentLoadedLevel!.energy)} moves, {SaveManager.Hints} hints: "
                + $"{string.Join(' ', board)} | {string.Join(' ', markers)}";
        }
    }

    /// <summary>The cloud save without times and change counters.</summary>
    public static JsonNode CloudProgress
    {
        get
        {
            var save = JsonNode.Parse(PlayerSave.Instance.CloudSaveConfig!.GetJson())!;
            save["saveTime"] = save["gameStatistics"]!["playtime"] = null;
            save["playerInventoryData"]!["changes"] = save["playerInventoryData"]!["total"] = null;
            return save;
        }
    }

    /// <summary>Sets the backend settings for games that are started afterwards.</summary>
    public static void SetBackend(string settings) => Environment.SetEnvironmentVariable(BackendVariable, settings);

    /// <summary>Makes one backend method fail in games that are started afterwards.</summary>
    public static void SetFault(string method, string fault) =>
        SetBackend($$"""{ "faults": { "*": { "delay": 0 }, "{{method}}": {{fault}} } }""");

    /// <summary>
    /// Sets the region and the behavior of the consent platform for games that are started afterwards.
    /// </summary>
    public static void SetConsent(string settings) =>
        Environment.SetEnvironmentVariable($"LEXORA_{nameof(ConsentSettings)}", settings);

    /// <summary>Opens a level of the main game.</summary>
    public void Open(int number)
    {
        SaveManager.CurrentLevel = number;
        EventManager.Instance.Notify(new LevelSelectedEvent(number, GameType.MainGame));
        WaitFor(
            () => LevelManager.Instance.CurrentLoadedLevel?.levelNumber == number && GameManager.AcceptInput,
            $"level {number}"
        );
        BeginLevel();
    }

    /// <summary>Goes to another screen and waits until it is shown.</summary>
    public void GoTo(ScreenType screen)
    {
        isOnTheWay = true;
        EventManager.Instance.Subscribe(this);
        EventManager.Instance.Notify(new ScreenTransitionEvent(screen, playAnimation: true));
        WaitFor(() => !isOnTheWay && GameManager.AcceptInput, $"the screen {screen}");
        EventManager.Instance.Unsubscribe(this);
        game.Wait(1.5);
    }

    void IEventObserver<ScreenTransitionCompletedEvent>.OnNotify(ScreenTransitionCompletedEvent completed) =>
        isOnTheWay = false;

    /// <summary>Opens a popup and waits until it accepts input.</summary>
    public PopUp Open(PopUpType type) => Opened(PopUpsManager.ShowPopUp(type), $"{type}");

    public T Open<T>()
        where T : PopUp => (T)Opened(PopUpsManager.ShowPopUp<T>(), typeof(T).Name);

    public PopUp Open(PopUpTemplate template) => Opened(PopUpsManager.ShowPopUp(template), template.Name);

    /// <summary>Clicks the element with this text.</summary>
    public void Tap(string text) => game.Tap(text);

    public void Drag(string text, string onto) => game.Drag(text, onto);

    /// <summary>Runs the game for one frame or longer.</summary>
    public void Wait(double seconds = 0) => game.Wait(seconds);

    /// <summary>Wins the current level and continues to the next.</summary>
    public void Win()
    {
        var number = Level;
        Solve();
        WaitFor(() => Level == number + 1, $"the end of level {number}");
        GoToBoard();
    }

    /// <summary>Continues from any screen by the fastest way until a board can be played.</summary>
    public void GoToBoard()
    {
        WaitFor(() => IsAtBoard || GoOn(), $"the board of level {Level}");
        BeginLevel();
    }

    /// <summary>Waits for the level to start and closes its popups.</summary>
    private void BeginLevel()
    {
        game.Wait(2);
        WaitFor(() => CloseAd() && AnswerPopup(), "the level to start");
        WaitFor(static () => !WordManager.Instance.AreTilesEntering, "the tiles");
        game.Wait(0.3);
    }

    /// <summary>Plays the tutorials of the first level and wins it.</summary>
    public void PlayTutorial()
    {
        var number = Level;
        ClosePopupsUntil(static () => SaveManager.IsMergeCompleted, "the end of the tutorials");
        WaitFor(
            () =>
            {
                if (Level == number && AnswerPopup() && GameManager.AcceptInput && SimulatedPlayer.GoodMove is { } move)
                {
                    Drag(move.Word.SequenceIndex, move.Target.SequenceIndex);
                }

                return Level > number;
            },
            "the end of the first level"
        );
    }

    /// <summary>Makes all moves that solve the current level.</summary>
    public void Solve()
    {
        WaitFor(static () => !WordManager.Instance.AreTilesEntering, "the tiles");
        var level = LevelManager.Instance.CurrentLoadedLevel!;
        if (!LevelManager.Instance.IsScrewdriverLevel(level))
        {
            // Ignore the level's planks, as the game does until it has introduced planks.
            level = JsonSerializer.Deserialize<Lexora.Gameplay.Models.Level>(
                JsonSerializer.Serialize(level, Lexora.Gameplay.Models.Level.Json),
                Lexora.Gameplay.Models.Level.Json
            )!;
            level.screwdriverRaw = null;
        }

        var solution = Solver.Solve(level, 0)!;
        foreach (var (word, target) in solution.Drags)
        {
            Drag(word, target);
        }

        foreach (var category in solution.Painted)
        {
            Paint(category);
        }
    }

    /// <summary>Waits until a popup is open and accepts input.</summary>
    public void WaitForPopup()
    {
        WaitFor(() => PopUpsManager.CurrentPopUp is { IsActiveAndEnabled: true } popUp && IsReady(popUp), "a popup");
        game.Wait(0.4);
    }

    /// <summary>Drags one word onto another.</summary>
    public void Drag(int word, int target)
    {
        Hold(word, target);
        Release();
        game.Wait(0.1);
    }

    /// <summary>Drags a word over another one without releasing it.</summary>
    public void Hold(int word, int target)
    {
        var from = Tile(word);
        var to = Tile(target);
        WaitFor(
            () =>
                GameManager.AcceptInput
                && from.currentWordState == WordState.None
                && to.currentWordState == WordState.None,
            $"{from.WordText} to be free"
        );
        game.Press(PositionOf(from));
        game.Move(PositionOf(to) + DropOffset);
        game.Wait(0.1);
    }

    public void Release() => game.Release(game.Stage.Pointer.Position);

    /// <summary>Whether the game is idle: nothing moves, and timers fire at most every 0.2 s.</summary>
    public bool IsAtRest()
    {
        // A timer that fires rarely may be due right now, so wait for it and check again.
        const double MinDelay = 0.2;
        if (IsLong(game.Stage.UntilNextFrame(drawn: false)))
        {
            return true;
        }

        game.Wait(MinDelay);
        return IsLong(game.Stage.UntilNextFrame(drawn: false));

        static bool IsLong(double? rest) => rest is null or > MinDelay;
    }

    /// <summary>Waits until found categories are revealed and the board accepts input.</summary>
    public void Rest()
    {
        WaitFor(() => GameManager.AcceptInput, "the board's animations to end");
        game.Wait(0.5);
    }

    public void Dispose()
    {
        game.Dispose();
        PlayButton.LevelToLoad = 0;
        PlayButton.LevelStartInProgress = false;
        Log.LineWritten -= Listen;
    }

    /// <summary>Runs the game until a condition is met. Throws after one simulated minute.</summary>
    public void WaitFor(Func<bool> condition, string what)
    {
        for (var timeout = 0; !condition(); timeout++)
        {
            if (timeout > 60 * 60)
            {
                throw new TimeoutException(
                    $"Waited in vain for {what} on level {Level}: {string.Join(" | ", errors.Distinct())}; to be read: {string.Join(" | ", Texts)}"
                );
            }

            game.Wait();
            if (!SplashScreenManager.LoadingComplete || timeout > 10 * 60)
            {
                Thread.Sleep(1);
            }
        }
    }

    /// <summary>The center of a word's tile on the canvas.</summary>
    public static Vector2 PositionOf(int word) => PositionOf(Tile(word));

    public static Vector2 PositionOf(Component part) => part.Box.CanvasCenter;

    private static bool IsAtBoard =>
        Stage.Current!.SceneName == "Gameplay"
        && ScreenTransitionManager.CurrentScreen == TransitionScreenType.Gameplay
        && GameManager.Instance is { IsCompleted: false, IsGameActive: true }
        && GameManager.AcceptInput;

    /// <summary>Continues to the lobby and closes everything that opens on the way.</summary>
    public void GoToLobby()
    {
        WaitFor(() => ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby || GoOn(), "the lobby");
        game.Wait();
    }

    /// <summary>Enables ads and waits until a rewarded one is loaded.</summary>
    public void EnableAds()
    {
        var network = AdNetwork.Instance.Simulation;
        network.Scenario = network.Scenario with { FillRate = 1 };
        WaitFor(() => network.IsInitialized, "the ad network");
        game.Wait(2);
        if (AdService.Instance.AdModule is HalcyraAdModule)
        {
            Halcyra.LoadFirstInterstitialAd();
            Halcyra.LoadFirstRewardedAd();
        }

        WaitFor(static () => AdsManager.Instance.IsHintRewardedAdAvailable, "an ad");
    }

    /// <summary>Waits for an ad, watches it or skips it, and waits for the result.</summary>
    public void WatchAd(bool isPatient = true)
    {
        WaitFor(static () => AdNetwork.Instance.Screen.IsOpen, "the ad");
        game.Wait(isPatient ? 11 : 1);
        WaitFor(CloseAd, "the end of the ad");
        game.Wait(1);
    }

    private bool CloseAd()
    {
        // Find a button that closes the ad: any button except the green one, which continues the ad.
        var wayOut = game
            .Stage.FindAll<FullscreenAdView>()
            .FirstOrDefault(static ad => ad.IsOpen)
            ?.Object.FindAll<Button>()
            .FirstOrDefault(static button => button.Style != SurfaceStyle.Leaf);
        if (wayOut != null)
        {
            game.Tap(PositionOf(wayOut));
            game.Wait(0.3);
        }

        return !AdNetwork.Instance.Screen.IsOpen;
    }

    /// <summary>
    /// Closes all popups that open automatically in the lobby. Ends early if one of them starts a level.
    /// </summary>
    public void CloseLobbyPopups()
    {
        for (var quiet = 0; quiet < 3 && ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby; quiet++)
        {
            game.Wait(1);
            quiet = PopUpsManager.PopUpOpen ? -1 : quiet;
            AnswerPopup();
        }
    }

    /// <summary>Closes popups until a condition is met.</summary>
    public void ClosePopupsUntil(Func<bool> condition, string what) =>
        WaitFor(() => condition() || (AnswerPopup() && false), what);

    /// <summary>Presses the button that continues the game, if there is one.</summary>
    private bool GoOn()
    {
        CloseAd();
        if (game.Stage.FindAll<PageView>().Any(static page => page.IsShown))
        {
            game.PressBack();
        }

        if (
            AnswerPopup()
            && TransitionScreen.Up == null
            && game.Stage.FindAll<PlayButton>().FirstOrDefault() is { } play
            && PlayButton.CanStartLevel()
        )
        {
            Press(play);
        }

        return false;
    }

    /// <summary>Continues or closes the open popup. Returns true if no popup is open.</summary>
    private bool AnswerPopup()
    {
        var open = game
            .Stage.FindAll<PopUp>()
            .LastOrDefault(static popUp => popUp is { InputEnabled: true, VirtuallyClosed: false });
        if (open is FTUEFirstOpenPopup && !IsNewPlayer)
        {
            SaveManager.IsCategoryCompleted =
                SaveManager.IsMergeCompleted =
                SaveManager.IsContinueLevelCompleted =
                    true;
            SaveManager.IsHintCompleted = SaveManager.IsEnergyFTUECompleted = SaveManager.IsHardModeCompleted = true;
            SaveManager.IsDailyGoalSplashFTUECompleted = SaveManager.IsDailyGoalFTUECompleted = true;
        }

        if (open is DragTutorial { TileToDrag: { } taught } tutorial)
        {
            game.Wait(ButtonPressDelay);
            Drag(
                taught.SequenceIndex,
                WordManager.Instance.GetWordAtGridIndex(tutorial.gridIndexOfTargetWord)!.SequenceIndex
            );
            return false;
        }

        if (open is DragTutorial { CanDismiss: false })
        {
            return false;
        }

        if (open is not { } popUp || popUp is FTUEColorLevelPopup)
        {
            return !PopUpsManager.PopUpOpen || PopUpsManager.IsOpen<FTUEColorLevelPopup>();
        }

        var buttons = popUp.Object.FindAll<Button>().Where(static button => button.Interactable).ToList();

        // Use the close button of popups whose main button would buy something or leave the current task.
        var next =
            popUp
                is DailyChallengePopUpView
                    or ShopPopupBase
                    or HolidayOfferPopup
                    or HintPurchasePopup
                    or NoAdsPopup
                    or SupportAddressPopup
                ? buttons.Find(static button => button.Object.Name == "close")
            : popUp is OutOfEnergyPopup
            && SaveManager.Coins < new ReviveController().GetCurrentReviveCost()
            && buttons.Find(static button => button.Object.Name == LocallyKeys.RESTART) is { } restart
                ? restart
            : Answers
                .Select(style => buttons.Find(button => button.Style == style))
                .FirstOrDefault(static button => button != null);
        Press(next ?? (Component)popUp);
        return false;
    }

    private void Press(Component button)
    {
        Rest();
        game.Tap(PositionOf(button));
        Rest();

        void Rest()
        {
            if (ButtonPressDelay > 0)
            {
                game.Wait(ButtonPressDelay);
            }
        }
    }

    private PopUp Opened(PopUp? popUp, string name)
    {
        game.Wait(0.4);
        WaitFor(() => popUp is not { IsActiveAndEnabled: true } || IsReady(popUp), $"{name} to be there");
        return popUp ?? throw new InvalidOperationException($"{name} doesn't open.");
    }

    /// <summary>Whether a popup accepts clicks on all its buttons.</summary>
    private static bool IsReady(PopUp popUp) =>
        popUp.InputEnabled && popUp.Object.FindAll<OrreryButton>().All(static button => !button.IsPriceLocked);

    private static WordItem Tile(int word) => WordManager.Instance.GetWordBySequenceIndex(word)!;

    /// <summary>Paints words of a category with the selected marker.</summary>
    public void Paint(string category, int words = int.MaxValue)
    {
        var markers = MarkersManager.Instance;
        WaitFor(() => GameManager.AcceptInput && MarkersManager.Interactable, "markers to paint with");
        if (markers.selectedMarker == null)
        {
            Press(markers.markers[0]);
        }

        WaitFor(() => markers.selectedMarker is { IsCompleted: false }, "a marker to paint with");
        foreach (
            var tile in WordManager
                .Instance.GetWordsInCategory(category)
                .Where(tile => tile.Object.IsActiveInScene && !tile.IsPainted())
                .Take(words)
        )
        {
            game.Tap(PositionOf(tile));
            game.Wait(0.1);
        }
    }

    private void Listen(LogLevel level, string line)
    {
        // A missing sound is only a warning, because remote settings can remove it. In tests, its name is misspelled.
        if (level == LogLevel.Error || line.StartsWith("[AudioManager] Failed to load", StringComparison.Ordinal))
        {
            errors.Add(line);
            ErrorLogged?.Invoke(line);
        }
    }

    /// <summary>Keeps the game from using the real desktop.</summary>
    private sealed class NoDesktop : IDesktop
    {
        public void CopyText(string text) { }

        public bool Open(Uri address) => false;

        public void Quit() => Quits++;
    }
}
