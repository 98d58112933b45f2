using System.Text.Json.Nodes;
using Lexora.LevelCompiler.Playing;
using Lexora.LocalBackend;
using PlayableLevel.Pages;

namespace Lexora.Game.Tests;

/// <summary>The game as a player has it: what can be read on the screen is tapped, dragged and waited for.</summary>
internal sealed class PlayedGame : IDisposable, IEventObserver<ScreenTransitionCompletedEvent>
{
    /// <summary>A backend that answers at once.</summary>
    public const string PromptBackend = """{ "faults": { "*": { "delay": 0 } } }""";

    /// <summary>A method of the backend can't be reached.</summary>
    public const string Unreachable = """{ "codes": [2, 2, 0, 2] }""";

    /// <summary>A method of the backend never answers.</summary>
    public const string Silent = """{ "silent": true }""";

    /// <summary>A method of the backend answers later than the game waits, whose clock flies.</summary>
    public const string Late = """{ "delay": 0.3 }""";

    /// <summary>A place where the law doesn't ask the player anything.</summary>
    public const string NobodyAsks = """{ "region": "other" }""";

    /// <summary>The network has no adverts, until a test brings some.</summary>
    private const string NoAdverts = """{ "fillRate": 0, "latency": [0, 0] }""";

    private const string BackendVariable = $"LEXORA_{nameof(LocalBackendSettings)}";

    /// <summary>Nobody hits the middle of a tile.</summary>
    private static readonly Vector2 Slip = new(-30, 20);

    /// <summary>Popups have one bright button that leads on, or a small one that closes them, or only ways out.</summary>
    private static readonly SurfaceStyle[] Answers = [SurfaceStyle.Sun, SurfaceStyle.Linen, SurfaceStyle.Porcelain];

    private readonly HeadlessGame game;
    private readonly List<string> errors = [];
    private bool isOnTheWay;

    static PlayedGame()
    {
        SetBackend(Environment.GetEnvironmentVariable(BackendVariable) ?? PromptBackend);
        SetConsent(NobodyAsks);
        Environment.SetEnvironmentVariable($"LEXORA_{nameof(MediationSettings)}", NoAdverts);
        Desktop.Current = new NoDesktop();
    }

    public PlayedGame()
        : this(540, 960) { }

    /// <summary>The whole game from its start on, until the first board can be played.</summary>
    public PlayedGame(int width, int height)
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

    /// <summary>One scene alone.</summary>
    /// <param name="utc">When it starts, if that matters: the backend may be asked for the time at once.</param>
    public PlayedGame(Scene scene, DateTime? utc = null)
        : this(scene, 540, 960, utc) { }

    private PlayedGame(Scene scene, int width, int height, DateTime? utc = null)
    {
        if (Files.DataFolder == Files.DefaultDataFolder)
        {
            throw new InvalidOperationException(
                $"Only {nameof(OwnFiles)} keep a played game away from the player's own."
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
                // One hands on to the other.
                while (
                    Frame.WaitForWorkers()
                    | backend.Platform.WaitUntilIdle()
                    | hosts.Count(static host => host.WaitUntilIdle()) > 0
                ) { }
            };
        }

        game.Wait();
    }

    public HeadlessGame Screen => game;

    /// <summary>Whether the hand goes through the lessons of the first levels; others know the game.</summary>
    public bool IsNewPlayer { get; set; }

    /// <summary>Seconds that the hand rests before and after a button, for who follows it.</summary>
    public double Calm { get; set; }

    public IReadOnlyList<string> Errors => errors;

    /// <summary>All that can be read on the screen, from back to front.</summary>
    public IReadOnlyList<string> Texts => game.Texts;

    /// <summary>How often a played game has wanted to end by itself.</summary>
    public static int Quits { get; private set; }

    public static int Level => LevelManager.CurrentLevelIndex(GameType.MainGame);

    /// <summary>The board with its colours, the moves, the counter and the hints: all that must come back after a kill.</summary>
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

            // An advert may bring more moves than the level has. What they are counted against is the level's own again after a start.
            var (moves, total) = (EnergyManager.Instance.CurrentEnergy, EnergyManager.Instance.TotalEnergy);
            return $"level {Level}, {moves} of {Math.Min(total, LevelManager.Instance.CurrentLoadedLevel!.energy)} moves, {SaveManager.Hints} hints: "
                + $"{string.Join(' ', board)} | {string.Join(' ', markers)}";
        }
    }

    /// <summary>All that follows the player, but for what time alone changes and for how often something has changed.</summary>
    public static JsonNode Belongings
    {
        get
        {
            var save = JsonNode.Parse(PlayerSave.Instance.CloudSaveConfig!.GetJson())!;
            save["saveTime"] = save["gameStatistics"]!["playtime"] = null;
            save["playerInventoryData"]!["changes"] = save["playerInventoryData"]!["total"] = null;
            return save;
        }
    }

    /// <summary>Sets how the backend behaves from the next game on.</summary>
    public static void SetBackend(string settings) => Environment.SetEnvironmentVariable(BackendVariable, settings);

    /// <summary>Lets one method of the backend do wrong from the next game on, and the others answer at once.</summary>
    public static void SetFault(string method, string fault) =>
        SetBackend($$"""{ "faults": { "*": { "delay": 0 }, "{{method}}": {{fault}} } }""");

    /// <summary>Sets where the player is and how the consent platform behaves, from the next game on.</summary>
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

    /// <summary>Goes to another screen and waits until it has come.</summary>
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

    /// <summary>Opens a popup and waits until it has come.</summary>
    public PopUp Open(PopUpType type) => Opened(PopUpsManager.ShowPopUp(type), $"{type}");

    public T Open<T>()
        where T : PopUp => (T)Opened(PopUpsManager.ShowPopUp<T>(), typeof(T).Name);

    public PopUp Open(PopUpTemplate template) => Opened(PopUpsManager.ShowPopUp(template), template.Name);

    /// <summary>Presses what has this text.</summary>
    public void Tap(string text) => game.Tap(text);

    public void Drag(string text, string onto) => game.Drag(text, onto);

    /// <summary>Lets the game go on.</summary>
    public void Wait(double seconds = 0) => game.Wait(seconds);

    /// <summary>Plays the level at hand to its end, and on to the next.</summary>
    public void Win()
    {
        var number = Level;
        Solve();
        WaitFor(() => Level == number + 1, $"the end of level {number}");
        GoToBoard();
    }

    /// <summary>Goes on from wherever the player is, as one in a hurry does, until a board can be played.</summary>
    public void GoToBoard()
    {
        WaitFor(() => IsAtBoard || GoOn(), $"the board of level {Level}");
        BeginLevel();
    }

    /// <summary>Lets the level come, and answers what it introduces.</summary>
    private void BeginLevel()
    {
        game.Wait(2);
        WaitFor(() => LeaveAdvert() && AnswerPopup(), "the level to begin");
        WaitFor(static () => !WordManager.Instance.AreTilesEntering, "the tiles");
        game.Wait(0.3);
    }

    /// <summary>Plays the first level as its lessons lead, and ends it.</summary>
    public void Learn()
    {
        var number = Level;
        AnswerUntil(static () => SaveManager.IsMergeCompleted, "the end of the lessons");
        WaitFor(
            () =>
            {
                if (
                    Level == number
                    && AnswerPopup()
                    && GameManager.AcceptInput
                    && ClumsyHand.GoodMove is var (word, target)
                )
                {
                    Drag(word.SequenceIndex, target.SequenceIndex);
                }

                return Level > number;
            },
            "the end of the first level"
        );
    }

    /// <summary>Makes every move that the level at hand needs.</summary>
    public void Solve()
    {
        WaitFor(static () => !WordManager.Instance.AreTilesEntering, "the tiles");
        var level = LevelManager.Instance.CurrentLoadedLevel!;
        if (!LevelManager.Instance.IsScrewdriverLevel(level))
        {
            // The level is played without its planks, and words fall elsewhere then.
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

    /// <summary>Waits until the popup that is coming can be answered.</summary>
    public void WaitForPopup()
    {
        WaitFor(() => PopUpsManager.CurrentPopUp is { IsActiveAndEnabled: true, InputEnabled: true }, "a popup");
        game.Wait(0.4);
    }

    /// <summary>Drags one word onto another, and waits until the board has come to rest.</summary>
    public void Drag(int word, int target)
    {
        Hold(word, target);
        Release();
        game.Wait(0.1);
    }

    /// <summary>Carries a word over another one and keeps it in the hand.</summary>
    public void Hold(int word, int target)
    {
        var (from, to) = (Tile(word), Tile(target));
        WaitFor(
            () =>
                GameManager.AcceptInput
                && from.currentWordState == WordState.None
                && to.currentWordState == WordState.None,
            $"{from.WordText} to be free"
        );
        game.Press(PlaceOf(from));
        game.Move(PlaceOf(to) + Slip);
        game.Wait(0.1);
    }

    public void Release() => game.Release(game.Stage.Pointer.Position);

    /// <summary>Whether the machine can sleep: nothing moves, and nobody looks up more than now and then.</summary>
    public bool IsAtRest()
    {
        // What comes seldom may be due just now.
        const double Moment = 0.2;
        if (IsLong(game.Stage.UntilNextFrame(drawn: false)))
        {
            return true;
        }

        game.Wait(Moment);
        return IsLong(game.Stage.UntilNextFrame(drawn: false));

        static bool IsLong(double? rest) => rest is null or > Moment;
    }

    /// <summary>Waits until all that was found has lit up.</summary>
    public void Rest()
    {
        WaitFor(() => GameManager.AcceptInput, "the board to rest");
        game.Wait(0.5);
    }

    public void Dispose()
    {
        game.Dispose();
        (PlayButton.LevelToLoad, PlayButton.LevelStartInProgress) = (0, false);
        Log.LineWritten -= Listen;
    }

    /// <summary>Waits for what the player waits for; work on other threads gets its time too.</summary>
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

    /// <summary>The middle of a word's tile on the canvas.</summary>
    public static Vector2 PlaceOf(int word) => PlaceOf(Tile(word));

    public static Vector2 PlaceOf(Component part) => part.Box.CanvasCenter;

    private static bool IsAtBoard =>
        Stage.Current!.SceneName == "Gameplay"
        && ScreenTransitionManager.CurrentScreen == TransitionScreenType.Gameplay
        && GameManager.Instance is { IsCompleted: false, IsGameActive: true }
        && GameManager.AcceptInput;

    /// <summary>Answers what stands in the way to the lobby.</summary>
    public void GoToLobby()
    {
        WaitFor(() => ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby || GoOn(), "the lobby");
        game.Wait();
    }

    /// <summary>From now on there are adverts, and one with a reward lies ready.</summary>
    public void BringAdverts()
    {
        var network = AdNetwork.Instance.Simulation;
        network.Scenario = network.Scenario with { FillRate = 1 };
        WaitFor(() => network.IsInitialized, "the advertising network");
        game.Wait(2);
        if (AdService.Instance.AdModule is HalcyraAdModule)
        {
            Halcyra.LoadFirstInterstitialAd();
            Halcyra.LoadFirstRewardedAd();
        }

        WaitFor(static () => AdsManager.Instance.IsHintRewardedAdAvailable, "an advert");
    }

    /// <summary>Watches the advert that comes now, to its end or not, until the game has the answer.</summary>
    public void WatchAdvert(bool isPatient = true)
    {
        WaitFor(static () => AdNetwork.Instance.Screen.IsOpen, "the advert");
        game.Wait(isPatient ? 11 : 1);
        WaitFor(LeaveAdvert, "the end of the advert");
        game.Wait(1);
    }

    private bool LeaveAdvert()
    {
        // The way on is green, the way out is not. One that was left stays until the game behind it has gone on.
        var wayOut = game
            .Stage.FindAll<FullscreenAdView>()
            .FirstOrDefault(static ad => ad.IsOpen)
            ?.Object.FindAll<Button>()
            .FirstOrDefault(static button => button.Style != SurfaceStyle.Leaf);
        if (wayOut != null)
        {
            game.Tap(PlaceOf(wayOut));
            game.Wait(0.3);
        }

        return !AdNetwork.Instance.Screen.IsOpen;
    }

    /// <summary>Answers whatever the lobby opens by itself, or until that has led to a board.</summary>
    public void AnswerLobby()
    {
        for (var quiet = 0; quiet < 3 && ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby; quiet++)
        {
            game.Wait(1);
            quiet = PopUpsManager.PopUpOpen ? -1 : quiet;
            AnswerPopup();
        }
    }

    /// <summary>Answers whatever is asked until then.</summary>
    public void AnswerUntil(Func<bool> condition, string what) =>
        WaitFor(() => condition() || (AnswerPopup() && false), what);

    /// <summary>Presses what leads on, if there is anything yet.</summary>
    private bool GoOn()
    {
        LeaveAdvert();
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

    /// <summary>Presses what the open popup wants to be pressed, or what closes it; true when there is none.</summary>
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
            game.Wait(Calm);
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

        // Who wants to go on buys nothing, writes to nobody and doesn't turn the months.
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
        game.Tap(PlaceOf(button));
        Rest();

        void Rest()
        {
            if (Calm > 0)
            {
                game.Wait(Calm);
            }
        }
    }

    private PopUp Opened(PopUp? popUp, string name)
    {
        game.Wait(0.4);
        WaitFor(() => popUp is not { IsActiveAndEnabled: true, InputEnabled: false }, $"{name} to be there");
        return popUp ?? throw new InvalidOperationException($"{name} doesn't open.");
    }

    private static WordItem Tile(int word) => WordManager.Instance.GetWordBySequenceIndex(word)!;

    /// <summary>Paints the words of a category with the selected marker, or as many of them as asked.</summary>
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
            game.Tap(PlaceOf(tile));
            game.Wait(0.1);
        }
    }

    private void Listen(LogLevel level, string line)
    {
        if (level == LogLevel.Error)
        {
            errors.Add(line);
        }
    }

    /// <summary>Whatever is pressed in a played game, nothing of it reaches the desktop of who plays it.</summary>
    private sealed class NoDesktop : IDesktop
    {
        public void CopyText(string text) { }

        public bool Open(Uri address) => false;

        public void Quit() => Quits++;
    }
}
