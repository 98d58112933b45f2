using Lexora.Game.Tests;

namespace Lexora.Bench;

/// <summary>Saves every popup of the game in all its states, in windows of several shapes and in several languages: a sheet for each of these.</summary>
internal static class PopupPictures
{
    private static readonly (int Width, int Height, int Columns)[] Windows = [(400, 700, 8), (1280, 720, 5), (2560, 1440, 5)];

    private static readonly (float Width, float Height) LargestCell = (640, 700);

    /// <summary>What opens each popup, and what a player then does on it.</summary>
    private static readonly Action<PlayedGame>[][] PopUps =
    [
        [static game => Win(game, 3)],
        [
            static game =>
            {
                SaveManager.CurrentLevel = 1;
                game.Open(PopUpType.TutorialComplete);
                game.Wait(1);
            },
        ],
        [static game => Win(game, 10)],
        [static game => Win(game, 13, coins: 40)],
        [
            static game => Win(game, 12, coins: 40, hasAdvert: true),
            static game =>
            {
                game.Tap(Locally.GetLocal(LocallyKeys.COLLECT));
                game.Wait(0.3);
            },
        ],
        [static game => Over(game, PopUpType.Settings), static game => game.Tap(Locally.GetLocal(LocallyKeys.TAP_TO_COPY))],
        [static game => game.Open(PopUpType.Pause), static game => game.Tap(Locally.GetLocal(LocallyKeys.RESTART))],
        [static game => game.Open<LanguageSelectPopup>().Initialize(TransitionScreenType.Loading, null, null), static game => game.Tap("Español")],
        [static game => game.Open<LanguageSelectPopup>().Initialize(TransitionScreenType.Settings, null, null)],
        [
            static game =>
            {
                SaveManager.IsFirstOutOfMovesCompleted = false;
                game.Open(PopUpType.OutOfEnergy);
            },
        ],
        [
            static game => RunOut(game, coins: false),
            static game => game.Tap(Locally.GetLocal(LexoraKeys.HOME)),
            static game => game.Tap(Locally.GetLocal(LexoraKeys.WATCH)),
        ],
        [static game => RunOut(game, coins: true, hasAdvert: true)],
        [static game => game.Open<HintPurchasePopup>().Initialize(new())],
        [static game => game.Open<ShopCoinPopup>()],
        [static game => game.Open<ShopPopup>()],
        [static game => game.Open<NoAdsPopup>().Initialize(Sold(ShopCollection.NO_ADS_BUNDLE_NAME))],
        [
            static game =>
            {
                (SaveManager.NoAdsPurchasedTime, SaveManager.NoAdsEndTime) = (VexDateTime.UtcNow.AddDays(-30), VexDateTime.UtcNow.AddHours(-2));
                game.Open<NoAdsOfferPopup>().Initialize(Sold(ShopCollection.NO_ADS_BUNDLE_NAME), 2, 24);
            },
        ],
        [static game => game.Open<PurchaseSheet>().Initialize("coins_3", new("coins_3", "", 4.99m, "USD", "$4.99"), static _ => { })],
        [static game => game.Open<PurchaseSuccessPopup>().Initialize(Sold("coins_3"))],
        [static game => game.Open<PurchaseSuccessPopup>().Initialize(Sold(ShopCollection.NO_ADS_BUNDLE_NAME))],
        [static game => game.Open<HolidayOfferPurchaseSuccessPopup>().Initialize(Sold("holiday_offer"))],
        [static game => game.Open<PurchaseFailedPopup>().Initialize(Sold("coins_3"))],
        [static game => game.Open<PurchaseDeferredPopup>()],
        [static game => game.Open<GiftPopup>().Initialize(new Reward(RewardType.Hints, 3), null)],
        [static game => game.Open<GiftPopup>().Initialize([new(RewardType.Hints, 5), new(RewardType.Coins, 500), new(RewardType.NoAds, 1800)], null)],
        [
            static game =>
            {
                game.Open<LoadingPopup>();
                game.Wait(0.5);
            },
        ],
        [static game => game.Open<NoConnectionPopup>()],
        [static game => game.Open<ErrorRestartPopup>()],
        [static game => game.Open(PopUpType.WrongLevel)],
        [
            static game => game.Open<ConsentQuestion>(),
            static game => game.Screen.Tap(PlayedGame.PlaceOf(PopUpsManager.CurrentPopUp!.Object.Find<ToggleButton>()!)),
        ],
        [static game => game.Open(PopUpType.DoNotSellAndroid)],
        [
            static game => game.Open<RatingPopup>(),
            static game => game.Screen.Tap(PlayedGame.PlaceOf(game.Screen.Stage.FindAll<Picture>().Last(static picture => picture.Name == "star"))),
        ],
        [static game => game.Open<ReminderPopup>()],
        [static game => game.Open(PopUpType.Update_Soft)],
        [
            static game => game.Open(PopUpType.Update_Hard),
            static game =>
            {
                // No browser opens this.
                ConfigController.Instance.GetConfig<OffersCollection>().updateLink = "lexora.example/newest";
                game.Tap(Locally.GetLocal(LocallyKeys.UPDATE_NOW));
            },
        ],
        [static game => game.Open<ColorLevelSplashPopup>()],
        [static game => game.Open<FTUEFirstOpenPopup>()],
        [static game => Teach<FTUECategoryPopup>(game, 1), static game => FollowHand(game, FTUECategoryPopup.From, FTUECategoryPopup.To)],
        [static game => Teach<FTUEMergePopup>(game, null), static game => FollowHand(game, FTUEMergePopup.From, FTUEMergePopup.To)],
        [
            static game =>
            {
                Teach<FTUEContinueLevelPopup>(game, null);
                game.Wait(7);
            },
        ],
        [static game => Teach<FTUEExtraCategoryPopup>(game, null), static game => game.Screen.Tap(new Vector2(540, 960))],
        [static game => game.Open<EmojiModeSplashPopup>().Initialize(15, GameType.MainGame)],
        [static game => Teach<FTUEHintPopup>(game, 3)],
        [static game => Teach<FTUEEnergyPopup>(game, 12)],
        [static game => game.Open<FTUEHardModePopup>()],
        [static game => game.Open<FTUEDailyGoalsPopup>()],
        [static game => DailyGoalsRewardWindow.Show(2)],
        [
            static game =>
            {
                WelcomeBackManager.Instance.RunDebugTestLongInactivity();
                game.Open<WelcomeBackPopUpView>();
            },
            static game => WelcomeBackManager.Instance.TryCollectCurrentReward("picture"),
        ],
        [.. Enum.GetValues<ProgressBarGiftKind>().Skip(1).Select(static kind => (Action<PlayedGame>)(game => ShowNews(game, kind)))],
        [static game => game.Open<FTUEGluedTiles>()],
        [static game => game.Open<FTUEScrewdriver>()],
        [static game => PopUpsManager.ShowInfoPopUp(LocallyKeys.SOMETHING_WRONG, LexoraKeys.LEVEL_UNREADABLE, LexoraKeys.HOME)],
        [
            static game =>
            {
                SaveManager.IsColorLevelCompleted = false;
                game.Open(8);
            },
            static game => game.Screen.Tap(PlayedGame.PlaceOf(MarkersManager.Instance.markers[2])),
        ],
    ];

    /// <param name="last">Only so many of the last popups, to see those that are new.</param>
    public static void Save(string folder, int last = int.MaxValue)
    {
        using var files = new OwnFiles();
        PlayedGame.SetConsent("""{ "region": "us" }""");
        foreach (var language in (string[])["en", "ar", "hi"])
        {
            Locally.SaveDeviceLanguageCode(language);
            using var game = new PlayedGame();
            var pictures = Windows.Select(static _ => new List<SKBitmap>()).ToList();
            foreach (var states in PopUps.TakeLast(last))
            {
                if (game.Screen.Stage.FindAll<FullscreenAdView>().Any())
                {
                    // What it covers waits for its end, and must not come to it later.
                    game.WatchAdvert();
                }

                game.Screen.Stage.FindAll<PopUp>().ToList().ForEach(static open => open.Closed());
                foreach (var show in states)
                {
                    show(game);
                    game.Wait(0.7);
                    foreach (var (place, window) in Windows.Index())
                    {
                        game.Screen.Resize(window.Width, window.Height);
                        pictures[place].Add(Take(game, folder));
                    }

                    game.Screen.Resize(540, 960);
                }
            }

            foreach (var (window, taken) in Windows.Zip(pictures))
            {
                SaveSheet(taken, window.Columns, Path.Combine(folder, $"popups-{language}-{window.Width}.png"));
            }
        }
    }

    private static void Win(PlayedGame game, int level, int coins = 0, bool hasAdvert = false)
    {
        game.Open(level);
        ConfigController.Instance.GetConfig<GameplaySettings>().coinEconomy = coins > 0 ? 1 : 0;
        if (hasAdvert)
        {
            game.BringAdverts();
        }

        game.Solve();
        game.WaitForPopup();
    }

    private static ShopItemConfig Sold(string name) => ConfigController.Instance.GetConfig<ShopCollection>().GetItemByName(name)!;

    private static void Over(PlayedGame game, PopUpType type)
    {
        game.GoToBoard();
        game.Open(type);
        game.WaitForPopup();
    }

    private static void RunOut(PlayedGame game, bool coins, bool hasAdvert = false)
    {
        SaveManager.IsFirstOutOfMovesCompleted = true;
        ConfigController.Instance.GetConfig<GameplaySettings>().coinEconomy = coins ? 1 : 0;
        if (hasAdvert)
        {
            game.BringAdverts();
        }

        game.Open<OutOfEnergyPopup>();
    }

    /// <summary>Opens a lesson over its level, or over the board as the last one left it.</summary>
    private static void Teach<T>(PlayedGame game, int? level) where T : PopUp
    {
        if (level is { } number)
        {
            game.Open(number);
        }

        game.Open<T>();
    }

    private static void FollowHand(PlayedGame game, int from, int to)
    {
        var board = WordManager.Instance;
        game.Drag(board.GetWordAtGridIndex(from)!.SequenceIndex, board.GetWordAtGridIndex(to)!.SequenceIndex);
        game.Wait(1.5);
    }

    private static void ShowNews(PlayedGame game, ProgressBarGiftKind kind)
    {
        var step = ConfigController.Instance.GetConfig<ProgressBarGiftCollection>().rewards.Find(step => step.kind == kind);
        if (step != null)
        {
            game.Open<ProgressBarGiftPopup>().Initialize(step);
        }
    }

    private static SKBitmap Take(PlayedGame game, string folder)
    {
        var path = Path.Combine(folder, "popup.png");
        game.Screen.SavePicture(path);
        using var picture = SKBitmap.Decode(path);
        File.Delete(path);
        var scale = Math.Min(1, Math.Min(LargestCell.Width / picture.Width, LargestCell.Height / picture.Height));
        return picture.Resize(new SKSizeI((int)(scale * picture.Width), (int)(scale * picture.Height)), new SKSamplingOptions(SKCubicResampler.Mitchell));
    }

    private static void SaveSheet(List<SKBitmap> pictures, int columns, string path)
    {
        const int Gap = 8;
        var (width, height) = (pictures[0].Width + Gap, pictures[0].Height + Gap);
        using var sheet = new SKBitmap(columns * width, (pictures.Count + columns - 1) / columns * height);
        using var canvas = new SKCanvas(sheet);
        foreach (var (place, picture) in pictures.Index())
        {
            canvas.DrawBitmap(picture, place % columns * width, place / columns * height, new SKSamplingOptions());
            picture.Dispose();
        }

        using var file = File.Create(path);
        sheet.Encode(file, SKEncodedImageFormat.Png, 100);
    }
}
