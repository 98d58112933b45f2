/*
 * Finds layout faults in two ways. One test walks the popup states and the screens, calls the
 * layout checker for each window size and banner state, and asserts on the collected findings only
 * at the end. The other compares two screenshots to measure how much event artwork lies under the
 * shop button. Both prepare the popup catalog with their own files before a game starts, and both
 * reach the event board through the steps of EventBoard.
 */
namespace Lexora.Game.Tests.Sight;

/// <summary>
/// Checks the layout of every popup, tutorial and screen in each language and several window sizes, with and without a
/// banner ad.
/// </summary>
public sealed class ScreenLayoutTests : IDisposable
{
    private static readonly (int Width, int Height)[] Windows =
    [
        (360, 640),
        (540, 960),
        (720, 1000),
        (800, 600),
        (1280, 720),
        (2560, 1080),
    ];

    /// <summary>A normal board, a hard one, a color level, the lobby with all buttons, and an event board.</summary>
    private static readonly Action<TestGame>[][] Screens =
    [
        [static game => game.Open(3)],
        [static game => game.Open(10)],
        [static game => game.Open(8)],
        [
            static game =>
            {
                // Opens the lobby for the steps below it. They look up its buttons with Single(),
                // which throws unless exactly one is on the stage.
                SaveManager.CurrentLevel = 20;
                game.GoTo(ScreenType.MainMenu);
                game.CloseLobbyPopups();
            },
            static game => SetAdFreeTime(game, purchased: -1, hoursLeft: 100),
            static game => SetAdFreeTime(game, purchased: -30, hoursLeft: -2),
            static game => SetAdFreeTime(game, purchased: null, hoursLeft: -100),
            static game => ShowBonusLevel(game, new PlayableBonusLevelState("", "", null)),
            static game => ShowBonusLevel(game, new LockedBonusLevelState(1234)),
            static game => ShowBonusLevel(game, new UnavailableBonusLevelState()),
        ],
        EventBoard,
    ];

    /// <summary>
    /// Sets when the player bought ad-free time and how much is left, and updates the button for it in the lobby.
    /// </summary>
    /// <param name="purchased">Day of the purchase, relative to today. Null if there was none.</param>
    private static void SetAdFreeTime(TestGame game, int? purchased, int hoursLeft)
    {
        // Read once, so that both times are relative to the same moment. The callers cover three
        // cases: bought yesterday with 100 hours left, bought 30 days ago and ended two hours ago,
        // and no purchase with an end 100 hours ago.
        var now = VexDateTime.UtcNow;
        SaveManager.NoAdsPurchasedTime = purchased is { } days ? now.AddDays(days) : default;
        SaveManager.NoAdsEndTime = now.AddHours(hoursLeft);
        game.Screen.Stage.FindAll<NoAdsFloatingButton>().Single().Initialize();
    }

    /// <summary>
    /// Puts the button into a given state without waiting for a real bonus level. Its only child is
    /// then activated directly, so it is on the screen whatever Apply decided about it.
    /// </summary>
    private static void ShowBonusLevel(TestGame game, BonusLevelState state)
    {
        var button = game.Screen.Stage.FindAll<RemoteBonusLevelButton>().Single();
        button.Apply(state);
        button.Object.Children.Single().Active = true;
    }

    /// <summary>
    /// Taps its way from the event window to the event's level. It needs a save with a season
    /// event, and marks the tutorial and the unlock notice as done before the window opens. As a
    /// property it can be read by the initializer of Screens above, where a static field declared
    /// here would still be null.
    /// </summary>
    private static Action<TestGame>[] EventBoard =>
        [
            static game =>
            {
                var save = SaveManager.SeasonEvent!;
                save.tutorialDone = true;
                save.unlockShown = true;
                SeasonEventManager.Instance.OpenEventWindow();
                game.Wait(1);
                game.Screen.Tap(
                    TestGame.PositionOf(
                        PopUpsManager
                            .CurrentPopUp!.Object.FindAll<Button>()
                            .Last(static button => button.Style == SurfaceStyle.Sun)
                    )
                );
                // Waits until the mode has switched, input is accepted and the level is active,
                // since the tap only begins the transition.
                game.WaitFor(
                    static () =>
                        GameMode.Current is SeasonEventMode
                        && GameManager.AcceptInput
                        && GameManager.Instance.IsGameActive,
                    "the event's level"
                );
                game.Wait(2);
            },
        ];

    /// <summary>Restores the default settings for other tests.</summary>
    public void Dispose()
    {
        // These are set through static methods, so they would outlast a single game. The test
        // framework calls Dispose after each case.
        TestGame.SetBackend(TestGame.FastBackend);
        TestGame.SetConsent(TestGame.NoConsentRequired);
    }

    /// <summary>Checked in each season, because every event has different artwork.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(64)]
    [InlineData(156)]
    [InlineData(248)]
    public void Shop_button_does_not_cover_event_artwork(int day)
    {
        using var files = new TestFiles();
        PopUpCatalog.Prepare(files);
        // The first game exists only to set the day and is disposed at once. The second one then
        // starts with the offset already in place.
        using (new TestGame(BootScene.Build()))
        {
            CalendarOffset.Days = day;
        }

        using var game = new TestGame();
        SaveManager.CurrentLevel = 20;
        // Without this wait the screenshots could be taken before the artwork is there, and would
        // show no difference.
        game.WaitFor(static () => SeasonEventManager.Instance.IsThemeArtReady, "the art of the event");
        Array.ForEach(EventBoard, step => step(game));
        var shop = game.Screen.Stage.FindAll<ShopFloatingButton>().Single().Object;
        var place = shop.Box.CanvasRect;
        // Hidden in both screenshots, so that they show what lies beneath it. Its place has been
        // read before.
        shop.Active = false;
        // Climbs from the first event sprite to the nearest object named "Decorations". Switching
        // that off removes the artwork as a whole, so pixels that differ between the screenshots
        // belong to it.
        var decorations = VisibleGraphic
            .Above(game.Screen.Stage.FindAll<SeasonDlcSprite>().First().Object)
            .First(static above => above.Name == "Decorations");
        using var with = Take();
        decorations.Active = false;
        using var without = Take();

        // Count only pixels with a clear difference. Grass and waves are pale, so the button may cover them.
        var scale = game.Screen.Stage.PixelScale;
        var count = 0;
        var painted = 0;
        for (var y = (int)(scale * place.Top); y < scale * place.Bottom; y++)
        {
            for (var x = (int)(scale * place.Left); x < scale * place.Right; x++, count++)
            {
                var one = with.GetPixel(x, y);
                var other = without.GetPixel(x, y);
                // Adds up the differences of the three color channels. Differences of 50, 40 and
                // 30 make 120 and don't count yet; 121 does.
                painted +=
                    Math.Abs(one.Red - other.Red) + Math.Abs(one.Green - other.Green) + Math.Abs(one.Blue - other.Blue)
                    > 120
                        ? 1
                        : 0;
            }
        }

        // Less than a tenth may be covered: of 5000 pixels, 499 pass and 500 fail.
        Assert.True(
            painted < 0.1f * count,
            $"The shop button at {place.Left:0},{place.Top:0} covers artwork of {SeasonEventManager.Instance.EventId} with {100 * painted / count} % of its area"
        );

        // The image is released on return. The bitmap belongs to the caller, which disposes of it.
        SKBitmap Take()
        {
            using var image = game.Screen.TakeScreenshot();
            return SKBitmap.FromImage(image);
        }
    }

    /// <summary>
    /// Six cases use the default and check with banners enabled. The seventh repeats English with
    /// banners disabled by the settings, where the layout need not reserve room for one.
    /// </summary>
    [Theory]
    [InlineData("en")]
    [InlineData("de")]
    [InlineData("es")]
    [InlineData("fr")]
    [InlineData("ar")]
    [InlineData("hi")]
    [InlineData("en", false)]
    public void No_text_or_button_is_cut_off_or_covered(string language, bool hasBanner = true)
    {
        using var files = new TestFiles();
        PopUpCatalog.Prepare(files);

        // Banners start at this level; 0 disables them. If they are enabled, each window size is checked with and
        // without one.
        var from = hasBanner ? 1 : 0;
        // Has to come before the game is created, as does the language. In this string, double
        // braces insert a value and single ones belong to the JSON.
        files.OverrideSettings(
            typeof(AdsSettings),
            $$"""{ "adBehavior": 1, "bannerStartLevel": {{from}}, "bannerStartMainMenu": {{from}}, "bannerStartSettingPopup": {{from}} }"""
        );
        Locally.SaveDeviceLanguageCode(language);
        using var game = new TestGame();
        var layoutChecker = new LayoutChecker(game);
        PopUpCatalog.GoThrough(game, PopUpCatalog.States, () => Look(PopUpsManager.CurrentPopUp?.Object.Name ?? ""));
        PopUpCatalog.GoThrough(game, Screens, () =>
            Look($"{ScreenTransitionManager.CurrentScreen} of level {TestGame.Level}")
        );
        Assert.True(!layoutChecker.Found.Any(), string.Join('\n', layoutChecker.Found));

        void Look(string name)
        {
            foreach (var (width, height) in Windows)
            {
                game.Screen.Resize(width, height);
                // With banners enabled, each size is checked twice, which makes 12 checks per
                // call; otherwise there are 6.
                foreach (var isShown in hasBanner ? (bool[])[false, true] : [false])
                {
                    if (isShown)
                    {
                        BannerAdsManager.Instance.TestShowBanner();
                    }
                    else
                    {
                        BannerAdsManager.Instance.HideBanner();
                    }

                    game.Wait();
                    layoutChecker.Context =
                        $"{name} in {language}, {width}x{height}{(isShown ? " with a banner" : "")}";
                    layoutChecker.Check();
                }
            }

            // Undoes the last round, so that the next step doesn't start in the widest window with
            // a banner.
            BannerAdsManager.Instance.HideBanner();
            game.Screen.Resize(540, 960);
        }
    }
}
