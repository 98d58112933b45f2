namespace Lexora.Game.Tests.Rewards;

/// <summary>What the lobby gives after a win, and on days to come.</summary>
public sealed class GiftsTests : IDisposable
{
    private readonly OwnFiles files = new();
    private readonly PlayedGame game = new();

    public GiftsTests()
    {
        SaveManager.IsDailyGoalSplashFTUECompleted =
            SaveManager.IsDailyGoalFTUECompleted =
            SaveManager.IsColorLevelSplashShown =
                true;
        ConfigController.Instance.GetConfig<GameplaySettings>().coinEconomy = 0;
        SetTables();
    }

    private static DailyGoalsManager Goals => DailyGoalsManager.Instance;

    private static WelcomeBackManager Returns => WelcomeBackManager.Instance;

    private static ProgressBarGiftManager Bar => ProgressBarGiftManager.Instance;

    /// <summary>Replaces the shipped gifts with a mix of gifts and new features.</summary>
    private static void SetTables()
    {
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
        ConfigController.Instance.GetConfig<GiftMilestoneCollection>().milestones =
        [
            new() { milestoneId = 1017, level = 17 },
            new() { milestoneId = 1115, level = 115 },
        ];
        ConfigController
            .Instance.GetConfig<GiftMilestoneRewardsCollection>()
            .rewards.Add(new() { milestoneID = 1017, rewards = [new(RewardType.Hints, 2)] });

        static ProgressBarRewardData Step(int id, int level, ProgressBarGiftKind kind) =>
            new()
            {
                rewardID = id,
                unlockLevel = level,
                kind = kind,
                displayTitleKey = LexoraKeys.MORE_CATEGORIES,
                displayDescriptionKey = LexoraKeys.MORE_CATEGORIES_DESC,
            };
    }

    [Fact]
    public void A_level_gift_the_goals_and_a_step_of_the_bar_come_one_after_the_other()
    {
        ConfigController.Instance.GetConfig<GiftMilestoneCollection>().milestones[0].level = ConfigController
            .Instance.GetConfig<GameplaySettings>()
            .giftLevelMilestone = 10;
        Begin(level: 9, claimedSteps: 2);
        var hints = SaveManager.Hints;
        var milestones = GiftMilestoneManager.Instance;
        WinAndGoHome();

        // Paid when the level was won, whatever is shown of it.
        Assert.True(milestones.IsClaimed(1017));
        Assert.True(Goals.RewardClaimed);

        List<string> shown = [];
        game.WaitFor(
            () =>
            {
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
        game.Wait(3);
        Assert.False(PopUpsManager.PopUpOpen);
        Assert.Contains("NEW", game.Texts);
    }

    [Fact]
    public void A_gift_of_the_bar_comes_before_the_days_reward_whatever_language_is_chosen_meanwhile()
    {
        Begin(level: 11, claimedSteps: 3);
        WinAndGoHome();
        game.Wait(0.5);
        Locally.ChangeSelectedLanguageId("de");
        game.WaitForPopup();
        Assert.IsType<GiftPopup>(PopUpsManager.CurrentPopUp).TapToContinueButtonClicked();
        game.Wait(0.5);
        game.WaitForPopup();
        Assert.IsType<DailyGoalsRewardWindow>(PopUpsManager.CurrentPopUp);
    }

    /// <summary>From before the cover has sunk until the bar has risen.</summary>
    [Fact]
    public void The_lobby_gives_its_gift_whenever_it_hears_that_the_player_has_come_further_elsewhere()
    {
        var steps = ConfigController.Instance.GetConfig<ProgressBarGiftCollection>().rewards;
        steps.RemoveRange(1, steps.Count - 1);
        Begin(level: 6, claimedSteps: 0);
        for (var moment = 0.0; moment < 2; moment += 0.2)
        {
            (Bar.SaveData.lastClaimedRewardIndex, steps[0].unlockLevel) = (-1, PlayedGame.Level + 1);
            WinAndGoHome();
            game.Wait(moment);
            var elsewhere = new CloudSaveConfigs { currentLevel = PlayedGame.Level + 1 };
            PlayerSave.Instance.CloudSaveService!.OnSaveSync!(elsewhere.GetJson(), PlayerSave.CloudSource);
            game.Wait(2.5);
            Assert.True(PopUpsManager.IsOpen<GiftPopup>(), $"No gift comes after news at {moment:0.0} s");
            game.GoToBoard();
        }
    }

    [Fact]
    public void A_calm_lobby_gives_what_was_reached_elsewhere_though_the_path_makes_no_step()
    {
        Begin(level: 10, claimedSteps: 3);
        game.GoTo(ScreenType.MainMenu);
        game.AnswerLobby();
        PlayerSave.Instance.CloudSaveService!.OnSaveSync!(
            new CloudSaveConfigs { currentLevel = 12 }.GetJson(),
            PlayerSave.CloudSource
        );
        game.WaitFor(static () => PopUpsManager.IsOpen<GiftPopup>(), "the gift");
    }

    [Fact]
    public void Coins_of_a_gift_are_the_players_at_once_and_count_when_it_opens()
    {
        var (wallet, milestones) = (EconomyManager.Instance.CoinWallet, GiftMilestoneManager.Instance);
        var coins = wallet.Balance;
        Assert.True(milestones.TryClaimReachedMilestone(115));
        Assert.True(wallet.Balance > coins);
        Assert.Equal(coins, wallet.DisplayedBalance);
        Assert.True(milestones.TryConsumeJustClaimedMilestone(out _));
        game.Wait();
        Assert.Equal(wallet.Balance, wallet.DisplayedBalance);
    }

    [Fact]
    public void A_player_who_took_gifts_that_have_moved_gets_the_next_one_on_the_path()
    {
        // When the ninth gift lay at level 105, these were taken.
        SaveManager.GiftMilestone!.claimedMilestoneIds = [.. Enumerable.Range(1, 9)];
        Assert.True(GiftMilestoneManager.Instance.TryGetNextUnclaimedMilestone(106, out var next));
        Assert.Equal(115, next.level);
        Assert.True(GiftMilestoneManager.Instance.TryClaimReachedMilestone(115));
    }

    [Fact]
    public void The_bar_rises_when_the_path_has_moved_on_and_two_steps_at_once_are_both_shown()
    {
        Begin(level: 6, claimedSteps: 0);
        WinAndGoHome();
        game.WaitFor(static () => TransitionScreen.Up == null, "the lobby");
        var since = game.Screen.Time.Seconds;
        game.WaitFor(static () => PopUpsManager.IsOpen<GiftPopup>(), "the first step");

        // The path moves first.
        Assert.InRange(game.Screen.Time.Seconds - since, 1.2, 1.7);
        game.Wait(1);
        game.Tap("Click to continue");
        while (!PopUpsManager.IsOpen<ProgressBarGiftPopup>())
        {
            game.Wait();
            Assert.InRange(Sight.SeenPart.Darkness(game.Screen.Stage), 0.6f, 0.95f);
        }

        game.Wait(1);
        game.Tap("Continue");
        game.Wait(1);
        Assert.Equal((1, false), (Bar.SaveData.lastClaimedRewardIndex, Bar.HasPendingReward));
        Assert.Contains("0/3", game.Texts);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_path_and_the_bar_put_what_they_give_at_one_level_into_one_box(bool playsOnAtOnce)
    {
        Begin(level: 16, claimedSteps: 5);
        var wallet = EconomyManager.Instance.CoinWallet;
        WinAndGoHome();
        if (playsOnAtOnce)
        {
            game.Wait(0.7);
            game.Tap("Level 17");
        }

        game.WaitFor(static () => PopUpsManager.IsOpen<GiftPopup>(), "the gift");
        game.Wait(1.5);
        Assert.Superset(new HashSet<string> { "2", "50" }, game.Texts.ToHashSet());
        game.Tap("Click to continue");
        game.Wait(3);
        Assert.Equal(
            (false, 5, wallet.Balance),
            (PopUpsManager.IsOpen<GiftPopup>(), Bar.SaveData.lastClaimedRewardIndex, wallet.DisplayedBalance)
        );

        // Whatever the step was, Play leads on to something new.
        Assert.Contains("NEW", game.Texts);
    }

    [Fact]
    public void A_new_category_is_announced_by_its_own_name_where_the_level_has_it()
    {
        game.Open(7);
        var cell = LevelManager.Instance.CurrentLoadedLevel!.GetWords()[0];
        cell.SetLocalizedCategoryText("Obst");
        var popUp = game.Open<ProgressBarGiftPopup>();
        foreach (
            var (key, title) in ((string, string)[])
                [(cell.GetCategoryText(), "Obst"), (LexoraKeys.MORE_CATEGORIES, "Even more to find")]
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

    [Fact]
    public void Whoever_presses_Play_at_once_gets_the_gift_of_the_bar_first()
    {
        Begin(level: 6, claimedSteps: 1);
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
    public void Whoever_presses_Play_at_once_gets_the_gift_of_the_path_first()
    {
        ConfigController.Instance.GetConfig<GiftMilestoneCollection>().milestones[0].level = ConfigController
            .Instance.GetConfig<GameplaySettings>()
            .giftLevelMilestone = 9;
        Begin(level: 8, claimedSteps: 2);
        WinAndGoHome();
        game.Wait(0.7);
        game.Tap("Level 9");
        game.Wait(1.5);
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

    [Fact]
    public void Goals_are_paid_once_and_new_the_next_day_and_a_clock_set_back_is_no_new_day()
    {
        Begin(level: 7, claimedSteps: 2);
        Reach();
        Assert.True(Goals.ClaimReward() > 0);
        Assert.Equal(0, Goals.ClaimReward());

        // Not paid when the day ends, as for whoever closes the window after the last goal.
        NextDay(1);
        Assert.Equal((0, false), (Goals.CompletedCount, Goals.RewardClaimed));
        Reach();
        var hints = SaveManager.Hints;
        NextDay(1);
        Assert.True(SaveManager.Hints > hints);
        Assert.Equal(0, Goals.CompletedCount);

        Reach();
        Goals.ClaimReward();
        hints = SaveManager.Hints;
        NextDay(-1);
        Assert.Equal((Goals.Tasks.Count, true, 0), (Goals.CompletedCount, Goals.RewardClaimed, Goals.ClaimReward()));
        NextDay(1);
        Assert.Equal((true, hints), (Goals.RewardClaimed, SaveManager.Hints));

        // A clock that was wrong by more than a week would hold the goals for as long.
        NextDay(-9);
        Assert.False(Goals.RewardClaimed);
    }

    [Fact]
    public void A_day_that_was_reached_is_paid_though_another_device_began_the_next_one()
    {
        Begin(level: 9, claimedSteps: 2);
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

    [Fact]
    public void A_player_who_was_away_for_15_days_gets_a_gift_a_day_to_the_last()
    {
        Begin(level: 7, claimedSteps: 2);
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
            Assert.True(Returns.TryCollectCurrentReward("test"));
            Assert.False(Returns.TryCollectCurrentReward("test"));
            NextDay(-1);
            Assert.False(Returns.TryCollectCurrentReward("test"));
            NextDay(2);
        }

        Assert.Equal(WelcomeBackFeatureState.Completed, Returns.GetState());
    }

    [Fact]
    public void Whoever_wins_a_level_now_and_then_was_never_away()
    {
        Begin(level: 7, claimedSteps: 2);
        Returns.EvaluateAndUpdate();
        for (var level = 7; level < 9; level++)
        {
            NextDay(10);
            game.Win();
        }

        // The game was left open all the time, and starts only now.
        NextDay(10);
        Returns.EvaluateAndUpdate();
        Assert.Equal(WelcomeBackFeatureState.Inactive, Returns.GetState());
    }

    [Fact]
    public void A_gift_that_a_clock_takes_back_says_when_it_comes()
    {
        Begin(level: 7, claimedSteps: 2);
        Returns.RunDebugTestLongInactivity();
        Assert.True(Returns.TryCollectCurrentReward("test"));
        game.Screen.Time.UtcNow += TimeSpan.FromDays(2);
        game.Open<WelcomeBackPopUpView>();
        game.Screen.Time.UtcNow -= TimeSpan.FromDays(2);
        game.Tap("Collect");
        game.Wait(0.5);
        Assert.DoesNotContain("Collect", game.Texts);
        Assert.Contains(game.Texts, static text => text.StartsWith("23:59", StringComparison.Ordinal));
        Assert.Equal(1, Returns.ClaimedDays);
    }

    [Fact]
    public void Return_gifts_open_at_each_return_to_the_lobby_until_they_are_collected()
    {
        Begin(level: 7, claimedSteps: 2);
        Returns.RunDebugTestLongInactivity();
        game.GoTo(ScreenType.MainMenu);
        CloseGifts();
        game.Screen.Stage.FindAll<MainMenuManager>().Single().QueuePendingPopUps();
        game.Wait(3);
        Assert.False(PopUpsManager.PopUpOpen);
        game.GoTo(ScreenType.MainMenu);
        CloseGifts();

        game.Tap("Gifts");
        game.Wait(0.5);
        game.Tap("Collect");
        game.Wait(2);
        Assert.False(PopUpsManager.PopUpOpen);
        Assert.Equal(1, Returns.ClaimedDays);
        Assert.Contains(game.Texts, static text => text.StartsWith("23:59", StringComparison.Ordinal));

        void CloseGifts()
        {
            game.WaitFor(static () => PopUpsManager.IsOpen<WelcomeBackPopUpView>(), "the gifts");
            game.Wait(0.5);
            PopUpsManager.CurrentPopUp!.Close();
            game.Wait(1);
        }
    }

    /// <summary>Who was away from two devices is welcomed back by both, and has each gift once.</summary>
    [Theory]
    [InlineData(20, 2, false)]
    [InlineData(3, 7, true)]
    public void Of_two_returns_only_the_later_one_counts_and_what_two_devices_call_one_is_one(
        int day,
        int claimed,
        bool completed
    )
    {
        static WelcomeBackSaveData Copy(int day, int claimed) =>
            new()
            {
                currentCycleStartTime = SavedDate.Write(new(2026, 3, day)),
                currentClaimedDayIndex = claimed,
                isCompletedCycle = claimed == 7,
            };
        var (earlier, later) = (Copy(1, 7), Copy(day, 2));
        earlier.Merge(later);
        later.Merge(Copy(1, 7));

        Assert.All([earlier, later], copy =>
            Assert.Equal((claimed, completed), (copy.currentClaimedDayIndex, copy.isCompletedCycle))
        );
    }

    [Fact]
    public void A_gift_for_a_return_is_paid_once_though_a_wrong_clock_began_another_return_meanwhile()
    {
        var (now, both) = (new DateTime(2026, 6, 1), new WelcomeBackSaveData());
        both.StartReturn(now);
        var (mine, others) = (JsonRecord.Copy(both), JsonRecord.Copy(both));
        (mine.currentClaimedDayIndex, mine.lastCollectedRewardTime) = (1, SavedDate.Write(now));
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
        CalendarOffset.Days = 0;
        game.Dispose();
        files.Dispose();
    }

    /// <summary>A player at this level who has so many steps of the bar behind.</summary>
    private void Begin(int level, int claimedSteps)
    {
        game.Open(level);
        (Bar.SaveData.baselineApplied, Bar.SaveData.lastClaimedRewardIndex) = (true, claimedSteps - 1);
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
        foreach (var task in Goals.Tasks)
        {
            Goals.SetTaskProgress(task.type, task.target);
        }
    }

    private void NextDay(int days)
    {
        CalendarOffset.Days += days;
        game.Wait(2);
    }
}
