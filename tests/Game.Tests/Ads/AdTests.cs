/*
 * Plays the game against a simulated ad network and checks what the player receives, what is saved
 * and when ads may appear. Many tests call Start, which writes settings without cooldowns and
 * chooses between the ad network and the ad module, then EnableAds, and then request ads through
 * AdsManager. Ask combines a request, watching the ad and waiting for the result in the shared
 * answers list. Faults are injected by replacing the scenario of the running network. Tests of
 * restarts close or kill one game and start the next with the same TestFiles, which carry the save
 * over.
 */
using Lexora.Game.Tests.Save;
using Lexora.Mediation;

namespace Lexora.Game.Tests.Ads;

/// <summary>Plays the game with ads enabled from the first level.</summary>
public sealed class AdTests : IDisposable
{
    /// <summary>
    /// Start inserts adBehavior by searching this text for "flexibleAd", so that key must stay.
    /// Without it the replacement would do nothing, and the chosen behavior would be ignored
    /// without an error.
    /// </summary>
    private const string FromTheFirstLevel = """
        {
            "showInterAfterPlayButton": 1, "showInterAfterLevelComplete": 1, "adbreak": 1, "bannerStartLevel": 1,
            "interstitialStartTimeout": 0, "interstitialTimeout": 0, "timeoutAfterRewardedAd": 0, "flexibleAd": 0
        }
        """;

    /// <summary>
    /// Each of these is combined with each of the five fault kinds, which gives 50 combinations
    /// with three requests each.
    /// </summary>
    private static readonly string[] Operations =
    [
        "load",
        "isReady",
        "show",
        "displayed",
        "revenue",
        "reward",
        "hidden",
        "banner.create",
        "preBid.request",
        "*",
    ];
    /// <summary>
    /// These names must match the comparisons in WithFault. A misspelled one would set no fault at
    /// all, and the test would pass without testing anything.
    /// </summary>
    private static readonly string[] FaultKinds = ["fails", "refuses", "throws", "silent", "late"];

    private readonly TestFiles files = new();
    /// <summary>
    /// The list is only ever extended by requests, so a test that checks several rounds by index
    /// must clear it in between.
    /// </summary>
    private readonly List<AdStatus> answers = [];

    /// <summary>
    /// Looked up on every use, so a test that starts a second game doesn't hold on to the network
    /// of the first.
    /// </summary>
    private static SimulatedNetwork Network => AdNetwork.Instance.Simulation;

    private static AdsManager Ads => AdsManager.Instance;

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    public void Ad_network_failures_never_block_the_game_or_grant_unearned_rewards(int adBehavior)
    {
        using var game = Start(adBehavior);
        game.EnableAds();
        // Kept so that every fault is applied to the same base and can be taken back at the end.
        var normal = Network.Scenario;
        foreach (var faultKind in FaultKinds)
        {
            foreach (var operation in Operations)
            {
                Network.Scenario = WithFault(normal, operation, faultKind);
                var watched = SaveManager.RewardedAdCount;
                Ask(game, static (ads, answer) => ads.HintButtonClicked(answer), isPatient: true);
                Ask(game, static (ads, answer) => ads.HintButtonClicked(answer), isPatient: false);
                Ask(game, static (ads, answer) => ads.LevelCompleted(9, GameType.MainGame, answer), isPatient: true);
                // Each request must be answered exactly once, so a fault may neither swallow a
                // result nor report it twice.
                Assert.Equal(3, answers.Count);
                // The second request was watched impatiently, so no fault may turn it into a
                // success.
                Assert.NotEqual(AdStatus.Success, answers[1]);
                // The saved count must rise by the number of hint requests that ended as watched
                // or skipped. For example, one failed and one skipped ad raise it by 1. Take(2)
                // leaves out the interstitial.
                Assert.Equal(
                    SaveManager.RewardedAdCount - watched,
                    answers.Take(2).Count(static answer => answer is AdStatus.Success or AdStatus.Skipped)
                );
                answers.Clear();
            }

            game.Win();
        }

        // After all the faults, restoring the scenario must be enough to get a normal ad again, so
        // no fault may leave lasting damage.
        Network.Scenario = normal;
        game.EnableAds();
        Ask(game, static (ads, answer) => ads.HintButtonClicked(answer), isPatient: true);
        Assert.Equal([AdStatus.Success], answers);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Expired_ad_is_replaced_by_a_new_one(int adBehavior)
    {
        files.OverrideSettings(typeof(AdsSettings), $$"""{ "adBehavior": {{adBehavior}} }""");
        files.OverrideSettings(typeof(MediationSettings), """{ "expiry": 900 }""");
        using var game = new TestGame();
        game.EnableAds();
        // This is longer than the expiry of 900 seconds, so an ad loaded at the start is no longer
        // usable, and the wait at the end needs a newer one.
        game.Wait(1000);
        game.Screen.Tap(Vector2.Zero);
        game.Wait(100);
        game.WaitFor(static () => AdsManager.Instance.IsHintRewardedAdAvailable, "the next ad");
    }

    [Fact]
    public void Ad_module_assembly_is_not_loaded_if_the_game_uses_the_ad_network_directly()
    {
        // The child process prints this marker and the parent searches its output for it, so both
        // sides must use the same text.
        const string Loaded = "Child game has loaded ";
        // This method runs in both processes. Assemblies stay loaded once they are used, and other
        // tests here use the ad module, so only a separate process shows what this game alone has
        // loaded.
        if (ChildGame.IsChildProcess())
        {
            using var game = Start();
            game.EnableAds();
            Ask(game, static (ads, answer) => ads.HintButtonClicked(answer), isPatient: true);
            // Reading all configs must not load the assembly either.
            Assert.NotEmpty(ConfigController.Instance.GetAllConfigs());
            Console.WriteLine(
                $"{Loaded}{string.Join(' ', AppDomain.CurrentDomain.GetAssemblies().Select(static part => part.GetName().Name))}."
            );
            return;
        }

        using var process = new ChildGame(
            GetType(),
            nameof(Ad_module_assembly_is_not_loaded_if_the_game_uses_the_ad_network_directly)
        );
        var parts = process.Read(Loaded) ?? "";
        // Confirms that a list was received. Without this, missing output would pass the next
        // check.
        Assert.Contains("Lexora", parts);
        Assert.DoesNotContain("AdModule", parts);
    }

    /// <summary>
    /// After 5 seconds the reward isn't earned yet, after 12 it is. In the last case the player has
    /// also left the ad, but the network never says so.
    /// </summary>
    [Theory]
    [InlineData(5, false, 0)]
    [InlineData(12, false, 1)]
    [InlineData(12, true, 1)]
    public void Closing_the_game_during_an_ad_keeps_an_earned_reward(double seconds, bool isLeft, int hints)
    {
        int before;
        using (var game = Start())
        {
            game.EnableAds();
            before = SaveManager.Hints;
            // The real callback of the hint button is used instead of the answers list, because
            // the hint itself must end up in the save.
            Ads.HintButtonClicked(
                game.Screen.Stage.FindAll<HintButton>(includeInactive: true).First().HandleHintCallback
            );
            game.Wait(seconds);
            if (isLeft)
            {
                // Suppress the network's report that the ad was closed.
                Network.Scenario = WithFault(Network.Scenario, "hidden", "silent");
                game.Tap("Continue");
                game.Wait(0.5);
            }
        }

        // Reloading between the two games makes sure that the hints checked below are those that
        // the first game has saved.
        files.ReloadValues();
        using var next = Start();
        Assert.Equal(before + hints, SaveManager.Hints);
    }

    [Fact]
    public void Enter_key_closes_an_interstitial_ad_as_soon_as_it_has_a_close_button()
    {
        using var game = Start();
        game.EnableAds();
        Ads.LevelCompleted(9, GameType.MainGame, answers.Add);
        game.WaitFor(static () => AdNetwork.Instance.Screen.IsOpen, "the ad");
        // The ad is open but has no close button yet, so the Enter key must have no effect at this
        // point.
        game.Wait(4);
        game.Screen.Stage.Pointer.ClickSelected();
        game.Wait(0.5);
        Assert.True(AdNetwork.Instance.Screen.IsOpen);

        var ad = game.Screen.Stage.FindAll<FullscreenAdView>().Single().Object;
        game.WaitFor(() => ad.FindAll<Button>().Any(), "the close button");
        game.Screen.Stage.Pointer.ClickSelected();
        game.Wait(1);
        Assert.False(AdNetwork.Instance.Screen.IsOpen);
        Assert.Single(answers);
    }

    [Fact]
    public void Enter_key_continues_the_game_after_a_rewarded_ad()
    {
        using var game = Start();
        game.EnableAds();
        Ads.HintButtonClicked(answers.Add);
        game.Wait(12);
        Assert.Contains(Locally.GetLocal(LexoraKeys.REWARD_READY), game.Texts);

        game.Screen.Stage.Pointer.ClickSelected();
        game.Wait(1);
        Assert.False(AdNetwork.Instance.Screen.IsOpen);
        Assert.Single(answers);
    }

    [Theory]
    [InlineData(2, "goes on")]
    [InlineData(2, "closes the game")]
    [InlineData(2, "is killed")]
    [InlineData(3, "goes on")]
    [InlineData(3, "closes the game")]
    [InlineData(3, "is killed")]
    public void Watched_ad_is_counted_once_even_if_the_game_is_closed_or_killed(int adBehavior, string way)
    {
        files.OverrideSettings(typeof(GameplaySettings), """{ "adBufferEnabled": 1 }""");
        using (var game = Start(adBehavior))
        {
            game.EnableAds();
            Ads.HintButtonClicked(answers.Add);
            game.Wait(12);
            Assert.Contains(Locally.GetLocal(LexoraKeys.REWARD_READY), game.Texts);
            // There is no branch for "closes the game": the end of the using block then disposes
            // the game while the ad is still open.
            if (way == "is killed")
            {
                files.Kill(game);
            }
            else if (way == "goes on")
            {
                game.WatchAd();
            }
        }

        // The first restart may have to count an interrupted ad. The second one shows that it
        // isn't counted again.
        for (var start = 0; start < 2; start++)
        {
            files.ReloadValues();
            using var next = Start(adBehavior);
            next.Wait(1);
            Assert.Equal(
                (1, 1),
                (SaveManager.RewardedAdCount, SaveManager.AdGrace!.rewardedAdWatchTimestampsUnix.Count)
            );
            // The file covers the earlier sessions as well, so an event that was sent again after
            // a restart would be found as a second line.
            Assert.Single(File.ReadLines(Path.Combine(Files.DataFolder, "analytics.jsonl")), static line =>
                line.Contains("Amplitude") && line.Contains("\"rewarded_ad_ended\"")
            );
        }
    }

    /// <summary>The changes to the player's save that a rewarded ad makes in each placement.</summary>
    public static TheoryData<string, string, bool> Rewards =>
        new(
            from reward in new (string Placement, string Brings)[]
            {
                (AdsManager.HINT_REWARDED_AD_PLACEMENT, "hints 1, adverts for hints -1"),
                (AdsManager.DOUBLE_COINS_REWARDED_AD_PLACEMENT, "coins 60"),
                (AdsManager.FREE_COINS_REWARDED_AD_PLACEMENT, "coins 50, minutes until free coins 300"),
                (
                    AdsManager.OUT_OF_ENERGY_REWARDED_AD_PLACEMENT,
                    "moves 25, adverts for moves -1, moves added 25, moves of adverts 25, times 1, adverts watched 1, price 1"
                ),
                (AdsManager.DAILY_CHALLENGE_REWARDED_AD_PLACEMENT, "day 4"),
            }
            from isKilled in new[] { false, true }
            select (reward.Placement, reward.Brings, isKilled)
        );

    /// <summary>New placements must be added to <see cref="Rewards"/>.</summary>
    [Fact]
    public void Every_rewarded_ad_placement_is_covered_by_a_test()
    {
        // Two placements need no test, because they change nothing in the save: the ad for emoji levels only starts a
        // level, and no button requests the ad for power-ups.
        string[] known =
        [
            .. Rewards.Select(static reward => reward.Data.Item1),
            AdsManager.EMOJI_LEVEL_REWARDED_AD_PLACEMENT,
            AdsManager.POWERUP_REWARDED_AD_PLACEMENT,
        ];
        // The constants are found by the ending of their names, so a new placement makes this test
        // fail until it is listed as known.
        var places = typeof(AdsManager)
            .GetFields()
            .Where(static field => field.Name.EndsWith("_REWARDED_AD_PLACEMENT", StringComparison.Ordinal));
        Assert.Empty(places.Select(static place => (string)place.GetRawConstantValue()!).Except(known));
    }

    [Theory]
    [MemberData(nameof(Rewards))]
    public void Earned_ad_reward_is_delivered_once_even_if_the_game_is_killed(
        string placement,
        string brings,
        bool isKilled
    )
    {
        // Daily challenges begin at the level that is opened below, because one of the placements
        // plays a missed challenge.
        files.OverrideSettings(typeof(GameplaySettings), """{ "dailyChallenges": 12 }""");
        Dictionary<string, int> before;
        using (var game = Start())
        {
            game.Open(12);
            // The stocks must be above 0, so that an ad can be requested and the expected decrease
            // by 1 is visible.
            SaveManager.HintAdsAvailable = 2;
            SaveManager.OutOfEnergyAdsAvailable = 3;
            EnergyManager.Instance.CurrentEnergy = 10;
            EventManager.Instance.Notify(new EnergyChangedEvent(10, 10, instant: true));
            LevelCompleteRewardHandler.Instance.Refresh();
            game.EnableAds();
            // Taken after the whole setup and right before the request, so that Change reports
            // only what the ad has caused.
            before = Belongings();
            if (placement == AdsManager.DAILY_CHALLENGE_REWARDED_AD_PLACEMENT)
            {
                // Playing yesterday's challenge requests the ad by itself, so no callback is
                // passed, and isWaiting shows that the ad is pending.
                DailyChallengeManager.Instance.TryPlayNewChallenge(
                    DailyChallengeManager.GetDateKey(VexDateTime.LocalNow.AddDays(-1)),
                    false,
                    out _,
                    out var isWaiting
                );
                Assert.True(isWaiting);
            }
            else
            {
                // The last case stands for the out-of-energy placement. A placement that is added
                // to Rewards needs its own case here, or the wrong ad would be requested.
                Action<Action<AdStatus>> request = placement switch
                {
                    AdsManager.HINT_REWARDED_AD_PLACEMENT => Ads.HintButtonClicked,
                    AdsManager.DOUBLE_COINS_REWARDED_AD_PLACEMENT => Ads.DoubleCoinsButtonClicked,
                    AdsManager.FREE_COINS_REWARDED_AD_PLACEMENT => Ads.FreeCoinsButtonClicked,
                    _ => Ads.OutOfEnergyButtonClicked,
                };
                request(answers.Add);
            }

            // Without a kill the change is checked in the running game, and returning here skips
            // the restarts.
            if (!isKilled)
            {
                game.WatchAd();
                Assert.Equal(brings, Change());
                return;
            }

            // The reward is earned by now, but the player hasn't continued yet. This is the moment
            // at which a kill could lose it.
            game.Wait(12);
            Assert.Contains(Locally.GetLocal(LexoraKeys.REWARD_READY), game.Texts);
            files.Kill(game);
        }

        // The comparison is still with the values before the ad. The first start must deliver the
        // reward, and the second must find it saved but not deliver it again, even though the game
        // was killed in between.
        for (var start = 0; start < 2; start++)
        {
            using var next = Start();
            Assert.Equal(brings, Change());
            files.Kill(next);
        }

        // Lists only the values that differ, as name and difference in the order of Belongings,
        // for example "hints 1, adverts for hints -1". The texts in Rewards must follow that
        // order.
        string Change() =>
            string.Join(
                ", ",
                Belongings()
                    .Where(now => now.Value != before[now.Key])
                    .Select(now => $"{now.Key} {now.Value - before[now.Key]}")
            );

        // Collects everything in the save that a reward can change. Minutes are rounded up, so the
        // few seconds that pass during a test don't matter: 299.8 counts as 300. The day is 0
        // while no daily challenge is active.
        static Dictionary<string, int> Belongings()
        {
            var board = SaveManager.Instance.GetBoardState(GameType.MainGame);
            return new()
            {
                ["hints"] = SaveManager.Hints,
                ["coins"] = SaveManager.Coins,
                ["minutes until free coins"] = (int)
                    Math.Ceiling(FreeCoinsController.Instance.GetTimeUntilNextClaim().TotalMinutes),
                ["moves"] = board.energy,
                ["adverts for hints"] = SaveManager.HintAdsAvailable,
                ["adverts for moves"] = SaveManager.OutOfEnergyAdsAvailable,
                ["moves added"] = SaveManager.GetEnergyAddedInLevelAttempt(GameType.MainGame),
                ["moves of adverts"] = board.addedMoves.addEnergyAdsInLevelAttempt,
                ["times"] = board.addedMoves.addEnergyBuysCountInLevelAttempt,
                ["adverts watched"] = SaveManager.GetOutOfEnergyAdsWatchedInLevelAttempt(GameType.MainGame),
                ["price"] = board.addedMoves.energyReviveCostMultiplierInLevelAttempt,
                ["day"] = DailyChallengeManager.ActiveLevel?.day ?? 0,
            };
        }
    }

    [Fact]
    public void Ad_countdown_pauses_while_the_window_is_hidden()
    {
        using var game = Start();
        game.EnableAds();
        Ads.HintButtonClicked(answers.Add);
        game.Wait(3);
        game.Screen.Stage.NotifyPause(true);
        game.Wait(60);
        // Only 3 seconds before the pause and 3 after it may count. If the 60 hidden seconds
        // counted too, the reward would be earned, since 12 are enough in the other tests.
        game.Screen.Stage.NotifyPause(false);
        game.Wait(3);
        Assert.False(AdNetwork.Instance.Screen.IsRewardEarned);
        game.WatchAd();
        Assert.Equal([AdStatus.Success], answers);
    }

    /// <summary>
    /// A network that reports a failure is tried a second time, because that costs hardly any time.
    /// A silent one has already used up the timeout, so it gets one try and the game goes on within
    /// 4 seconds.
    /// </summary>
    [Theory]
    [InlineData(2, "silent", 1, 4)]
    [InlineData(3, "silent", 1, 4)]
    [InlineData(2, "fails", 2, 1)]
    public void Failing_interstitial_ad_delays_the_game_by_at_most_one_timeout(
        int adBehavior,
        string faultKind,
        int tries,
        double longest
    )
    {
        using var game = Start(adBehavior);
        game.EnableAds();
        game.Wait(30);
        Network.Scenario = WithFault(Network.Scenario, "show", faultKind);
        var lines = new List<string>();
        Log.LineWritten += Listen;
        Ads.LevelCompleted(9, GameType.MainGame, answers.Add);
        game.Wait(longest);
        Log.LineWritten -= Listen;
        Assert.Equal([AdStatus.Failed], answers);
        // The tries are counted by their log lines. Two wordings are accepted so that the same
        // count works for both values of adBehavior, and a change to these log texts breaks the
        // test.
        Assert.Equal(
            tries,
            lines.Count(static line =>
                line.StartsWith("[AdPool] Show ", StringComparison.Ordinal)
                || line.Contains("ShowInterstitialAd called")
            )
        );

        void Listen(LogLevel level, string line) => lines.Add(line);
    }

    [Fact]
    public void Input_is_blocked_and_further_requests_are_rejected_while_an_ad_is_opening()
    {
        using var game = Start();
        game.EnableAds();
        Network.Scenario = WithFault(Network.Scenario, "show", "silent");
        var said = new List<string>();
        Ads.HintButtonClicked(status => said.Add($"first {status}"));
        // The first request is still waiting for the silent network, so this one must be refused
        // at once, before the first has a result.
        Ads.OutOfEnergyButtonClicked(status => said.Add($"second {status}"));
        game.Screen.Tap(TestGame.PositionOf(game.Screen.Stage.FindAll<TopUIView>().First().Object.Find<Button>()!));
        game.Screen.PressBack();
        game.Wait(1);
        Assert.False(PopUpsManager.PopUpOpen);
        Assert.True(game.Screen.Stage.FindAll<LoadingSpinner>().Any());
        Assert.Equal(["second NotAvailable"], said);

        // Together with the second above this makes 4 seconds, after which the silent network must
        // have led to a failure.
        game.Wait(3);
        Assert.Equal(["second NotAvailable", "first Failed"], said);
        Assert.False(game.Screen.Stage.FindAll<LoadingSpinner>().Any());
        // The same key press opens a popup now, which proves that the earlier one was blocked and
        // not merely without effect.
        game.Screen.PressBack();
        Assert.True(PopUpsManager.PopUpOpen);
    }

    [Theory]
    [InlineData("load")]
    [InlineData("show")]
    public void Message_about_an_unavailable_ad_is_shown_only_if_the_player_requested_the_ad(string fault)
    {
        using var game = Start();
        var words = Locally.GetLocal(LocallyKeys.CHECK_CONNECTION);
        // For "show" an ad must be loaded before the fault is set, so that it fails only when it
        // is displayed. For "load" ads are not enabled first, so that no ad is ready.
        if (fault == "show")
        {
            game.EnableAds();
        }

        Network.Scenario = WithFault(Network.Scenario, fault, "fails");
        // The game itself asks for this ad after a level, so its failure stays silent. The hint
        // below is requested by the player, who must get an explanation.
        Ask(game, static (ads, answer) => ads.LevelCompleted(9, GameType.MainGame, answer), isPatient: true);
        game.Wait(0.5);
        Assert.DoesNotContain(words, game.Texts);
        Ask(game, static (ads, answer) => ads.HintButtonClicked(answer), isPatient: true);
        game.Wait(0.5);
        Assert.Contains(words, game.Texts);
        Assert.DoesNotContain(AdStatus.Success, answers);
    }

    [Fact]
    public void Closing_an_ad_right_after_it_has_opened_returns_to_the_game()
    {
        using var game = Start();
        game.EnableAds();
        Ads.HintButtonClicked(answers.Add);
        // This is so short that the ad has barely opened when its close button is tapped.
        game.Wait(0.07);
        game.Screen.Tap(CloseButton(game));
        game.Wait(0.3);
        game.Screen.Tap(CloseButton(game));
        game.Wait(1);

        Assert.Equal([AdStatus.Skipped], answers);
        Assert.Equal(0, game.Screen.Stage.MinVisibleOrder);
    }

    /// <summary>
    /// A level of 0 turns these ads off, even at level 50. With 20, level 19 is too early and 20 is
    /// enough. The game has run for about 30 seconds, which satisfies a start timeout of 30 but not
    /// one of 300.
    /// </summary>
    [Theory]
    [InlineData("""{ "showInterAfterLevelComplete": 0 }""", 50, AdStatus.Disabled)]
    [InlineData("""{ "showInterAfterLevelComplete": 20 }""", 19, AdStatus.NotRequired)]
    [InlineData("""{ "showInterAfterLevelComplete": 20, "interstitialStartTimeout": 30 }""", 20, AdStatus.Success)]
    [InlineData("""{ "showInterAfterLevelComplete": 20, "interstitialStartTimeout": 300 }""", 20, AdStatus.NotRequired)]
    public void Interstitial_ads_after_a_level_are_shown_only_from_a_configured_level_and_time_on(
        string settings,
        int level,
        AdStatus expected
    )
    {
        files.OverrideSettings(typeof(AdsSettings), settings);
        using var game = new TestGame();
        game.EnableAds();
        game.Wait(30);
        Ask(game, (ads, answer) => ads.LevelCompleted(level, GameType.MainGame, answer), isPatient: true);

        Assert.Equal([expected], answers);
    }

    /// <summary>
    /// A welcome-back gift is pending in the lobby. If the player presses Play, the popup of the gift must wait until
    /// they return to the lobby.
    /// </summary>
    [Theory]
    [InlineData(GameType.MainGame)]
    [InlineData(GameType.DailyChallenge)]
    [InlineData(GameType.SeasonEvent)]
    public void Lobby_popup_does_not_open_behind_the_ad_that_follows_a_click_on_Play(GameType gameType)
    {
        // Each game type has its own setting for the ad after Play, so all three are turned on.
        files.OverrideSettings(
            typeof(AdsSettings),
            """
            {
                "showInterAfterPlayButton": 1, "showInterAfterPlayButtonCalendar": 1, "showInterAfterPlayButtonSeasonEvent": 1,
                "interstitialStartTimeout": 0, "interstitialTimeout": 0
            }
            """
        );
        using var game = new TestGame();
        game.EnableAds();
        SaveManager.CurrentLevel = 22;
        // The introductions are marked as seen, so that none of them opens instead of the popup of
        // the gift.
        SaveManager.SeasonEvent!.unlockShown = true;
        SaveManager.SeasonEvent.tutorialDone = true;
        DailyChallengeManager.Instance.IsSplashShown = true;
        DailyChallengeManager.Instance.IsFtueCompleted = true;
        SaveManager.IsColorLevelSplashShown = true;
        WelcomeBackManager.Instance.RunDebugTestLongInactivity();

        // Press Play at different times before the lobby opens its first popup.
        for (var moment = 0.0; moment < 0.6; moment += 0.06)
        {
            game.GoTo(ScreenType.Gameplay);
            EventManager.Instance.Notify(new ScreenTransitionEvent(ScreenType.MainMenu, playAnimation: true));
            game.WaitFor(
                static () =>
                    ScreenTransitionManager.CurrentScreen == TransitionScreenType.Lobby && TransitionScreen.Up == null,
                "the lobby"
            );
            game.Wait(moment);
            // The main game is started directly from the lobby. The other two types need their own
            // window first, and its button starts the level.
            if (gameType != GameType.MainGame)
            {
                (
                    gameType == GameType.SeasonEvent
                        ? SeasonEventManager.Instance.OpenEventWindow
                        : (Action)(static () => DailyChallengeManager.Instance.ShowPopUp("").Forget())
                )();
                game.Wait(1);
            }

            // The lobby behind an open window can have a button of the same style, so the last one
            // is taken.
            game.Screen.Tap(
                TestGame.PositionOf(
                    game.Screen.Stage.FindAll<Button>().Last(static button => button.Style == SurfaceStyle.Sun)
                )
            );
            game.Wait(4);
            // The ad must be open without any popup. After the ad, the gift must still be closed
            // when the board appears.
            Assert.Equal((true, false), (AdNetwork.Instance.Screen.IsOpen, PopUpsManager.PopUpOpen));
            game.WatchAd();
            game.WaitFor(
                static () =>
                    ScreenTransitionManager.CurrentScreen == TransitionScreenType.Gameplay
                    && TransitionScreen.Up == null,
                "the board"
            );
            Assert.Equal(
                (gameType, false),
                (GameManager.Instance.CurrentGameType, PopUpsManager.IsOpen<WelcomeBackPopUpView>())
            );
        }
    }

    [Theory]
    [InlineData("Escape")]
    [InlineData("triple click")]
    public void Reward_is_not_given_up_by_accidental_clicks_on_the_close_button_or_the_Escape_key(string input)
    {
        using var game = Start();
        var question = Locally.GetLocal(LexoraKeys.CLOSE_WITHOUT_REWARD);
        game.EnableAds();
        Ads.HintButtonClicked(answers.Add);
        game.WaitFor(static () => AdNetwork.Instance.Screen.IsOpen, "the ad");
        game.Wait(1);
        // The position is kept instead of being looked up again, because repeated clicks hit the
        // same spot even after the question has appeared there.
        var close = CloseButton(game);
        game.Screen.Tap(close);
        if (input == "Escape")
        {
            Assert.Contains(question, game.Texts);
            game.Screen.PressBack();
            Assert.DoesNotContain(question, game.Texts);
        }
        else
        {
            // These two complete the triple click. Neither may count as an answer to the question,
            // so it must still be visible after each of them.
            for (var click = 0; click < 2; click++)
            {
                game.Wait(0.2);
                game.Screen.Tap(close);
                Assert.Contains(question, game.Texts);
            }

            game.Tap("Watch");
        }

        // With the first second this makes at least 12, the time after which the reward is ready
        // in the other tests.
        game.Wait(11);
        game.Tap("Continue");
        game.WaitFor(() => answers.Count > 0, "the result");
        Assert.Equal([AdStatus.Success], answers);
    }

    [Fact]
    public void Interstitial_ad_can_replace_an_unavailable_rewarded_ad()
    {
        files.OverrideSettings(typeof(AdsSettings), """{ "flexibleAd": 1 }""");
        using var game = new TestGame();
        // The fault affects only rewarded ads, so interstitials can still load. It is set before
        // ads are enabled, so that no rewarded ad is ready.
        Network.Scenario = WithFault(Network.Scenario, "rewarded.load", "fails");
        game.EnableAds();
        // The replacement follows the rules of a rewarded ad: leaving it early gives Skipped, and
        // only watching it to the end gives Success.
        Ask(game, static (ads, answer) => ads.HintButtonClicked(answer), isPatient: false);
        game.EnableAds();
        Ask(game, static (ads, answer) => ads.HintButtonClicked(answer), isPatient: true);

        Assert.Equal([AdStatus.Skipped, AdStatus.Success], answers);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void Fake_ads_work_without_an_ad_network(int behavior)
    {
        files.OverrideSettings(typeof(AdsSettings), $$"""{ "adBehavior": {{behavior}} }""");
        files.OverrideSettings(typeof(MediationSettings), """{ "isFake": true }""");
        using var game = new TestGame();
        // EnableAds isn't called here, because fake ads must become available on their own.
        game.WaitFor(static () => Ads.IsHintRewardedAdAvailable, "an ad");
        Ads.HintButtonClicked(answers.Add);
        game.Wait(0.1);
        game.Tap("Watch");
        game.Wait(0.1);
        Assert.Equal([AdStatus.Success], answers);
        Assert.DoesNotContain("Watch", game.Texts);
    }

    /// <summary>
    /// Daily challenges begin at level 20 and season events at 18. Their ads are set to start at 4,
    /// but can't appear before the mode itself, so the first case gives 18. A setting of 0 means no
    /// ads, which leaves 20 and then the 30 of the main game.
    /// </summary>
    [Theory]
    [InlineData(4, 4, 18)]
    [InlineData(4, 0, 20)]
    [InlineData(0, 0, 30)]
    public void First_level_with_ads_includes_daily_challenges_and_season_events(int daily, int season, int first)
    {
        var ads = new AdsSettings
        {
            adbreak = 0,
            showInterAfterPlayButton = 0,
            showInterAfterLevelComplete = 30,
            showInterAfterLevelCompleteCalendar = daily,
            showInterAfterLevelCompleteSeasonEvent = season,
            bannerStartMainMenu = 0,
            bannerStartLevel = 0,
        };
        Assert.Equal(first, ads.GetFirstLevelWithAds(new() { dailyChallenges = 20, thematicEvent = 18 }));
    }

    [Fact]
    public void Banner_shows_another_tip_on_every_board()
    {
        using var game = Start();
        game.EnableAds();
        game.Win();
        string? previous = null;
        for (var board = 0; board < 3; board++)
        {
            game.WaitFor(static () => BannerAdsManager.Instance.IsBannerShowing, "a banner");
            game.Wait(0.5);
            var tip = game.Screen.Stage.FindAll<BannerAdView>().Single().Object.Find("Title")!.Get<Label>()!.Text;
            // Only two boards in a row are compared, so a tip may return later. The null at the
            // start lets the first board pass.
            Assert.NotEqual(previous, tip);
            previous = tip;
            game.Win();
        }
    }

    [Fact]
    public void Ad_free_time_hides_banners_and_interstitials_but_not_rewarded_ads()
    {
        using var game = Start();
        game.EnableAds();
        game.Wait(3);
        Assert.True(BannerAdsManager.Instance.IsBannerShowing);
        // Calling the handlers directly imitates a purchase that starts and then fails, without a
        // store. The banner must be gone at once, while its return may take a moment.
        Purchaser.Instance.onPurchaseStarted!("coins");
        Assert.False(BannerAdsManager.Instance.IsBannerShowing);
        Purchaser.Instance.onPurchaseFailed!("coins", "");
        game.Wait();
        Assert.True(BannerAdsManager.Instance.IsBannerShowing);

        NoAdsManager.Instance.GainNoAdsTime(60, "");
        Assert.False(BannerAdsManager.Instance.IsBannerShowing);
        Ask(game, static (ads, answer) => ads.LevelCompleted(9, GameType.MainGame, answer), isPatient: true);
        Ask(game, static (ads, answer) => ads.HintButtonClicked(answer), isPatient: true);
        Assert.Equal([AdStatus.NotRequired, AdStatus.Success], answers);

        // The board still has space for the banner, so the banner returns when the ad-free time has ended.
        game.Wait(62);
        Assert.True(BannerAdsManager.Instance.IsBannerShowing);
        Assert.True(AdsManager.BannerHeight > 0);
        // The time without ads is over, so only the grace period that starts here can prevent the
        // interstitial.
        SaveManager.AdGrace!.InterstitialGraceStartTimeUtc = Clock.UtcNow;
        Assert.False(Ads.CanShowInterstitialAd());
    }

    [Theory]
    [InlineData(540, 960)]
    [InlineData(1280, 720)]
    [InlineData(540, 1200)]
    public void Banner_ad_covers_no_buttons(int width, int height)
    {
        files.OverrideSettings(typeof(AdsSettings), FromTheFirstLevel);
        // With a fill rate of 0 there is no banner until ads are enabled, so the board can be
        // measured before and after the banner appears.
        files.OverrideSettings(typeof(MediationSettings), """{ "fillRate": 0 }""");
        using var game = new TestGame(width, height);
        game.Open(12);
        var board = game.Screen.Stage.FindAll<GridController>().Single();
        var before = board.Box.CanvasRect;
        // The space is reserved even though no banner is visible. The banner must later fit it
        // exactly, and the board must not move.
        var room = AdsManager.BannerHeight;
        Assert.False(BannerAdsManager.Instance.IsBannerShowing);
        game.EnableAds();
        game.WaitFor(static () => BannerAdsManager.Instance.IsBannerShowing, "a banner");
        game.Wait(3);

        // This rectangle is also used for the popups and the shop, so their buttons are checked
        // against the place of the banner even if it is hidden there.
        var banner = game.Screen.Stage.FindAll<BannerAdView>().Single().Box.CanvasRect;
        Assert.Equal(before, board.Box.CanvasRect);
        Assert.Equal(room, banner.Height, 0.1);
        Assert.True(game.IsAtRest());
        foreach (
            var type in (PopUpType[])
                [PopUpType.None, PopUpType.Pause, PopUpType.OutOfEnergy, PopUpType.WrongLevel, PopUpType.LevelComplete]
        )
        {
            // None stands for the board without a popup. In the other cases the game is also asked
            // to show the banner, as this is when it could cover a button.
            if (type != PopUpType.None)
            {
                game.Open(type);
                BannerAdsManager.Instance.TryShowBanner();
                game.Wait(1);
            }

            Assert.All(game.Screen.Stage.FindAll<Button>(), button =>
                Assert.False(banner.IntersectsWith(button.Box.CanvasRect), $"{type} {button.Text}")
            );
            (type == PopUpType.None ? null : PopUpsManager.CurrentPopUp)?.Closed();
        }

        // Also check the shop, where the banner could cover the button for ad-free time at the lower edge.
        game.Open<ShopCoinPopup>();
        game.Wait(1);
        Assert.All(game.Screen.Stage.FindAll<PurchaseButton>(), button =>
            Assert.False(banner.IntersectsWith(button.Box.CanvasRect))
        );
    }

    [Fact]
    public void Ad_break_does_not_interrupt_a_move()
    {
        files.OverrideSettings(
            typeof(AdBreakCollection),
            """{ "adsTimeouts": [{ "FromLevel": 1, "ToLevel": 99, "Normal": { "StartTimeout": 5, "Timeout": 60 } }] }"""
        );
        using var game = Start();
        game.EnableAds();
        game.Open(6);
        // The start timeout of 5 seconds has passed, but time alone must not open the
        // announcement. An event with the value 2 doesn't either, whereas 3 does.
        game.Wait(6);
        Assert.False(PopUpsManager.IsOpen<AdBreakPopup>());
        EventManager.Instance.Notify(new CategoryRevealedEvent("", false, 2));
        game.Wait(1);
        Assert.False(PopUpsManager.IsOpen<AdBreakPopup>());

        // The event arrives while a move is being made, so the announcement must wait until the
        // move is released.
        game.Hold(0, 1);
        EventManager.Instance.Notify(new CategoryRevealedEvent("", false, 3));
        game.Wait(1);
        Assert.False(PopUpsManager.IsOpen<AdBreakPopup>());
        game.Release();
        game.WaitFor(PopUpsManager.IsOpen<AdBreakPopup>, "the announcement");
        // The Back key doesn't avoid the ad, because WatchAd still has to find one afterwards.
        game.Screen.PressBack();
        game.WatchAd();
        Assert.False(PopUpsManager.PopUpOpen);

        // A canceled move must count as finished as well. Otherwise the game would still seem to
        // be in a move, and the next announcement would not open.
        game.Hold(0, 1);
        game.Screen.Stage.Pointer.Cancel();
        game.Wait(61);
        EventManager.Instance.Notify(new PictureCategoryFoundEvent(WordManager.Instance.visibleWords[0], "", []));
        game.WaitFor(PopUpsManager.IsOpen<AdBreakPopup>, "the next announcement");
        // Leaving the board while the announcement is open must cancel both the announcement and
        // the ad that would follow it.
        game.GoTo(ScreenType.MainMenu);
        game.Wait(3);
        Assert.False(PopUpsManager.IsOpen<AdBreakPopup>());
        Assert.False(AdNetwork.Instance.Screen.IsOpen);
    }

    [Fact]
    public void Debug_link_enables_every_ad_format()
    {
        // No settings are overridden in this test, so the link that is passed to the boot scene
        // has to turn on the ads.
        using var game = new TestGame(BootScene.Build("com.orrerygames.lexora://debugTools?segment=adverts"));
        game.GoToBoard();
        game.EnableAds();
        game.Open(12);
        game.Wait(31);
        EventManager.Instance.Notify(new CategoryRevealedEvent("", false, 3));
        game.WaitFor(PopUpsManager.IsOpen<AdBreakPopup>, "the announcement");
        game.WatchAd();

        game.GoTo(ScreenType.MainMenu);
        game.CloseLobbyPopups();
        Assert.True(BannerAdsManager.Instance.IsBannerShowing);
        game.Wait(31);
        game.Screen.Tap(TestGame.PositionOf(game.Screen.Stage.FindAll<PlayButton>().Single()));
        game.WatchAd();
        game.WaitFor(static () => GameManager.Instance.IsGameActive, "the level");
    }

    [Fact]
    public void Consent_is_passed_to_the_ad_network_at_startup_and_after_every_change()
    {
        files.OverrideSettings(typeof(ConsentSettings), """{ "region": "us" }""");
        using var game = Start();
        game.WaitFor(static () => Network.IsInitialized, "the network");
        Assert.Equal(false, Network.Parameters[("", "DoNotSell")]);
        // The change must reach the network right away, even though no update is forced.
        UCConsentService.Instance.DnsModifier!.UpdateDoNotSellFlag(true, forceUpdate: false);
        Assert.Equal(true, Network.Parameters[("", "DoNotSell")]);
    }

    /// <summary>
    /// The cases without a named operation are the baseline, in which ads must appear. In all
    /// others there are no ads, but the game must go on without logging an error.
    /// </summary>
    [Theory]
    [InlineData(1, "")]
    [InlineData(2, "")]
    [InlineData(3, "")]
    [InlineData(1, "load")]
    [InlineData(2, "load")]
    [InlineData(2, "initialize")]
    [InlineData(2, "*")]
    [InlineData(3, "*")]
    public void Game_starts_normally_if_the_ad_network_throws(int behavior, string fault)
    {
        files.OverrideSettings(
            typeof(AdsSettings),
            $$"""{ "adBehavior": {{behavior}}, "showInterAfterLevelComplete": 1, "interstitialStartTimeout": 0 }"""
        );
        // No latency and a full fill rate remove delay and chance, so the fault is the only reason
        // for a missing ad.
        files.OverrideSettings(
            typeof(MediationSettings),
            $$"""{ "latency": [0, 0], "fillRate": 1, "faults": { "{{fault}}": { "throws": true } } }"""
        );
        using var game = new TestGame();
        game.Wait(20);
        game.Win();
        game.Win();

        Assert.Equal(fault.Length == 0, SaveManager.InterstitialAdCount > 0);
        Assert.Equal(fault.Length == 0, Ads.IsHintRewardedAdAvailable);
        Assert.Empty(game.Errors);
    }

    public void Dispose() => files.Dispose();

    /// <summary>
    /// Returns the position, so a caller can tap the same spot again later. An ad must be open, and
    /// it must have exactly one button of this style, or Single throws.
    /// </summary>
    private static Vector2 CloseButton(TestGame game) =>
        TestGame.PositionOf(
            game.Screen.Stage.FindAll<FullscreenAdView>()
                .Single()
                .Object.FindAll<Button>()
                .Single(static button => button.Style == SurfaceStyle.Porcelain)
        );

    /// <summary>
    /// The new dictionary replaces the old one, so earlier faults end here and only one operation
    /// is affected at a time. For example, "late" sets a delay of 9 and leaves every other flag
    /// false.
    /// </summary>
    private static MediationScenario WithFault(MediationScenario scenario, string operation, string faultKind) =>
        scenario with
        {
            Faults = new()
            {
                [operation] = new()
                {
                    Fails = faultKind == "fails",
                    Refuses = faultKind == "refuses",
                    Throws = faultKind == "throws",
                    Silent = faultKind == "silent",
                    Delay = faultKind == "late" ? 9 : null,
                },
            },
        };

    /// <param name="adBehavior">2 uses the ad network directly, 3 uses the ad module.</param>
    private TestGame Start(int adBehavior = 2)
    {
        // Puts adBehavior in front of "flexibleAd" in the shared text. The settings must be
        // written before the game is created, because it starts with them.
        files.OverrideSettings(
            typeof(AdsSettings),
            FromTheFirstLevel.Replace("\"flexibleAd\"", $"\"adBehavior\": {adBehavior}, \"flexibleAd\"")
        );
        return new();
    }

    /// <summary>Requests an ad, watches it if one opens, and waits for the result.</summary>
    private void Ask(TestGame game, Action<AdsManager, Action<AdStatus>> ask, bool isPatient)
    {
        // Earlier results may still be in the list, so a new one is recognized by the count and
        // not by the list being filled.
        var before = answers.Count;
        ask(Ads, answers.Add);
        // A request can be refused without any ad, so whichever comes first ends the wait. If
        // there is no result yet, an ad is open and has to be watched.
        game.WaitFor(() => answers.Count > before || AdNetwork.Instance.Screen.IsOpen, "an ad or a result");
        if (answers.Count == before)
        {
            game.WatchAd(isPatient);
        }

        game.WaitFor(() => answers.Count > before, "an answer");
    }
}
