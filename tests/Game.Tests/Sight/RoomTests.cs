/*
 * Walks one game through a table of popup states and then a table of screens, and passes the local
 * function Look to both walks as the check to make. Look goes through six window sizes, each first
 * without and then with a banner, and has the surveyor look after each change. Nothing is asserted
 * on the way: findings gather in surveyor.Found, so a failure at the end lists them together. A
 * handler of OnPopupShow notes which popups were shown, which proves that the table of states
 * leaves out no cached prefab.
 */
namespace Lexora.Game.Tests.Sight;

/// <summary>Every popup, lesson and screen has room for all that stands on it: in each language and window, with and without a banner.</summary>
public sealed class RoomTests
{
    private static readonly (int Width, int Height)[] Windows = [(360, 640), (540, 960), (720, 1000), (800, 600), (1280, 720), (2560, 1080)];

    /// <summary>An ordinary board, a hard one, one with markers, the lobby with all its doors, and the board of an event.</summary>
    private static readonly Action<PlayedGame>[][] Screens =
    [
        [static game => game.Open(3)],
        [static game => game.Open(10)],
        [static game => game.Open(8)],
        [
            static game =>
            {
                SaveManager.CurrentLevel = 20;
                game.GoTo(ScreenType.MainMenu);
                game.AnswerLobby();
            },
        ],
        EventBoard,
    ];

    /// <summary>
    /// A property, because static fields are set in textual order: a field declared here would
    /// still be null when the initializer of Screens reads it.
    /// </summary>
    private static Action<PlayedGame>[] EventBoard =>
    [
        static game =>
        {
            var save = SaveManager.SeasonEvent!;
            (save.tutorialDone, save.unlockShown) = (true, true);
            SeasonEventManager.Instance.OpenEventWindow();
            game.Wait(1);
            game.Screen.Tap(PlayedGame.PlaceOf(PopUpsManager.CurrentPopUp!.Object.FindAll<Button>().Last(static button => button.Coat == Coat.Sun)));
            // The tap only starts the change to the event. Looking before play has switched, input
            // is accepted and the game is active would survey a half-built board.
            game.WaitFor(static () => KindOfPlay.Current is SeasonEventPlay && GameManager.AcceptInput && GameManager.Instance.IsGameActive, "the event's level");
            game.Wait(2);
        },
    ];

    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    [InlineData("es")]
    [InlineData("fr")]
    [InlineData("ar")]
    [InlineData("hi")]
    public void Nothing_is_cut_or_covered(string language)
    {
        using var files = new OwnFiles();
        PopUpTable.Prepare(files);

        // Boards leave room for a banner, which comes and goes.
        files.LayOver(typeof(AdsSettings), """{ "adBehavior": 1, "bannerStartLevel": 1, "bannerStartMainMenu": 1, "bannerStartSettingPopup": 1 }""");
        // Saved before the game is created, so that it starts in this language.
        Locally.SaveDeviceLanguageCode(language);
        using var game = new PlayedGame();
        var surveyor = new Surveyor(game);
        var opened = new HashSet<string>();
        PopUpsManager.OnPopupShow += Count;
        PopUpTable.GoThrough(game, PopUpTable.States, () => Look(PopUpsManager.CurrentPopUp?.Object.Name ?? ""));
        // Ends before the screens are walked, so a popup that only opens there doesn't count as
        // covered by the table of states.
        PopUpsManager.OnPopupShow -= Count;
        PopUpTable.GoThrough(game, Screens, () => Look($"{ScreenTransitionManager.CurrentScreen} of level {PlayedGame.Level}"));
        // Cached A, B and C with only A and B opened leaves C, and the test fails with that name.
        Assert.Empty(PopUpsManager.CachedPopUpPrefabs.Select(static template => template.Name).Except(opened));
        Assert.True(!surveyor.Found.Any(), string.Join('\n', surveyor.Found));

        void Count() => opened.Add(PopUpsManager.CurrentPopUp!.Object.Name);

        void Look(string name)
        {
            foreach (var (width, height) in Windows)
            {
                game.Screen.Resize(width, height);
                foreach (var hasBanner in (bool[])[false, true])
                {
                    if (hasBanner)
                    {
                        BannerAdsManager.Instance.TestShowBanner();
                    }
                    else
                    {
                        BannerAdsManager.Instance.HideBanner();
                    }

                    game.Wait();
                    surveyor.Moment = $"{name} in {language}, {width}x{height}{(hasBanner ? " with a banner" : "")}";
                    surveyor.Look();
                }
            }

            // The last round leaves 2560x1080 with a banner. Going back gives the next step the
            // same start as the others.
            BannerAdsManager.Instance.HideBanner();
            game.Screen.Resize(540, 960);
        }
    }
}
