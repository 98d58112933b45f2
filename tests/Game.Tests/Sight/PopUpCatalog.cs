/*
 * Drives a running game into one popup state after another, so that a test can look at each.
 * Hand-written groups of actions come first; then each cached popup template that none of them
 * opened gets a group of its own, with one action. A test calls the preparation before the game
 * starts, then hands the groups to the walk, which runs an action, waits and calls the test's
 * delegate. The groups share one game with its saves, settings and board, so each sets what it
 * depends on, and some build on the board that an earlier group left.
 */
namespace Lexora.Game.Tests.Sight;

/// <summary>Opens each popup of the game in all its states, for tests that examine them.</summary>
internal static class PopUpCatalog
{
    // Actions for each popup that needs data. The first action opens the popup, and the others show its other states.
    private static readonly Action<TestGame>[][] Filled =
    [
        [static game => Win(game, 3)],
        [
            static game =>
            {
                SaveManager.CurrentLevel = 1;
                game.Open(PopUpType.TutorialComplete);
                // With the 0.7 s that GoThrough adds after each action, the look comes 1.7 s after
                // the popup opens.
                game.Wait(1);
            },
        ],
        [static game => Win(game, 10)],
        [static game => Win(game, 13, coins: 40)],
        [
            static game => Win(game, 12, coins: 40, hasAd: true),
            static game =>
            {
                // The popup is still open from the action before, because GoThrough closes popups
                // only between groups. The look falls 0.3 + 0.7 = 1 s after the tap.
                game.Tap(Locally.GetLocal(LocallyKeys.COLLECT));
                game.Wait(0.3);
            },
        ],
        [
            static game => Over(game, PopUpType.Settings),
            static game => game.Tap($"({Locally.GetLocal(LocallyKeys.TAP_TO_COPY)})"),
        ],
        [static game => game.Open(PopUpType.Pause), static game => game.Tap(Locally.GetLocal(LocallyKeys.RESTART))],
        [
            static game => game.Open<LanguageSelectPopup>().Initialize(TransitionScreenType.Loading, null, null),
            static game => game.Tap("Español"),
        ],
        [static game => game.Open<LanguageSelectPopup>().Initialize(TransitionScreenType.Settings, null, null)],
        [
            static game =>
            {
                // The other entries for this popup go through RunOut, which sets the flag to true
                // again, so this state doesn't leak into them.
                SaveManager.IsFirstOutOfMovesCompleted = false;
                game.Open(PopUpType.OutOfEnergy);
            },
        ],
        [
            static game => RunOut(game, coins: false),
            static game => game.Tap(Locally.GetLocal(LexoraKeys.HOME)),
            static game => game.Tap(Locally.GetLocal(LexoraKeys.WATCH)),
        ],
        [static game => RunOut(game, coins: true, hasAd: true)],
        [static game => game.Open<HintPurchasePopup>().Initialize(new())],
        [static game => game.Open<ShopCoinPopup>(), ShowStoreUnavailable],
        [static game => game.Open<ShopPopup>(), ShowStoreUnavailable],
        [static game => game.Open<NoAdsPopup>().Initialize(Sold(ShopCollection.NO_ADS_BUNDLE_NAME))],
        [
            static game =>
            {
                // Both times are counted from now, so on whatever day the test runs, the purchase
                // lies 30 days back and its end two hours back.
                SaveManager.NoAdsPurchasedTime = VexDateTime.UtcNow.AddDays(-30);
                SaveManager.NoAdsEndTime = VexDateTime.UtcNow.AddHours(-2);
                game.Open<NoAdsOfferPopup>().Initialize(Sold(ShopCollection.NO_ADS_BUNDLE_NAME), 2, 24);
            },
        ],
        [
            static game =>
                game.Open<PurchaseSheet>()
                    .Initialize("coins_3", new("coins_3", "", 4.99m, "USD", "$4.99"), static _ => { }),
        ],
        [static game => game.Open<PurchaseSuccessPopup>().Initialize(Sold("coins_3"))],
        [static game => game.Open<PurchaseSuccessPopup>().Initialize(Sold(ShopCollection.NO_ADS_BUNDLE_NAME))],
        [static game => game.Open<HolidayOfferPurchaseSuccessPopup>().Initialize(Sold("holiday_offer"))],
        [static game => game.Open<PurchaseFailedPopup>().Initialize(Sold("coins_3"))],
        [static game => game.Open<GiftPopup>().Initialize(new Reward(RewardType.Hints, 3), null)],
        [
            static game =>
                game.Open<GiftPopup>()
                    .Initialize(
                        [new(RewardType.Hints, 5), new(RewardType.Coins, 500), new(RewardType.NoAds, 1800)],
                        null
                    ),
        ],
        [
            static game =>
            {
                game.Open<LoadingPopup>();
                game.Wait(0.5);
            },
        ],
        [static game => game.Open(PopUpType.WrongLevel)],
        [
            static game => game.Open<ConsentPopup>(),
            static game =>
                game.Screen.Tap(TestGame.PositionOf(PopUpsManager.CurrentPopUp!.Object.Find<ToggleButton>()!)),
        ],
        [static game => game.Open(PopUpType.DoNotSellAndroid)],
        [
            static game => game.Open<RatingPopup>(),
            static game =>
                game.Screen.Tap(
                    TestGame.PositionOf(
                        game.Screen.Stage.FindAll<Picture>().Last(static picture => picture.Name == "star")
                    )
                ),
        ],
        [static game => game.Open(PopUpType.Update_Soft)],
        [
            static game => game.Open(PopUpType.Update_Hard),
            static game =>
            {
                // Use an invalid link, so that no browser opens.
                ConfigController.Instance.GetConfig<OffersCollection>().updateLink = "lexora.example/newest";
                game.Tap(Locally.GetLocal(LocallyKeys.UPDATE_NOW));
            },
        ],
        [
            static game => Teach<FTUECategoryPopup>(game, 1),
            static game => FollowHand(game, FTUECategoryPopup.From, FTUECategoryPopup.To),
        ],
        [
            static game => Teach<FTUEMergePopup>(game, null),
            static game => FollowHand(game, FTUEMergePopup.From, FTUEMergePopup.To),
        ],
        [
            static game =>
            {
                // Null keeps the board of the entry for level 1 above. The look comes 7.7 s after
                // opening, 7 s here and 0.7 s in GoThrough.
                Teach<FTUEContinueLevelPopup>(game, null);
                game.Wait(7);
            },
        ],
        [
            static game => Teach<FTUEExtraCategoryPopup>(game, null),
            static game => game.Screen.Tap(new Vector2(540, 960)),
        ],
        [static game => game.Open<EmojiModeSplashPopup>().Initialize(15, GameType.MainGame)],
        [static game => Teach<FTUEHintPopup>(game, 3)],
        [static game => Teach<FTUEEnergyPopup>(game, 12)],
        [static game => Teach<FTUEGluedTiles>(game, 15)],
        [static game => Teach<FTUEScrewdriver>(game, 20)],
        [
            static game =>
            {
                DailyGoalsRewardWindow.Show(2);
                game.Wait(2);
            },
        ],
        [
            static game =>
            {
                // Prepares the long absence before the popup opens. The second action then
                // collects the current reward from the manager directly, without a tap.
                WelcomeBackManager.Instance.RunDebugTestLongInactivity();
                game.Open<WelcomeBackPopUpView>();
            },
            static game => WelcomeBackManager.Instance.TryCollectCurrentReward("picture"),
        ],
        [
            .. Enum.GetValues<ProgressBarGiftKind>()
                .Skip(1)
                .Select(static kind => (Action<TestGame>)(game => ShowNews(game, kind))),
        ],
        [
            static game =>
                PopUpsManager.ShowInfoPopUp(LocallyKeys.SOMETHING_WRONG, LexoraKeys.LEVEL_UNREADABLE, LexoraKeys.HOME),
        ],
        [
            static game =>
            {
                // Cleared before the level opens. The next action taps the marker at index 2, so
                // the level needs at least three markers.
                SaveManager.IsColorLevelCompleted = false;
                game.Open(8);
            },
            static game => game.Screen.Tap(TestGame.PositionOf(MarkersManager.Instance.markers[2])),
        ],
        [static game => game.Open<SupportAddressPopup>().Initialize("help@lexora.example")],
        [static game => game.Open<AdBreakPopup>().Show()],
        [static game => game.Open<HolidayOfferPurchaseFailPopup>().Initialize(Sold("holiday_offer"))],
        [
            static game =>
                ((GiftPopup)game.Open(PopUpType.TutorialGift)).Initialize(new Reward(RewardType.Hints, 3), null),
        ],
        [
            static game =>
            {
                DailyChallengeManager.Instance.IsFtueCompleted = true;
                game.Open<DailyChallengePopUpView>();
            },
            static game =>
            {
                // Days that can't be pressed are left out, then the one before the last is taken:
                // of days 1 to 14 that is day 13. At least two days must be interactable, or Last
                // throws. The final one is left for the next action.
                var days = PopUpsManager
                    .CurrentPopUp!.Object.FindAll<DailyChallengeDayView>()
                    .Where(static day => day.Interactable);
                game.Screen.Tap(TestGame.PositionOf(days.SkipLast(1).Last()));
            },
            static game =>
            {
                // The save is changed while the popup is open, and the tap on the last
                // interactable day follows, so the look comes after both.
                var today = VexDateTime.LocalNow;
                SaveManager.DailyChallenges!.MarkCompleted(today.Year, today.Month, today.Day);
                game.Screen.Tap(
                    TestGame.PositionOf(
                        PopUpsManager
                            .CurrentPopUp!.Object.FindAll<DailyChallengeDayView>()
                            .Last(static day => day.Interactable)
                    )
                );
            },
        ],
        [
            static game =>
            {
                // The entry before sets this to true, so the same popup is shown here with its
                // introduction still to come. The flag has to be set before the popup opens.
                DailyChallengeManager.Instance.IsFtueCompleted = false;
                game.Open<DailyChallengePopUpView>();
                game.Wait(1);
            },
            static game => game.Screen.Tap(new Vector2(540, 1880)),
        ],
        [
            static game =>
            {
                SaveManager.CurrentLevel = 20;
                // The art may become ready only some time after the level is set, so the overlay
                // opens once the manager reports it.
                game.WaitFor(static () => SeasonEventManager.Instance.IsThemeArtReady, "the art of the event");
                game.Open<SeasonUnlockOverlay>();
            },
        ],
        [
            static game =>
                game.Open<SeasonCompletionPopUp>().Bind([new(RewardType.Hints, 10), new(RewardType.Coins, 500)]),
        ],
        [
            static game =>
            {
                // The progress is written into the save before the window opens. The second action
                // looks for the gift box in the current popup, so the window must have become that
                // popup by then.
                var save = SaveManager.SeasonEvent!;
                save.completedLevels = 3;
                save.currentLevelIndex = 3;
                save.tutorialDone = true;
                save.unlockShown = true;
                SeasonEventManager.Instance.OpenEventWindow();
                game.Wait(0.7);
            },
            static game =>
                game.Screen.Tap(TestGame.PositionOf(PopUpsManager.CurrentPopUp!.Object.Find<SeasonGiftboxView>()!)),
        ],
        [
            static game =>
            {
                // The offer is put around the present: run at noon on a Wednesday, it lasts from
                // Tuesday noon to Friday noon. The format "s" writes no time zone, hence the Z
                // after each UTC time. In this raw string only doubled braces insert a value;
                // single ones belong to the JSON.
                var now = VexDateTime.UtcNow;
                ConfigController
                    .Instance.GetConfig<HolidayOfferSettings>()
                    .ApplyJson(
                        $$"""{ "startDateUtc": "{{now.AddDays(-1):s}}Z", "endDateUtc": "{{now.AddDays(2):s}}Z" }"""
                    );
                // The service takes up the new dates in its own time, so the popup waits until the
                // offer counts as active.
                game.WaitFor(static () => HolidayOfferService.Instance.IsActive, "the offer");
                game.Open(PopUpType.HolidayOfferPopup);
            },
        ],
    ];

    /// <summary>
    /// The actions that show every popup in all its states. Popups that aren't in the list above are opened without
    /// data.
    /// </summary>
    public static IEnumerable<Action<TestGame>[]> States
    {
        get
        {
            // Filled while the caller runs the actions between two yields. Run each group before
            // asking for the next: with ToList on this property, nothing would have been opened
            // yet, and every template would be returned again without its data.
            var opened = new HashSet<string>();
            PopUpsManager.OnPopupShow += Count;
            foreach (var states in Filled)
            {
                yield return states;
            }

            // From here on the set stays as it is, so a template that another one happens to open
            // still gets its own turn.
            PopUpsManager.OnPopupShow -= Count;
            foreach (
                var template in PopUpsManager.CachedPopUpPrefabs.Where(template => !opened.Contains(template.Name))
            )
            {
                yield return [game => game.Open(template)];
            }

            // Also counts popups that open as a result of a tap or a solved level. The names are
            // compared with those of the templates, so an opened popup must keep the name of its
            // template.
            void Count() => opened.Add(PopUpsManager.CurrentPopUp!.Object.Name);
        }
    }

    /// <summary>
    /// Sets the required settings, until the files are disposed. Call this before the game is started.
    /// </summary>
    public static void Prepare(TestFiles files)
    {
        // The first use of TestGame sets the defaults of all tests. Do that before overriding them.
        TestGame.SetConsent(TestGame.NoConsentRequired);
        files.OverrideSettings(typeof(ConsentSettings), """{ "region": "us" }""");
        files.OverrideSettings(
            typeof(LocalBackendSettings),
            """{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }"""
        );
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 0, "progressBarGift": 0, "dailyChallenges": 12, "holidayOffer": 14 }"""
        );
    }

    /// <summary>Opens the popups one after the other and calls a delegate for each state.</summary>
    public static void GoThrough(TestGame game, IEnumerable<Action<TestGame>[]> popUps, Action look)
    {
        // Takes one group at a time, as States requires. A group with three actions gives three
        // looks.
        foreach (var states in popUps)
        {
            if (game.Screen.Stage.FindAll<FullscreenAdView>().Any())
            {
                // Popups behind the ad wait for its end, so finish it first.
                game.WatchAd();
            }

            // Closing can change the stage, so the popups are copied into a list first. This
            // happens once for each group: later actions need the popup that the first one opened.
            game.Screen.Stage.FindAll<PopUp>().ToList().ForEach(static open => open.Closed());
            foreach (var show in states)
            {
                show(game);
                game.Wait(0.7);
                look();
            }
        }
    }

    /// <summary>Returns to a board without popups, also if closing a popup opens the next one.</summary>
    public static void CloseEverything(TestGame game)
    {
        // Counts rounds since a popup was last closed, with that round as the first. If one turns
        // up in the third round, the count goes from 2 back to 0 and two more rounds follow, five
        // in all. So at least 0.9 s pass after the last closing, in which a next popup can appear.
        for (var quiet = 0; quiet < 3; quiet++)
        {
            if (game.Screen.Stage.FindAll<FullscreenAdView>().Any())
            {
                game.WatchAd();
            }

            foreach (var popUp in game.Screen.Stage.FindAll<PopUp>().ToList())
            {
                popUp.Closed();
                quiet = 0;
            }

            // The board counts as reached only when no transition is up any more, even if the
            // current screen is already the gameplay.
            if (ScreenTransitionManager.CurrentScreen != TransitionScreenType.Gameplay || TransitionScreen.Up != null)
            {
                game.GoToBoard();
            }

            game.Wait(0.3);
        }
    }

    /// <summary>
    /// Only whether coins is above zero matters: it selects the coin economy without a continue
    /// button, and zero selects the opposite. Both settings are written on each call, so no win
    /// inherits them from the one before. They are set after the level opens and before it is
    /// solved, since solving brings up the popup.
    /// </summary>
    private static void Win(TestGame game, int level, int coins = 0, bool hasAd = false)
    {
        game.Open(level);
        var settings = ConfigController.Instance.GetConfig<GameplaySettings>();
        (settings.coinEconomy, settings.continueButtonBehaviour) =
            coins > 0 ? (1, ContinueButtonBehaviour.DontShowAtAll) : (0, ContinueButtonBehaviour.ShowEveryLevel);
        if (hasAd)
        {
            game.EnableAds();
        }

        game.Solve();
        game.WaitForPopup();
    }

    /// <summary>
    /// The name has to exist in the shop's configuration; the exclamation mark only quiets the
    /// compiler and checks nothing.
    /// </summary>
    private static ShopItemConfig Sold(string name) =>
        ConfigController.Instance.GetConfig<ShopCollection>().GetItemByName(name)!;

    /// <summary>
    /// Switches the text on directly instead of making the store fail. It takes the first paragraph
    /// of the current popup, inactive ones included, so a paragraph placed before it would be shown
    /// in its stead.
    /// </summary>
    private static void ShowStoreUnavailable(TestGame game) =>
        PopUpsManager.CurrentPopUp!.Object.FindAll<Paragraph>(includeInactive: true).First().Object.Active = true;

    /// <summary>
    /// Goes to the board first, so the popup doesn't depend on the screen that earlier entries
    /// left.
    /// </summary>
    private static void Over(TestGame game, PopUpType type)
    {
        game.GoToBoard();
        game.Open(type);
        game.WaitForPopup();
    }

    /// <summary>
    /// Writes the flag and the coin economy in both cases, before the popup opens, so that neither
    /// comes from an earlier entry.
    /// </summary>
    private static void RunOut(TestGame game, bool coins, bool hasAd = false)
    {
        SaveManager.IsFirstOutOfMovesCompleted = true;
        ConfigController.Instance.GetConfig<GameplaySettings>().coinEconomy = coins ? 1 : 0;
        if (hasAd)
        {
            game.EnableAds();
        }

        game.Open<OutOfEnergyPopup>();
    }

    /// <summary>Opens a tutorial on its level, or on the current board.</summary>
    private static void Teach<T>(TestGame game, int? level)
        where T : PopUp
    {
        // Without a level the board stays as it is. The tutorials that pass null follow the one
        // for level 1 in the list and use its board, so an entry between them that opens another
        // level would change what they show.
        if (level is { } number)
        {
            game.Open(number);
        }

        game.Open<T>();
    }

    /// <summary>
    /// The tutorials name places on the grid, while Drag wants positions in the sequence, so each
    /// word is looked up at the time of the drag. Both places must hold a word.
    /// </summary>
    private static void FollowHand(TestGame game, int from, int to)
    {
        var board = WordManager.Instance;
        game.Drag(board.GetWordAtGridIndex(from)!.SequenceIndex, board.GetWordAtGridIndex(to)!.SequenceIndex);
        game.Wait(1.5);
    }

    /// <summary>
    /// Called for each kind but the first of the enum. The texts are the same for all, so only the
    /// kind makes a difference. These are states of one group, so GoThrough closes nothing between
    /// them.
    /// </summary>
    private static void ShowNews(TestGame game, ProgressBarGiftKind kind) =>
        game.Open<ProgressBarGiftPopup>()
            .Initialize(
                new()
                {
                    kind = kind,
                    displayTitleKey = LexoraKeys.BONUS_LEVEL,
                    displayDescriptionKey = LexoraKeys.GLUED_TILES_DESC,
                }
            );
}
