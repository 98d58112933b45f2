/*
 * Drives one returning player through named parts of the game, each a method that acts on the same
 * session, and saves a picture after each part. Progress, coins and open popups carry over from
 * one part to the next, so the parts navigate to the lobby or the board themselves instead of
 * assuming a screen. Most steps wait for a condition in the game before the next tap. The
 * mini-game differs in that its solution is read from the archive on disk and turned into drag
 * coordinates.
 */
using System.IO.Compression;
using Lexora.Game.Tests;
using PlayableLevel.Pages;

namespace Lexora.WindowPlayer;

/// <summary>Plays each part of the game once in a real window, as a returning player.</summary>
internal static class FullPlaythrough
{
    /// <summary>The main level at which all parts of the game are unlocked.</summary>
    private const int Unlocked = 27;

    private static readonly Dictionary<string, Action<ReturningPlayer, string>> All = new()
    {
        ["daily"] = static (session, _) => WinDailyChallenge(session),
        ["purchase"] = static (session, _) => BuyCoins(session),
        ["small-game"] = WinMiniGame,
        ["event"] = WinEvent,
        ["level"] = WinLevel,
    };

    /// <param name="parts">Names of the parts to play, or an empty list for all.</param>
    public static void Run(string program, string pictures, string language, IReadOnlyCollection<string> parts)
    {
        using var session = new ReturningPlayer(program, pictures, language, Unlocked);
        session.Player.ButtonPressDelay = 1;
        foreach (var part in parts.Count > 0 ? parts : All.Keys)
        {
            // An unknown name throws a KeyNotFoundException only when its turn comes, after the
            // parts before it have been played.
            All[part](session, language);
            session.Save($"{language}-{part}");
        }
    }

    /// <summary>
    /// Can run alone or after "small-game": opening a mini-game leaves an entry in consumedIds, so
    /// a second one isn't played here.
    /// </summary>
    private static void WinLevel(ReturningPlayer session, string language)
    {
        if (SaveManager.BonusLevels!.consumedIds.Count == 0)
        {
            // A mini-game is available at this level, and the play button would start it instead of the next level.
            WinMiniGame(session, language);
        }

        session.Player.GoToBoard();
        session.ReferenceGame.Win();
        // The level is read after the win, so this waits for the window to load the following one,
        // for example 28 after winning 27.
        session.Window.WaitForLog($"Attempting to load level at index: {TestGame.Level}");
    }

    private static void WinEvent(ReturningPlayer session, string language)
    {
        var player = session.Player;
        SeasonLevel.Win(session, language);
        player.GoToLobby();
        // The pattern also fails on null or another popup, so the wait goes on until this screen
        // is open and accepts input.
        player.WaitFor(
            static () => PopUpsManager.CurrentPopUp is SeasonEventScreen { InputEnabled: true },
            "the event's window"
        );
        player.Wait(2);
        session.Tap(
            PopUpsManager.CurrentPopUp!.Object.FindAll<Button>().First(static button => button.Object.Name == "close")
        );
        player.Wait(2);
    }

    private static void WinDailyChallenge(ReturningPlayer session)
    {
        var player = session.Player;
        player.GoToLobby();
        player.CloseLobbyPopups();
        session.Tap<DailyChallengeLobbyView>();
        player.WaitFor(
            static () => PopUpsManager.CurrentPopUp is DailyChallengePopUpView { InputEnabled: true },
            "the calendar"
        );
        player.Wait(2);
        session.Tap<DailyChallengePlayButtonView>();
        player.WaitFor(
            static () =>
                GameMode.Current is DailyChallengeMode && GameManager.AcceptInput && GameManager.Instance.IsGameActive,
            "the daily challenge's board"
        );
        player.Wait(3);
        // Popups may cover the board, so they are closed before the solver starts to move tiles.
        player.ClosePopupsUntil(static () => !PopUpsManager.PopUpOpen, "the board");
        player.Solve();
        player.WaitFor(static () => !DailyChallengeManager.HasActiveLevel, "the win");
    }

    private static void BuyCoins(ReturningPlayer session)
    {
        var player = session.Player;
        player.GoToLobby();
        player.CloseLobbyPopups();
        // Taken before the purchase, so that the wait below detects any increase without knowing
        // the size of the pack.
        var coins = SaveManager.Coins;
        session.Tap<CoinWalletUI>();
        player.WaitFor(static () => PopUpsManager.CurrentPopUp is ShopCoinPopup { InputEnabled: true }, "the shop");
        player.Wait(1);
        // The shop's button is found by its text, which is the localized price of this product.
        player.Tap(Purchaser.Instance.GetLocalizedProductPriceStringByName("coins_2"));
        player.WaitFor(
            static () => PopUpsManager.CurrentPopUp is PurchaseSheet { InputEnabled: true },
            "the store's confirmation"
        );
        player.Wait(1);
        session.Tap(
            PopUpsManager
                .CurrentPopUp!.Object.FindAll<Button>()
                .First(static button => button.Style == SurfaceStyle.Sun)
        );
        player.WaitFor(() => SaveManager.Coins > coins, "the coins");

        // Wait until the thank-you popup has closed by itself. The shop stays open.
        player.Wait(6);
        player.ClosePopupsUntil(static () => !PopUpsManager.PopUpOpen, "the lobby");
    }

    /// <summary>
    /// Wins the first mini-game, a word search. The positions of the hidden words are read from the game's archive.
    /// </summary>
    private static void WinMiniGame(ReturningPlayer session, string language)
    {
        // Set before the tap that opens the page. As a static value it also applies to parts
        // played later.
        PageView.IsSynchronous = true;
        var player = session.Player;
        player.GoToLobby();
        player.CloseLobbyPopups();
        session.Tap<RemoteBonusLevelButton>();
        player.WaitFor(() => player.Screen.Stage.FindAll<PageView>().Any(static page => page.IsShown), "the page");
        player.Wait(3);
        // The last consumed id belongs to the mini-game just opened, so it can only be read once
        // the page is shown.
        var words = ReadWordPositions(SaveManager.BonusLevels!.consumedIds[^1], language);
        foreach (var (from, to) in words)
        {
            player.Screen.Drag(from, to);
            player.Wait(1);
        }

        player.ClosePopupsUntil(static () => PopUpsManager.IsOpen<GiftPopup>(), "the reward");
    }

    private static IEnumerable<(Vector2 From, Vector2 To)> ReadWordPositions(string game, string language)
    {
        const int Columns = 8;
        const int CellSize = 118;
        var firstCell = new Vector2(122, 392);
        using var archive = ZipFile.OpenRead(
            Path.Combine(Files.ContentFolder, "backend", "dlc", "BonusLevels", $"{game}.zip")
        );
        using var script = new StreamReader(archive.GetEntry("level.js")!.Open());
        var text = script.ReadToEnd();
        // The script wraps a JSON object. Cutting from the first to the last brace turns `x =
        // {"a":1};` into `{"a":1}`.
        using var level = JsonDocument.Parse(text[text.IndexOf('{')..(text.LastIndexOf('}') + 1)]);
        // The collection expression reads all words at once, before the JSON document and the
        // archive are disposed on return.
        return
        [
            .. level
                .RootElement.GetProperty("languages")
                .GetProperty(language)
                .GetProperty("words")
                .EnumerateArray()
                .Select(word => (PositionOf(word.GetProperty("from")), PositionOf(word.GetProperty("to")))),
        ];

        Vector2 PositionOf(JsonElement cell)
        {
            var column = cell.GetProperty("column").GetInt32();
            var row = cell.GetProperty("row").GetInt32();
            // Arabic boards are mirrored: column 0, row 2 becomes column 7, giving (122 + 7 * 118,
            // 392 + 2 * 118) = (948, 628). In other languages the same cell is at (122, 628).
            return firstCell + CellSize * new Vector2(language == "ar" ? Columns - 1 - column : column, row);
        }
    }
}
