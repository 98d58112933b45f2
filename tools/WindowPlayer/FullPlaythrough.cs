using System.IO.Compression;
using Lexora.Game.Tests;
using PlayableLevel.Pages;

namespace Lexora.WindowPlayer;

/// <summary>The ways through the game, each gone once in a real window by one who knows it.</summary>
internal static class FullPlaythrough
{
    /// <summary>The main game's level at which all of it is open.</summary>
    private const int Unlocked = 27;

    private static readonly Dictionary<string, Action<ReturningPlayer, string>> All = new()
    {
        ["daily"] = static (known, _) => WinDay(known),
        ["purchase"] = static (known, _) => Buy(known),
        ["small-game"] = WinSmallGame,
        ["event"] = WinEvent,
        ["level"] = static (known, _) => WinLevel(known),
    };

    /// <param name="ways">Which of them, one after the other; none for all.</param>
    public static void Run(string program, string pictures, string language, IReadOnlyCollection<string> ways)
    {
        using var known = new ReturningPlayer(program, pictures, language, Unlocked);
        known.Player.Calm = 1;
        foreach (var way in ways.Count > 0 ? ways : All.Keys)
        {
            All[way](known, language);
            known.Save($"{language}-{way}");
        }
    }

    private static void WinLevel(ReturningPlayer known)
    {
        known.Player.GoToBoard();
        known.ReferenceGame.Win();
        known.Window.WaitForLog($"Attempting to load level at index: {PlayedGame.Level}");
    }

    private static void WinEvent(ReturningPlayer known, string language)
    {
        var player = known.Player;
        SeasonLevel.Win(known, language);
        player.GoToLobby();
        player.WaitFor(
            static () => PopUpsManager.CurrentPopUp is SeasonEventScreen { InputEnabled: true },
            "the event's window"
        );
        player.Wait(2);
        known.Tap(
            PopUpsManager.CurrentPopUp!.Object.FindAll<Button>().First(static button => button.Object.Name == "close")
        );
        player.Wait(2);
    }

    private static void WinDay(ReturningPlayer known)
    {
        var player = known.Player;
        player.GoToLobby();
        player.AnswerLobby();
        known.Tap<DailyChallengeLobbyView>();
        player.WaitFor(
            static () => PopUpsManager.CurrentPopUp is DailyChallengePopUpView { InputEnabled: true },
            "the calendar"
        );
        player.Wait(2);
        known.Tap<DailyChallengePlayButtonView>();
        player.WaitFor(
            static () =>
                GameMode.Current is DailyChallengeMode && GameManager.AcceptInput && GameManager.Instance.IsGameActive,
            "the day's board"
        );
        player.Wait(3);
        player.AnswerUntil(static () => !PopUpsManager.PopUpOpen, "the board");
        player.Solve();
        player.WaitFor(static () => !DailyChallengeManager.HasActiveLevel, "the win");
    }

    private static void Buy(ReturningPlayer known)
    {
        var player = known.Player;
        player.GoToLobby();
        player.AnswerLobby();
        var coins = SaveManager.Coins;
        known.Tap<CoinWalletUI>();
        player.WaitFor(static () => PopUpsManager.CurrentPopUp is ShopCoinPopup { InputEnabled: true }, "the shop");
        player.Wait(1);
        player.Tap(Purchaser.Instance.GetLocalizedProductPriceStringByName("coins_2"));
        player.WaitFor(
            static () => PopUpsManager.CurrentPopUp is PurchaseSheet { InputEnabled: true },
            "the store's question"
        );
        player.Wait(1);
        known.Tap(
            PopUpsManager
                .CurrentPopUp!.Object.FindAll<Button>()
                .First(static button => button.Style == SurfaceStyle.Sun)
        );
        player.WaitFor(() => SaveManager.Coins > coins, "the coins");

        // The thanks go by themselves, the shop stays.
        player.Wait(6);
        player.AnswerUntil(static () => !PopUpsManager.PopUpOpen, "the lobby");
    }

    /// <summary>Finds the words of the first small game, whose page says where they are.</summary>
    private static void WinSmallGame(ReturningPlayer known, string language)
    {
        PageView.IsSynchronous = true;
        var player = known.Player;
        player.GoToLobby();
        player.AnswerLobby();
        known.Tap<RemoteBonusLevelButton>();
        player.WaitFor(() => player.Screen.Stage.FindAll<PageView>().Any(static page => page.IsShown), "the page");
        player.Wait(3);
        var words = WordsOf(SaveManager.BonusLevels!.consumedIds[^1], language);
        foreach (var (from, to) in words)
        {
            player.Screen.Drag(from, to);
            player.Wait(1);
        }

        player.AnswerUntil(static () => PopUpsManager.IsOpen<GiftPopup>(), "the reward");
    }

    private static IEnumerable<(Vector2 From, Vector2 To)> WordsOf(string game, string language)
    {
        const int Columns = 8;
        var (corner, step) = (new Vector2(122, 392), 118);
        using var archive = ZipFile.OpenRead(
            Path.Combine(Files.ContentFolder, "backend", "dlc", "BonusLevels", $"{game}.zip")
        );
        using var script = new StreamReader(archive.GetEntry("level.js")!.Open());
        var text = script.ReadToEnd();
        using var level = JsonDocument.Parse(text[text.IndexOf('{')..(text.LastIndexOf('}') + 1)]);
        return
        [
            .. level
                .RootElement.GetProperty("languages")
                .GetProperty(language)
                .GetProperty("words")
                .EnumerateArray()
                .Select(word => (PlaceOf(word.GetProperty("from")), PlaceOf(word.GetProperty("to")))),
        ];

        Vector2 PlaceOf(JsonElement cell)
        {
            var column = cell.GetProperty("column").GetInt32();
            return corner
                + step
                    * new Vector2(language == "ar" ? Columns - 1 - column : column, cell.GetProperty("row").GetInt32());
        }
    }
}
