/*
 * Drives the daily goals of a running TestGame across date changes. The constructor opens level 9,
 * starts the day and unlocks the goals; the tests then fill progress with Reach, move the date
 * with Midnight or Turn, and compare goals, hints and streaks before and after. The date moves
 * through the static CalendarOffset.Days, so Dispose has to set it back to 0. Hints are read close
 * to the step under test, because a date change can itself pay a reward.
 */
namespace Lexora.Game.Tests.Rewards;

/// <summary>Tests daily goals when the date changes while the game is running.</summary>
public sealed class DailyGoalsDayChangeTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly TestGame game = new();

    public DailyGoalsDayChangeTests()
    {
        // Set before the level opens, so that the game already finds both flags and the goal
        // setting when it starts the day.
        SaveManager.IsDailyGoalSplashFTUECompleted = SaveManager.IsDailyGoalFTUECompleted = true;
        ConfigController.Instance.GetConfig<GameplaySettings>().dailyGoals = 3;
        game.Open(9);
        Goals.HandleNewDay();
        Goals.Unlock();
    }

    private static DailyGoalsManager Goals => DailyGoalsManager.Instance;

    [Fact]
    public void Reward_for_daily_goals_completed_in_a_level_after_midnight_is_granted_in_the_lobby()
    {
        // Let midnight pass during a level, and complete the goals of the new day in that level.
        for (var day = 0; day < 10; day++)
        {
            game.GoTo(ScreenType.MainMenu);
            game.GoTo(ScreenType.Gameplay);
            Midnight();
            // Read after midnight, because the day change may pay for the old day, and that amount
            // must not pass for the reward of the new one. Nothing here calls ClaimReward, so the
            // payment has to come from going to the lobby.
            var hints = SaveManager.Hints;
            Reach(missing: 0);
            game.GoTo(ScreenType.MainMenu);
            Assert.Equal((true, hints + Goals.HintReward), (Goals.RewardClaimed, SaveManager.Hints));
            game.CloseLobbyPopups();
        }

        Assert.Empty(game.Errors);
    }

    /// <summary>
    /// Midnight passes before the level is solved, so the win must count for the new day. In the
    /// second case the player leaves right after solving: the level is still 10 in the lobby, and
    /// resuming it completes the win.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Won_level_counts_toward_the_daily_goals_of_the_day_of_the_win(bool isOnTheWayHome)
    {
        Reach(missing: 0);
        Goals.ClaimReward();
        game.Open(10);
        Midnight();
        // Moves on day by day until the goals include one for levels, because ProgressOf throws
        // without it.
        while (Goals.Tasks.All(static task => task.type != DailyGoalType.Levels))
        {
            Midnight();
        }

        game.Solve();
        if (isOnTheWayHome)
        {
            game.GoTo(ScreenType.MainMenu);
            Assert.Equal(10, TestGame.Level);
            game.CloseLobbyPopups();
            game.Tap("Resume 10");
        }

        game.WaitFor(static () => TestGame.Level == 11, "the win");
        Assert.Equal(1, ProgressOf(DailyGoalType.Levels));
    }

    /// <summary>
    /// The text has two placeholders, but only the target is filled in: with a target of 2, "Win
    /// {0} of {1}" becomes "Win 2 of {1}". The doubled braces in the expected string stand for
    /// single ones.
    /// </summary>
    [Fact]
    public void Invalid_placeholder_in_a_remote_daily_goal_text_is_shown_unchanged()
    {
        while (Goals.Tasks.All(static task => task.type != DailyGoalType.Levels))
        {
            Midnight();
        }

        ConfigController
            .Instance.GetConfig<LocalizationCollection>()
            .ApplyJson("""[{ "key": "DAILY_GOAL_TASK_LEVEL", "en": "Win {0} of {1}" }]""");
        game.Open<FTUEDailyGoalsPopup>();
        Assert.Contains(
            $"Win {Goals.Tasks.First(static task => task.type == DailyGoalType.Levels).target} of {{1}}",
            game.Texts
        );
    }

    [Fact]
    public void Play_time_before_midnight_counts_toward_the_daily_goals_of_the_old_day()
    {
        // Replace the shipped goals, because they contain none for the play time.
        var days = Enumerable
            .Range(1, 10)
            .Select(static day => $$"""{ "segmentId": "1", "day": {{day}}, "levels": 1, "timeSeconds": 240 }""");
        ConfigController.Instance.GetConfig<DailyGoalsCollection>().ApplyJson($"[{string.Join(", ", days)}]");
        // The day change makes the game pick its goals from the table that was just applied.
        Midnight();
        // The play time goal now stands at 240 - 20 = 220 s. The 30 s that follow are enough to
        // reach it, yet the reward can't be claimed before midnight, so the day change has to
        // count them before it pays.
        Reach(missing: 20);
        game.Open(10);
        game.Wait(30);
        Assert.False(Goals.CanClaimReward);
        var hints = SaveManager.Hints;
        // Read before midnight, because HintReward belongs to the current goals and may differ on
        // the next day.
        var reward = Goals.HintReward;
        Midnight();
        Assert.Equal((hints + reward, 0), (SaveManager.Hints, Goals.CompletedCount));
    }

    /// <param name="turn">
    /// Days by which the clock is temporarily wrong. Meanwhile, the player completes the goals of the wrong date.
    /// </param>
    [Theory]
    [InlineData(60)]
    [InlineData(3)]
    [InlineData(-3)]
    [InlineData(-60)]
    public void Temporarily_wrong_clock_loses_no_daily_goal_progress_and_pays_no_reward_twice(int turn)
    {
        // A progress of 1 marks the real day. It must be back once the clock is right again.
        Goals.SetTaskProgress(Goals.Tasks[0].type, 1);
        var goals = Goals.Tasks.ToArray();
        var hints = SaveManager.Hints;
        var segment = SaveManager.DailyGoalsCurrentSegmentId;
        var failures = SaveManager.DailyGoalsFailureStreakDays;
        Turn(turn);
        Assert.Equal(0, Goals.CompletedCount);
        Reach(missing: 0);
        // Arguments are evaluated from left to right, so SaveManager.Hints is read before
        // ClaimReward adds to it. With 5 hints and a reward of 2, both sides are 7, provided that
        // the date change itself paid nothing.
        Assert.Equal(hints + Goals.HintReward, SaveManager.Hints + Goals.ClaimReward());
        hints = SaveManager.Hints;
        Turn(-turn);
        Assert.Equal(goals, Goals.Tasks);
        Assert.Equal(
            (1, segment, failures, hints),
            (
                Goals.GetProgress(0),
                SaveManager.DailyGoalsCurrentSegmentId,
                SaveManager.DailyGoalsFailureStreakDays,
                SaveManager.Hints
            )
        );

        // Now the real day is completed and claimed too. Neither another trip to the wrong date
        // nor the next midnight may pay for one of the two days again.
        Reach(missing: 0);
        hints += Goals.ClaimReward();
        Turn(turn);
        Turn(-turn);
        Assert.Equal((true, hints), (Goals.RewardClaimed, SaveManager.Hints));
        Midnight();
        Assert.Equal((0, false, hints), (Goals.CompletedCount, Goals.RewardClaimed, SaveManager.Hints));
    }

    /// <summary>
    /// The segment changes from 1 to 101 at midnight, while the completed day still raises the
    /// streak from 2 to 3.
    /// </summary>
    [Fact]
    public void First_purchase_moves_the_player_to_the_paid_segment_without_ending_their_streak()
    {
        SaveManager.DailyGoalsCurrentSegmentId = 1;
        SaveManager.DailyGoalsSuccessStreakDays = 2;
        SaveManager.DailyGoalsUsePaidSegment = true;
        Reach(missing: 0);
        Midnight();
        Assert.Equal((101, 3), (SaveManager.DailyGoalsCurrentSegmentId, SaveManager.DailyGoalsSuccessStreakDays));
    }

    /// <summary>
    /// The other save has an earlier unlock day in each round, and the merge must keep the earlier
    /// one. This changes the goals of the same date, so progress is carried over by type: if levels
    /// and categories are replaced by levels and play time, the progress becomes [1, 0].
    /// </summary>
    [Fact]
    public void Merging_saves_with_different_daily_goals_keeps_the_progress_of_common_goals()
    {
        var here = PlayerSave.Instance.DailyGoals!;
        var unlocked = SaveManager.DailyGoalsUnlockDayKey;
        foreach (var days in Enumerable.Range(1, 9))
        {
            var elsewhere = new DailyGoalsSaveState
            {
                lastDayKey = here.lastDayKey,
                unlockDayKey = unlocked - days,
                currentSegmentId = here.currentSegmentId,
            };
            var goals = DailyGoalsManager.FindGoals(here.lastDayKey, unlocked - days, here.currentSegmentId).Tasks;
            var own = Goals.Tasks.ToArray();
            here.perTaskProgress = [.. own.Select(static _ => 1)];
            // Merges in both directions, because both devices must end up with the same unlock day
            // and progress.
            elsewhere.Merge(here);
            here.Merge(elsewhere);
            Goals.HandleNewDay();
            Assert.Equal(goals, Goals.Tasks);
            Assert.Equal((unlocked - days, unlocked - days), (here.unlockDayKey, elsewhere.unlockDayKey));
            Assert.Equal(goals.Select(goal => own.Any(other => other.type == goal.type) ? 1 : 0), here.perTaskProgress);
            Assert.Equal(here.perTaskProgress, elsewhere.perTaskProgress);
        }
    }

    /// <summary>
    /// The goals are completed but unclaimed when the merge replaces them. The new ones are
    /// incomplete, so nothing can be claimed, but the reward earned before must be paid at the
    /// first midnight and not again at the second.
    /// </summary>
    [Fact]
    public void Completed_daily_goals_are_paid_at_midnight_even_if_a_save_merge_replaced_them()
    {
        var here = PlayerSave.Instance.DailyGoals!;
        Reach(missing: 0);
        here.Merge(
            new()
            {
                lastDayKey = here.lastDayKey,
                unlockDayKey = here.unlockDayKey - 4,
                currentSegmentId = here.currentSegmentId,
            }
        );
        Goals.HandleNewDay();
        Assert.False(Goals.CanClaimReward);
        var hints = SaveManager.Hints;
        var reward = Goals.HintReward;
        Midnight();
        Assert.Equal(hints + reward, SaveManager.Hints);
        Midnight();
        Assert.Equal(hints + reward, SaveManager.Hints);
    }

    public void Dispose()
    {
        CalendarOffset.Days = 0;
        game.Dispose();
        files.Dispose();
    }

    /// <summary>
    /// GetProgress expects a position in the list, so the goal is first looked up by type. Single
    /// throws if the day has no such goal or several.
    /// </summary>
    private static int ProgressOf(DailyGoalType type) =>
        Goals.GetProgress(Goals.Tasks.Index().Single(task => task.Item.type == type).Index);

    /// <param name="missing">Remaining seconds of the play time goal.</param>
    private static void Reach(int missing)
    {
        // Loops over a copy, so that the loop doesn't depend on whether setting progress changes
        // the list.
        foreach (var task in Goals.Tasks.ToArray())
        {
            Goals.SetTaskProgress(task.type, task.target - (task.type == DailyGoalType.TimeSeconds ? missing : 0));
        }
    }

    private void Midnight() => Turn(1);

    private void Turn(int days)
    {
        // Offsets add up, so Turn(3) and Turn(-3) cancel out. The short wait gives the game time
        // to notice the new date before the caller checks anything.
        CalendarOffset.Days += days;
        game.Wait(0.1);
    }
}
