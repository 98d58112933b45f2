/*
 * Shifts CalendarOffset.Days under a running game and checks which day gets progress and pay for
 * the daily goals. The constructor opens level 9, then has the goals handle the new day and
 * unlocks them, so a test starts with goals in place. From there Reach fills in progress directly,
 * while Midnight and Turn move the date and let the game run briefly. The tests compare hint
 * balances read before and after such steps, and two of them also merge a second save state into
 * the live one. The offset is static state, so Dispose has to put it back.
 */
namespace Lexora.Game.Tests.Rewards;

/// <summary>The day's goals of players who don't stop at midnight.</summary>
public sealed class GoalDayTests : IDisposable
{
    private readonly OwnFiles files = new();
    private readonly PlayedGame game = new();

    public GoalDayTests()
    {
        SaveManager.IsDailyGoalSplashFTUECompleted = SaveManager.IsDailyGoalFTUECompleted = true;
        game.Open(9);
        Goals.HandleNewDay();
        Goals.Unlock();
    }

    private static DailyGoalsManager Goals => DailyGoalsManager.Instance;

    [Fact]
    public void A_day_with_fewer_goals_than_the_one_before_is_paid_when_the_player_comes_home()
    {
        // Each day ends on a board, and the next one is reached there.
        for (var day = 0; day < 10; day++)
        {
            game.GoTo(ScreenType.MainMenu);
            game.GoTo(ScreenType.Gameplay);
            Midnight();
            // Read after midnight and before the goals are reached, so the difference is this
            // day's pay alone. Nothing here calls ClaimReward: coming home to the main menu has to
            // pay.
            var hints = SaveManager.Hints;
            Reach(missing: 0);
            game.GoTo(ScreenType.MainMenu);
            Assert.Equal((true, hints + Goals.HintReward), (Goals.RewardClaimed, SaveManager.Hints));
            game.AnswerLobby();
        }

        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_level_counts_for_the_day_on_which_it_is_won(bool isOnTheWayHome)
    {
        // Claimed before the date moves, so the day that ends has no reward left to pay.
        Reach(missing: 0);
        Goals.ClaimReward();
        game.Open(10);
        Midnight();
        // Goals differ from day to day, so days are skipped until one asks for levels. Level 10
        // stays open meanwhile, which makes the day it was opened differ from the day it is won.
        while (Goals.Tasks.All(static task => task.type != DailyGoalType.Levels))
        {
            Midnight();
        }

        game.Solve();
        if (isOnTheWayHome)
        {
            // Leaving right after the solve must not lose or double the win: the level is still 10
            // in the menu, and becomes 11 only after it is resumed.
            game.GoTo(ScreenType.MainMenu);
            Assert.Equal(10, PlayedGame.Level);
            game.AnswerLobby();
            game.Tap("Resume 10");
        }

        game.WaitFor(static () => PlayedGame.Level == 11, "the win");
        Assert.Equal(1, ProgressOf(DailyGoalType.Levels));
    }

    [Fact]
    public void A_wrong_placeholder_in_a_text_from_afar_shows_as_it_is()
    {
        while (Goals.Tasks.All(static task => task.type != DailyGoalType.Levels))
        {
            Midnight();
        }

        // Only {0} gets a value, the target. With a target of 3 the popup must show "Win 3 of
        // {1}", the unmatched placeholder left as text.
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
    public void Minutes_played_before_midnight_count_for_the_day_that_ends()
    {
        while (Goals.Tasks.All(static task => task.type != DailyGoalType.TimeSeconds))
        {
            Midnight();
        }

        // The time goal is left 20 seconds short and 30 are played, yet the reward can't be
        // claimed. Midnight therefore has to credit those seconds to the ending day before it
        // pays, and carry no completed goal into the new one.
        Reach(missing: 20);
        game.Open(10);
        game.Wait(30);
        Assert.False(Goals.CanClaimReward);
        var (hints, reward) = (SaveManager.Hints, Goals.HintReward);
        Midnight();
        Assert.Equal((hints + reward, 0), (SaveManager.Hints, Goals.CompletedCount));
    }

    /// <param name="turn">Days by which the clock is wrong for a while, in which the player reaches the goals there too.</param>
    [Theory]
    [InlineData(60)]
    [InlineData(3)]
    [InlineData(-3)]
    [InlineData(-60)]
    public void A_clock_that_was_wrong_for_a_while_costs_no_day_and_pays_none_twice(int turn)
    {
        // A progress of 1 marks this day, so that it can be recognised when the clock is right
        // again.
        Goals.SetTaskProgress(Goals.Tasks[0].type, 1);
        var (goals, hints, segment, failures) = (
            Goals.Tasks.ToArray(),
            SaveManager.Hints,
            SaveManager.DailyGoalsCurrentSegmentId,
            SaveManager.DailyGoalsFailureStreakDays
        );
        Turn(turn);
        Assert.Equal(0, Goals.CompletedCount);
        Reach(missing: 0);
        // Operands run from left to right, so the balance is read before ClaimReward adds to it.
        // With 5 hints and a reward of 2 both sides are 7, which also shows that turning the clock
        // paid nothing.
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

        // Now the true day is claimed as well. Visiting the wrong date again and returning must
        // pay for neither, since both have been claimed.
        Reach(missing: 0);
        hints += Goals.ClaimReward();
        Turn(turn);
        Turn(-turn);
        Assert.Equal((true, hints), (Goals.RewardClaimed, SaveManager.Hints));
        Midnight();
        Assert.Equal((0, false, hints), (Goals.CompletedCount, Goals.RewardClaimed, SaveManager.Hints));
    }

    [Fact]
    public void Two_devices_have_the_same_goals_and_what_was_done_for_others_counts_for_them()
    {
        // The unlock day is read once, because each merge below moves the saved one. Pass by pass
        // the other device unlocked one day earlier, from 1 to 9 days before.
        var (here, unlocked) = (PlayerSave.Instance.DailyGoals!, SaveManager.DailyGoalsUnlockDayKey);
        foreach (var days in Enumerable.Range(1, 9))
        {
            var elsewhere = new DailyGoalsSaveState
            {
                lastDayKey = here.lastDayKey,
                unlockDayKey = unlocked - days,
                currentSegmentId = here.currentSegmentId,
            };
            var (goals, own) = (
                DailyGoalsManager.FindGoals(here.lastDayKey, unlocked - days, here.currentSegmentId).Tasks,
                Goals.Tasks.ToArray()
            );
            // Each goal held so far gets 1. After the merge a goal whose type was among them keeps
            // 1 and a new type starts at 0, so both saves show what was carried over.
            here.perTaskProgress = [.. own.Select(static _ => 1)];
            elsewhere.Merge(here);
            here.Merge(elsewhere);
            Goals.HandleNewDay();
            Assert.Equal(goals, Goals.Tasks);
            Assert.Equal((unlocked - days, unlocked - days), (here.unlockDayKey, elsewhere.unlockDayKey));
            Assert.Equal(goals.Select(goal => own.Any(other => other.type == goal.type) ? 1 : 0), here.perTaskProgress);
            Assert.Equal(here.perTaskProgress, elsewhere.perTaskProgress);
        }
    }

    [Fact]
    public void A_day_that_was_reached_is_paid_at_midnight_though_another_device_has_brought_other_goals_for_it()
    {
        var here = PlayerSave.Instance.DailyGoals!;
        Reach(missing: 0);
        // An unlock day 4 days earlier wins the merge and brings other goals, after this day's
        // were reached but not claimed.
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
        var (hints, reward) = (SaveManager.Hints, Goals.HintReward);
        // The first midnight still pays for the reached day, the second adds nothing.
        Midnight();
        Assert.Equal(hints + reward, SaveManager.Hints);
        Midnight();
        Assert.Equal(hints + reward, SaveManager.Hints);
    }

    public void Dispose()
    {
        // Static, so it would carry a shifted date into the next test.
        CalendarOffset.Days = 0;
        game.Dispose();
        files.Dispose();
    }

    /// <summary>
    /// Looks up the goal's position, which GetProgress needs. Single throws unless exactly one goal
    /// of the day has this type.
    /// </summary>
    private static int ProgressOf(DailyGoalType type) =>
        Goals.GetProgress(Goals.Tasks.Index().Single(task => task.Item.type == type).Index);

    /// <param name="missing">Seconds that are still to be played.</param>
    private static void Reach(int missing)
    {
        // Goes through a copy, so setting progress can't disturb the loop. With 20 missing, a time
        // goal of 300 is set to 280, and goals of other types get their full target.
        foreach (var task in Goals.Tasks.ToArray())
        {
            Goals.SetTaskProgress(task.type, task.target - (task.type == DailyGoalType.TimeSeconds ? missing : 0));
        }
    }

    private void Midnight() => Turn(1);

    /// <summary>
    /// Offsets add up, so Turn(60) followed by Turn(-60) returns to the same day. The wait gives
    /// the game time to run on the new date before the caller checks it.
    /// </summary>
    private void Turn(int days)
    {
        CalendarOffset.Days += days;
        game.Wait(0.1);
    }
}
