/*
 * Plays short games with a small table of gifts and checks when each gift is paid, which popup
 * shows it and what remains after merged saves or a changed date. The constructor changes settings
 * and tables before a test opens a level, and some tests adjust them again before StartGame.
 * StartGame sets the level and the progress bar, WinAndGoHome brings the player to the lobby where
 * popups open, and Reach and NextDay control daily goals and the date. Paying a gift and showing
 * it are separate steps, so many tests check both.
 */
namespace Lexora.Game.Tests.Rewards;

/// <summary>Tests gifts after won levels, daily goals and gifts for returning players.</summary>
public sealed class GiftsTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly TestGame game = new();

    public GiftsTests()
    {
        SaveManager.IsDailyGoalSplashFTUECompleted =
            SaveManager.IsDailyGoalFTUECompleted =
            SaveManager.IsColorLevelSplashShown =
                true;
        var settings = ConfigController.Instance.GetConfig<GameplaySettings>();
        settings.coinEconomy = 0;
        settings.dailyGoals = 3;
        settings.progressBarGift = 4;
        settings.giftLevelMilestone = 12;
        SetTables();
    }

    private static DailyGoalsManager Goals => DailyGoalsManager.Instance;

    private static WelcomeBackManager Returns => WelcomeBackManager.Instance;

    private static ProgressBarGiftManager Bar => ProgressBarGiftManager.Instance;

    /// <summary>Replaces the shipped gifts with a mix of gifts and new features.</summary>
    private static void SetTables()
    {
        // The saved index of a step is its ID minus 1. Steps of kind Reward have an entry in the
        // reward table below and open a GiftPopup; the other kinds announce something new in a
        // ProgressBarGiftPopup. The tests choose their start level by the unlock levels 5, 7, 10,
        // 12, 15, 17 and 20.
        ConfigController.Instance.GetConfig<ProgressBarGiftCollection>().rewards =
        [
            Step(1, 5, ProgressBarGiftKind.Reward),
            Step(2, 7, ProgressBarGiftKind.Category),
            Step(3, 10, ProgressBarGiftKind.HardLevel),
            Step(4, 12, ProgressBarGiftKind.Reward),
            Step(5, 15, ProgressBarGiftKind.GluedTilesLevel),
            Step(6, 17, ProgressBarGiftKind.Reward),
            Step(7, 20, ProgressBarGiftKind.ScrewdriverLevel),
        ];
        ConfigController.Instance.GetConfig<ProgressBarGiftRewardsCollection>().rewards =
        [
            new() { rewardID = 1, rewards = [new(RewardType.Hints, 1)] },
            new() { rewardID = 4, rewards = [new(RewardType.Hints, 2)] },
            new() { rewardID = 6, rewards = [new(RewardType.Coins, 50)] },
        ];
        // Milestone 1017 shares level 17 with step 6, so that one win can earn both gifts.
        ConfigController.Instance.GetConfig<GiftMilestoneCollection>().milestones =
        [
            new() { milestoneId = 1017, level = 17 },
            new() { milestoneId = 1115, level = 115 },
        ];
        // Added to the existing rewards instead of replacing them. The new entry is therefore the
        // last one, which the test of the ad-free time relies on.
        ConfigController
            .Instance.GetConfig<GiftMilestoneRewardsCollection>()
            .rewards.Add(new() { milestoneID = 1017, rewards = [new(RewardType.Hints, 2)] });

        static ProgressBarRewardData Step(int id, int level, ProgressBarGiftKind kind) =>
            new()
            {
                rewardID = id,
                unlockLevel = level,
                kind = kind,
                displayTitleKey = LexoraKeys.BONUS_LEVEL,
                displayDescriptionKey = LexoraKeys.GLUED_TILES_DESC,
            };
    }

    /// <summary>
    /// Winning level 9 reaches level 10, where three rewards meet: the milestone moved there, the
    /// daily goals, which this one win completes, and step 3 of the progress bar.
    /// </summary>
    [Fact]
    public void Several_rewards_after_a_win_open_one_after_the_other_in_the_lobby()
    {
        // Both values have to change: the constructor sets giftLevelMilestone to 12, which is
        // above the level reached here.
        ConfigController.Instance.GetConfig<GiftMilestoneCollection>().milestones[0].level = ConfigController
            .Instance.GetConfig<GameplaySettings>()
            .giftLevelMilestone = 10;
        StartGame(level: 9, claimedSteps: 2);
        var hints = SaveManager.Hints;
        var milestones = GiftMilestoneManager.Instance;
        WinAndGoHome();

        // Rewards are granted when the level is won, before they are shown.
        Assert.True(milestones.IsClaimed(1017));
        Assert.True(Goals.RewardClaimed);

        List<string> shown = [];
        game.WaitFor(
            () =>
            {
                // The condition also does the work: whenever a popup accepts input, it is recorded
                // and closed, until three have been seen. The waits let the popup finish opening
                // and closing. Finding a second PopUp on the stage at the same time fails the
                // test.
                if (PopUpsManager.CurrentPopUp is { IsActiveAndEnabled: true, InputEnabled: true } open)
                {
                    Assert.Single(game.Screen.Stage.FindAll<PopUp>());
                    shown.Add(open.GetType().Name);
                    game.Wait(0.5);
                    open.Close();
                    (open as GiftPopup)?.TapToContinueButtonClicked();
                    game.Wait(0.5);
                }

                return shown.Count == 3;
            },
            "three popups"
        );
        Assert.Equal([nameof(GiftPopup), nameof(DailyGoalsRewardWindow), nameof(ProgressBarGiftPopup)], shown);
        Assert.True(SaveManager.Hints > hints);
        // Leaves time for a fourth popup, which must not appear.
        game.Wait(3);
        Assert.False(PopUpsManager.PopUpOpen);
        Assert.Contains("NEW GOAL", game.Texts);

        // The collapsed daily goals show the time until the next ones, even if all are reached.
        Assert.True(Goals.RewardClaimed);
        Assert.Contains(game.Texts, static text => TimeOnly.TryParseExact(text, "HH:mm:ss", out _));
    }

    /// <summary>
    /// Step 4 at level 12 is of kind Reward, so its GiftPopup comes before the daily goals window.
    /// A step that only announces something new comes after that window, as the previous test
    /// shows. The language changes while the popups are still waiting to open.
    /// </summary>
    [Fact]
    public void Progress_bar_gift_opens_before_the_daily_reward_even_after_a_language_change()
    {
        StartGame(level: 11, claimedSteps: 3);
        WinAndGoHome();
        game.Wait(0.5);
        Locally.ChangeSelectedLanguageId("de");
        game.WaitForPopup();
        Assert.IsType<GiftPopup>(PopUpsManager.CurrentPopUp).TapToContinueButtonClicked();
        game.Wait(0.5);
        game.WaitForPopup();
        Assert.IsType<DailyGoalsRewardWindow>(PopUpsManager.CurrentPopUp);
    }

    /// <summary>
    /// Lets the cloud save arrive at different times between the screen transition and the end of the progress bar
    /// animation.
    /// </summary>
    [Fact]
    public void Gift_opens_in_the_lobby_even_if_a_cloud_save_arrives_during_the_lobby_animation()
    {
        var steps = ConfigController.Instance.GetConfig<ProgressBarGiftCollection>().rewards;
        // Keeps a single step, which each round makes unclaimed again and moves to the next level,
        // so that each win earns it anew.
        steps.RemoveRange(1, steps.Count - 1);
        StartGame(level: 6, claimedSteps: 0);
        // Covers delays from 0 to about 2 s in steps of 0.2 s.
        for (var moment = 0.0; moment < 2; moment += 0.2)
        {
            Bar.SaveData.lastClaimedRewardIndex = -1;
            steps[0].unlockLevel = TestGame.Level + 1;
            WinAndGoHome();
            game.Wait(moment);
            // The cloud save is one level ahead, so that merging it really changes the player's
            // level while the lobby is still busy with the win.
            var elsewhere = new CloudSaveConfigs { currentLevel = TestGame.Level + 1 };
            PlayerSave.Instance.CloudSaveService!.OnSaveSync!(elsewhere.GetJson(), PlayerSave.CloudSource);
            game.Wait(2.5);
            Assert.True(PopUpsManager.IsOpen<GiftPopup>(), $"No gift opens after a cloud save at {moment:0.0} s");
            game.GoToBoard();
        }
    }

    /// <summary>
    /// Three steps are collected, and the next one unlocks at level 12. The cloud save raises the
    /// level from 10 to 12, so the gift must open without a win or another visit to the lobby.
    /// </summary>
    [Fact]
    public void Gift_earned_on_another_device_opens_while_the_player_is_in_the_lobby()
    {
        StartGame(level: 10, claimedSteps: 3);
        game.GoTo(ScreenType.MainMenu);
        game.CloseLobbyPopups();
        PlayerSave.Instance.CloudSaveService!.OnSaveSync!(
            new CloudSaveConfigs { currentLevel = 12 }.GetJson(),
            PlayerSave.CloudSource
        );
        game.WaitFor(static () => PopUpsManager.IsOpen<GiftPopup>(), "the gift");
    }

    /// <summary>
    /// Balance changes as soon as the milestone is claimed, but DisplayedBalance keeps the old
    /// amount until the claimed milestone is consumed and a frame has passed. Otherwise the player
    /// would see the coins before the gift.
    /// </summary>
    [Fact]
    public void Gift_coins_are_added_at_once_but_displayed_when_the_gift_opens()
    {
        var wallet = EconomyManager.Instance.CoinWallet;
        var milestones = GiftMilestoneManager.Instance;
        var coins = wallet.Balance;
        Assert.True(milestones.TryClaimReachedMilestone(115));
        Assert.True(wallet.Balance > coins);
        Assert.Equal(coins, wallet.DisplayedBalance);
        Assert.True(milestones.TryConsumeJustClaimedMilestone(out _));
        game.Wait();
        Assert.Equal(wallet.Balance, wallet.DisplayedBalance);
    }

    [Fact]
    public void Gift_IDs_saved_by_an_older_version_do_not_block_the_next_level_milestone_gift()
    {
        // An older version used the IDs 1 to 9. Its ninth gift was at level 105.
        SaveManager.GiftMilestone!.claimedMilestoneIds = [.. Enumerable.Range(1, 9)];
        // Milestone 1017 is unclaimed too, but its level 17 is below 106, so the next one is 1115
        // at level 115. Its ID doesn't collide with the saved IDs 1 to 9.
        Assert.True(GiftMilestoneManager.Instance.TryGetNextUnclaimedMilestone(106, out var next));
        Assert.Equal(115, next.level);
        Assert.True(GiftMilestoneManager.Instance.TryClaimReachedMilestone(115));
    }

    /// <summary>
    /// No step is collected although step 1 unlocks at level 5, and the win reaches level 7 of step
    /// 2. Both are due on the same visit: first a GiftPopup, then a ProgressBarGiftPopup.
    /// </summary>
    [Fact]
    public void Progress_bar_in_the_lobby_can_show_two_gifts_one_after_the_other()
    {
        StartGame(level: 6, claimedSteps: 0);
        WinAndGoHome();
        game.WaitFor(static () => TransitionScreen.Up == null, "the lobby");
        var since = game.Screen.Time.Seconds;
        game.WaitFor(static () => PopUpsManager.IsOpen<GiftPopup>(), "the first step");

        // The progress bar is filled only after the path animation.
        Assert.InRange(game.Screen.Time.Seconds - since, 1.2, 1.7);
        game.Wait(1.7);
        game.Tap("Click to continue");
        // The background must stay dark between the two popups, so the darkness is checked in each
        // frame until the second one opens.
        while (!PopUpsManager.IsOpen<ProgressBarGiftPopup>())
        {
            game.Wait();
            Assert.InRange(Sight.VisibleGraphic.Darkness(game.Screen.Stage), 0.6f, 0.95f);
        }

        game.Wait(1);
        game.Tap("Continue");
        game.Wait(1);
        // Index 1 means that both steps are collected. The next one unlocks at level 10, three
        // levels above the current level 7, hence the text 0/3.
        Assert.Equal((1, false), (Bar.SaveData.lastClaimedRewardIndex, Bar.HasPendingReward));
        Assert.Contains("0/3", game.Texts);
    }

    [Fact]
    public void Progress_bar_in_the_lobby_fills_in_half_a_second_after_a_win()
    {
        StartGame(level: 7, claimedSteps: 2);
        game.GoTo(ScreenType.MainMenu);
        game.GoToBoard();
        WinAndGoHome();
        var bar = game.Screen.Stage.FindAll<ProgressBarGiftLobbyView>().Single().Object.Find<Slider>()!;
        var before = bar.Value;
        // Time is measured from the first movement of the bar, so that the delay before the
        // animation doesn't count.
        game.WaitFor(() => bar.Value > before, "the animation");
        var start = game.Screen.Time.Seconds;
        // From level 7 to 8, the bar moves to 1/3 of the way to level 10. The cast is needed
        // because a division of integers would give 0.
        game.WaitFor(() => bar.Value >= (float)Bar.CurrentProgress / Bar.RequiredProgress, "the end of the animation");
        Assert.Equal(0.5, game.Screen.Time.Seconds - start, 0.05);
    }

    /// <summary>
    /// Winning level 16 reaches level 17, which has milestone 1017 with 2 hints and step 6 with 50
    /// coins. One popup must show both amounts, even if the player presses Play 0.7 s after the
    /// win. Closing it must collect the step and bring the displayed coins up to date.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Level_milestone_gift_and_progress_bar_gift_of_the_same_level_share_one_popup(bool playsOnAtOnce)
    {
        StartGame(level: 16, claimedSteps: 5);
        var wallet = EconomyManager.Instance.CoinWallet;
        WinAndGoHome();
        if (playsOnAtOnce)
        {
            game.Wait(0.7);
            game.Tap("Level 17");
        }

        game.WaitFor(static () => PopUpsManager.IsOpen<GiftPopup>(), "the gift");
        game.Wait(1.7);
        Assert.Superset(new HashSet<string> { "2", "50" }, game.Texts.ToHashSet());
        game.Tap("Click to continue");
        game.Wait(3);
        Assert.Equal(
            (false, 5, wallet.Balance),
            (PopUpsManager.IsOpen<GiftPopup>(), Bar.SaveData.lastClaimedRewardIndex, wallet.DisplayedBalance)
        );

        // The Play button shows the tag for a new goal.
        Assert.Contains("NEW GOAL", game.Texts);
    }

    /// <summary>
    /// The type None stands for the daily goals window, which has its own way to open.
    /// </summary>
    [Theory]
    [InlineData(PopUpType.Gift)]
    [InlineData(PopUpType.None)]
    public void Impatient_clicks_close_a_gift_only_after_its_rewards_are_visible(PopUpType type)
    {
        PopUp popUp;
        if (type == PopUpType.Gift)
        {
            popUp = PopUpsManager.ShowPopUp(type)!;
            ((GiftPopup)popUp).Initialize([new(RewardType.Hints, 5), new(RewardType.Coins, 500)], null);
        }
        else
        {
            popUp = DailyGoalsRewardWindow.Show(2)!;
        }

        // Taps without a pause until the popup starts to close. If it disappeared in any other
        // way, the first assertion would end the loop. A scale of one shows that the rewards had
        // fully appeared by then.
        while (!popUp.IsClosing)
        {
            Assert.True(popUp.IsActiveAndEnabled);
            game.Screen.Tap(new Vector2(540, 1900));
        }

        Assert.All(popUp.Object.FindAll<GiftRewardView>(), static reward =>
            Assert.Equal(Vector2.One, reward.Object.Parent!.Box.Scale)
        );
    }

    /// <summary>
    /// Step 7 at level 20 is the last one, so the tag must read NEW. Texts are compared as a whole,
    /// so NEW GOAL doesn't satisfy the check for NEW.
    /// </summary>
    [Fact]
    public void Play_button_announces_no_new_goal_after_the_last_gift_of_the_progress_bar()
    {
        StartGame(level: 19, claimedSteps: 6);
        WinAndGoHome();
        game.CloseLobbyPopups();
        Assert.True(Bar is { AllRewardsCompleted: true, ShowPlayButtonNewTag: true });
        Assert.Contains("NEW", game.Texts);
        Assert.DoesNotContain("NEW GOAL", game.Texts);
    }

    /// <summary>
    /// The title key can be the text of a category in the loaded level or a general localization
    /// key. The first must give the localized name set on the cell, the second the translation.
    /// Initializing the same popup twice also shows that it replaces the earlier title.
    /// </summary>
    [Fact]
    public void Progress_bar_gift_announces_a_new_category_with_its_localized_name()
    {
        game.Open(7);
        var cell = LevelManager.Instance.CurrentLoadedLevel!.GetWords()[0];
        cell.SetLocalizedCategoryText("Obst");
        var popUp = game.Open<ProgressBarGiftPopup>();
        foreach (
            var (key, title) in ((string, string)[])
                [(cell.GetCategoryText(), "Obst"), (LexoraKeys.BONUS_LEVEL, "Bonus level")]
        )
        {
            popUp.Initialize(
                new()
                {
                    rewardID = 2,
                    kind = ProgressBarGiftKind.Category,
                    unlockLevel = 7,
                    displayTitleKey = key,
                }
            );
            game.Wait(0.5);
            Assert.Contains(title, game.Texts);
        }
    }

    /// <summary>
    /// The win reaches step 2 at level 7. The first press on Play must lead to the popup, and only
    /// the second one, after closing it, to the level. Playing the level also removes the tag for
    /// something new.
    /// </summary>
    [Fact]
    public void Progress_bar_gift_opens_before_the_level_even_if_Play_is_pressed_immediately()
    {
        StartGame(level: 6, claimedSteps: 1);
        WinAndGoHome();
        game.Wait(0.7);
        game.Tap("Level 7");
        game.Wait(1);
        Assert.True(PopUpsManager.IsOpen<ProgressBarGiftPopup>());
        game.Tap("Continue");
        game.Wait(0.5);
        game.Tap("Level 7");
        game.GoToBoard();
        Assert.Equal(7, LevelManager.Instance.CurrentLoadedLevel!.levelNumber);
        Assert.False(Bar.ShowPlayButtonNewTag);
    }

    [Fact]
    public void Level_milestone_gift_shows_its_ad_free_time()
    {
        // The last entry is the one that SetTables added for milestone 1017.
        ConfigController.Instance.GetConfig<GiftMilestoneRewardsCollection>().rewards[^1].rewards =
        [
            new(RewardType.NoAds, 30),
        ];
        Assert.True(GiftMilestoneManager.Instance.TryShowRewardMilestonePopUp(1017, "", out _));
        game.Wait(3);
        Assert.Contains("30m", game.Texts);
    }

    [Fact]
    public void Level_milestone_gift_opens_before_the_level_even_if_Play_is_pressed_immediately()
    {
        ConfigController.Instance.GetConfig<GiftMilestoneCollection>().milestones[0].level = ConfigController
            .Instance.GetConfig<GameplaySettings>()
            .giftLevelMilestone = 9;
        // Level 9 has the milestone, but step 3 of the progress bar unlocks at level 10, so the
        // milestone gift is the only one from these two sources.
        StartGame(level: 8, claimedSteps: 2);
        WinAndGoHome();
        game.Wait(0.7);
        game.Tap("Level 9");

        // A second click in the same place is still meant for Play, so it must not close the gift.
        game.Wait(0.4);
        game.Screen.Tap(new Vector2(540, 1480));
        game.Wait(1.7);
        Assert.Equal(
            (true, TransitionScreenType.Lobby),
            (PopUpsManager.IsOpen<GiftPopup>(), ScreenTransitionManager.CurrentScreen)
        );
        game.Tap("Click to continue");
        game.Wait(0.5);
        game.Tap("Level 9");
        game.Wait(1);
        Assert.Equal(
            (false, TransitionScreenType.Gameplay),
            (PopUpsManager.IsOpen<GiftPopup>(), ScreenTransitionManager.CurrentScreen)
        );
    }

    /// <summary>
    /// Goes through the ways to pay a completed day: by a claim, which gives 0 when repeated, and
    /// by the day change if nothing was claimed. Moving the date must not open a third way.
    /// </summary>
    [Fact]
    public void Daily_goals_reward_is_paid_only_once_even_if_the_date_moves_back()
    {
        StartGame(level: 7, claimedSteps: 2);
        Reach();
        Assert.True(Goals.ClaimReward() > 0);
        Assert.Equal(0, Goals.ClaimReward());

        // Complete the goals of the next day without claiming the reward. It must be granted when the day ends.
        NextDay(1);
        Assert.Equal((0, false), (Goals.CompletedCount, Goals.RewardClaimed));
        Reach();
        var hints = SaveManager.Hints;
        NextDay(1);
        Assert.True(SaveManager.Hints > hints);
        Assert.Equal(0, Goals.CompletedCount);

        Reach();
        Goals.ClaimReward();
        // Read after the claim, so that any later increase would be a second payment.
        hints = SaveManager.Hints;
        NextDay(-1);
        // Both this day and the one before it were completed and paid. After the step back, the
        // goals must therefore appear as completed and claimed, and another claim must give 0.
        Assert.Equal((Goals.Tasks.Count, true, 0), (Goals.CompletedCount, Goals.RewardClaimed, Goals.ClaimReward()));
        NextDay(1);
        Assert.Equal((true, hints), (Goals.RewardClaimed, SaveManager.Hints));

        // If the date moves back by more than a week, the game treats the later date as wrong and switches to the goals
        // of the earlier one.
        NextDay(-9);
        Assert.False(Goals.RewardClaimed);
    }

    /// <summary>
    /// The other save is a day ahead and in another segment, so the merge replaces the completed
    /// goals before their reward was claimed. The first HandleNewDay must pay 1 to 5 hints for them
    /// and the second one nothing.
    /// </summary>
    [Fact]
    public void Completed_daily_goals_are_paid_even_if_another_device_has_started_the_next_day()
    {
        StartGame(level: 9, claimedSteps: 2);
        Reach();
        var hints = SaveManager.Hints;
        var elsewhere = new DailyGoalsSaveState
        {
            lastDayKey = SaveManager.DailyGoalsLastDayKey + 1,
            unlockDayKey = SaveManager.DailyGoalsUnlockDayKey,
            currentSegmentId = 3,
            perTaskProgress = [1],
        };
        PlayerSave.Instance.CloudSaveConfig!.dailyGoals.Merge(elsewhere);
        Goals.HandleNewDay();
        Assert.Equal((0, false), (Goals.CompletedCount, Goals.RewardClaimed));
        Assert.InRange(SaveManager.Hints, hints + 1, hints + 5);

        hints = SaveManager.Hints;
        Goals.HandleNewDay();
        Assert.Equal(hints, SaveManager.Hints);
    }

    /// <summary>
    /// An absence of 14 days is not enough for a gift cycle, but one of 15 days is.
    /// </summary>
    [Fact]
    public void Player_who_returns_after_15_days_gets_one_welcome_back_gift_per_day()
    {
        StartGame(level: 7, claimedSteps: 2);
        Returns.EvaluateAndUpdate();
        NextDay(14);
        Returns.EvaluateAndUpdate();
        Assert.Equal(WelcomeBackFeatureState.Inactive, Returns.GetState());
        NextDay(15);
        Returns.EvaluateAndUpdate();

        for (var day = 1; day <= 7; day++)
        {
            Assert.Equal(
                (WelcomeBackFeatureState.ActiveRewardAvailable, day),
                (Returns.GetState(), Returns.NextRewardDay)
            );
            // Collects once per day. A second attempt fails, and so does one with the date set
            // back. The two moves of -1 and +2 days add up to one day, so the next round finds the
            // next gift, until the seventh completes the cycle.
            Assert.True(Returns.TryCollectCurrentReward("test"));
            Assert.False(Returns.TryCollectCurrentReward("test"));
            NextDay(-1);
            Assert.False(Returns.TryCollectCurrentReward("test"));
            NextDay(2);
        }

        Assert.Equal(WelcomeBackFeatureState.Completed, Returns.GetState());
    }

    /// <summary>
    /// Three periods of 10 days would exceed the limit of 15 if winning a level didn't restart the
    /// count.
    /// </summary>
    [Fact]
    public void Playing_a_level_restarts_the_absence_period_for_welcome_back_gifts()
    {
        StartGame(level: 7, claimedSteps: 2);
        Returns.EvaluateAndUpdate();
        for (var level = 7; level < 9; level++)
        {
            NextDay(10);
            game.Win();
        }

        // After this, the game has been open for 30 days, but the last level was won only 10 days ago, so the player
        // wasn't absent.
        NextDay(10);
        Returns.EvaluateAndUpdate();
        Assert.Equal(WelcomeBackFeatureState.Inactive, Returns.GetState());
    }

    /// <summary>
    /// The popup stays open throughout, so the glow has to follow the state by itself: day 1 at
    /// first, none after collecting, and day 2 after 25 hours, once the wait of one day is over.
    /// </summary>
    [Fact]
    public void Next_welcome_back_gift_glows_only_when_it_can_be_collected()
    {
        StartGame(level: 7, claimedSteps: 2);
        Returns.RunDebugTestLongInactivity();
        var popUp = game.Open<WelcomeBackPopUpView>();
        Assert.Equal([1], FindGlowingDays());
        Returns.TryCollectCurrentReward("test");
        game.Wait(1);
        Assert.Empty(FindGlowingDays());
        game.Screen.Time.UtcNow += TimeSpan.FromHours(25);
        game.Wait(2);
        Assert.Equal([2], FindGlowingDays());

        // Days count from 1, but Index counts from 0. A glow other than the default value marks
        // the gift as highlighted.
        IEnumerable<int> FindGlowingDays() =>
            from day in popUp.Object.FindAll<WelcomeBackDayView>().Index()
            where day.Item.Get<Shape>()!.Body.Glow != default
            select day.Index + 1;
    }

    /// <summary>
    /// The popup opens while the clock is two days ahead, so it offers the second gift. The clock
    /// goes back before the tap, which must then collect nothing and show the countdown since the
    /// first gift, just under 24 hours.
    /// </summary>
    [Fact]
    public void Welcome_back_gift_shows_its_countdown_after_the_clock_is_set_back()
    {
        StartGame(level: 7, claimedSteps: 2);
        Returns.RunDebugTestLongInactivity();
        Assert.True(Returns.TryCollectCurrentReward("test"));
        game.Screen.Time.UtcNow += TimeSpan.FromDays(2);
        game.Open<WelcomeBackPopUpView>();
        game.Screen.Time.UtcNow -= TimeSpan.FromDays(2);
        game.Tap("Collect");
        game.Wait(0.5);
        Assert.DoesNotContain("Collect", game.Texts);
        Assert.Contains("23h 59m", game.Texts);
        Assert.Equal(1, Returns.ClaimedDays);
    }

    [Fact]
    public void Welcome_back_gift_opens_on_each_visit_to_the_lobby_until_it_is_collected()
    {
        StartGame(level: 7, claimedSteps: 2);
        Returns.RunDebugTestLongInactivity();
        game.GoTo(ScreenType.MainMenu);
        CloseGifts();
        // Queues the popups again during the same visit. The gifts were already shown, so nothing
        // may open; only the next GoTo counts as a new visit.
        game.Screen.Stage.FindAll<MainMenuManager>().Single().QueuePendingPopUps();
        game.Wait(3);
        Assert.False(PopUpsManager.PopUpOpen);
        game.GoTo(ScreenType.MainMenu);
        CloseGifts();

        // Collecting through the button in the lobby ends the automatic popups, and the countdown
        // to the next gift appears.
        game.Tap("Gifts");
        game.Wait(0.5);
        game.Tap("Collect");
        game.Wait(2);
        Assert.False(PopUpsManager.PopUpOpen);
        Assert.Equal(1, Returns.ClaimedDays);
        Assert.Contains("23h 59m", game.Texts);

        void CloseGifts()
        {
            game.WaitFor(static () => PopUpsManager.IsOpen<WelcomeBackPopUpView>(), "the gifts");
            game.Wait(0.5);
            PopUpsManager.CurrentPopUp!.Close();
            game.Wait(1);
        }
    }

    /// <summary>A player who returns on two devices gets each gift once.</summary>
    [Theory]
    [InlineData(20, 2, false)]
    [InlineData(3, 7, true)]
    public void Merging_saves_keeps_the_later_cycle_of_welcome_back_gifts(int day, int claimed, bool completed)
    {
        static WelcomeBackSaveData Copy(int day, int claimed) =>
            new()
            {
                currentCycleStartTime = SavedDate.Write(new(2026, 3, day)),
                currentClaimedDayIndex = claimed,
                isCompletedCycle = claimed == 7,
            };
        // The first cycle starts on March 1 with all 7 gifts claimed. One that starts on March 20
        // is a new return and keeps its 2 claimed gifts. One that starts on March 3 counts as the
        // same return on another device, so the 7 gifts and the completion remain.
        var earlier = Copy(1, 7);
        var later = Copy(day, 2);
        earlier.Merge(later);
        // Uses a fresh copy of the first cycle, because the line above has already changed the
        // other one.
        later.Merge(Copy(1, 7));

        Assert.All([earlier, later], copy =>
            Assert.Equal((claimed, completed), (copy.currentClaimedDayIndex, copy.isCompletedCycle))
        );
    }

    /// <summary>
    /// Two devices share a cycle that starts on June 1. One collects the first gift and then
    /// restarts the cycle 50 days earlier because of a wrong clock, which resets its count to 0.
    /// Merging in both directions must bring back the collected gift on both devices, or it could
    /// be collected again, and leave nothing in the list ahead.
    /// </summary>
    [Fact]
    public void Welcome_back_gift_is_paid_only_once_even_if_a_wrong_clock_restarted_the_gift_cycle()
    {
        var now = new DateTime(2026, 6, 1);
        var both = new WelcomeBackSaveData();
        both.StartReturn(now);
        var mine = JsonRecord.Copy(both);
        var others = JsonRecord.Copy(both);
        mine.currentClaimedDayIndex = 1;
        mine.lastCollectedRewardTime = SavedDate.Write(now);
        mine.StartReturn(now.AddDays(-50));
        Assert.Equal(0, mine.currentClaimedDayIndex);

        others.Merge(mine);
        mine.Merge(others);
        Assert.All([mine, others], static copy =>
            Assert.Equal((1, 0), (copy.currentClaimedDayIndex, copy.ahead.Count))
        );
    }

    public void Dispose()
    {
        // The offset is static and would otherwise move the date for the tests that follow.
        CalendarOffset.Days = 0;
        game.Dispose();
        files.Dispose();
    }

    /// <summary>Sets the player's level and the number of collected progress bar gifts.</summary>
    private void StartGame(int level, int claimedSteps)
    {
        game.Open(level);
        // The progress bar is set after the level has opened, so that these values replace
        // whatever opening it has saved.
        Bar.SaveData.baselineApplied = true;
        // The index counts from 0, so 0 collected steps are stored as -1 and 3 as 2.
        Bar.SaveData.lastClaimedRewardIndex = claimedSteps - 1;
        Bar.SaveData.ClearPendingReward();
        Goals.HandleNewDay();
    }

    private void WinAndGoHome()
    {
        game.Solve();
        game.GoToLobby();
    }

    private void Reach()
    {
        // Completes the goals without claiming them, so that each test decides whether the reward
        // comes from a claim or from a day change.
        foreach (var task in Goals.Tasks)
        {
            Goals.SetTaskProgress(task.type, task.target);
        }
    }

    private void NextDay(int days)
    {
        // The offset is relative to the current one. The wait lets the game notice the new date
        // and finish any payment before the test goes on.
        CalendarOffset.Days += days;
        game.Wait(2);
    }
}
