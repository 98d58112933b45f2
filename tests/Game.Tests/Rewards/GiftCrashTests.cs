/*
 * Runs the same test method in two roles. The parent starts a child process with a random seed,
 * reads its report and kills it after up to two seconds. The child writes the settings, continues
 * from the saved game, reports its state and then plays random actions. Each start therefore
 * checks what the previous kill left behind: Fault compares the hints with the gifts recorded in
 * the save. Two values needed for this are kept in TestStorage, because fields would be lost with
 * the process.
 */
using Lexora.Game.Tests.Analytics;
using Lexora.Game.Tests.Save;

namespace Lexora.Game.Tests.Rewards;

/// <summary>
/// Kills the process at random times around gifts and checks that each gift was granted exactly once. Each kind of gift
/// has a different number of hints, so that the total shows which ones were granted.
/// </summary>
public sealed class GiftCrashTests : IDisposable
{
    private const int FirstLevel = 5;
    private const int LastLevel = 900;
    /// <summary>
    /// Level milestones give 1 hint each, so 3 won levels with both kinds of gifts and 2 paid days
    /// add 203,003 hints.
    /// </summary>
    private const int Step = 1_000;
    private const int Day = 100_000;
    private const int Return = 3_000_000;

    private readonly TestFiles files = new();
    private readonly Random random = TestRandom.Create();
    private int daysMoved;

    /// <summary>
    /// Gifts collected in earlier return cycles. ClaimedDays covers the current cycle, so Fault
    /// needs both numbers.
    /// </summary>
    private static int FormerReturns
    {
        get => TestStorage.Read();
        set => TestStorage.Write(value);
    }
    private static int FirstHints
    {
        get => TestStorage.Read();
        set => TestStorage.Write(value);
    }

    private static DailyGoalsManager Goals => DailyGoalsManager.Instance;

    private static WelcomeBackManager Returns => WelcomeBackManager.Instance;

    [Fact]
    public void Gifts_are_delivered_exactly_once_even_if_the_game_is_killed()
    {
        // PlayUntilKilled must not return, or the child would continue with the parent's loop and
        // start children itself.
        if (ChildGame.IsChildProcess())
        {
            PlayUntilKilled();
        }

        Directory.CreateDirectory(Files.DataFolder);
        var gifts = 0;

        // Kill the game several times. If it hasn't granted any gift by then, try up to 12 more times.
        for (var kills = ChildGame.GetKillCount(2); kills > (gifts > 0 ? 0 : -12); kills--)
        {
            // With a kill count of 2 and no gift, the loop runs 14 times, while kills goes from 2
            // down to -11. Each child is disposed before the next one starts.
            using var childGame = new ChildGame(
                GetType(),
                nameof(Gifts_are_delivered_exactly_once_even_if_the_game_is_killed),
                random.Next()
            );
            // The child reports the level gifts claimed at its start, so this number shows what
            // the earlier runs achieved.
            gifts = int.Parse(childGame.AssertStateIsValid());
            Thread.Sleep(random.Next(2000));
            childGame.Kill();
        }

        Assert.True(gifts > 0);
    }

    public void Dispose()
    {
        LevelServer.Close();
        files.Dispose();
    }

    /// <summary>
    /// Covers levels 6 to 900, so that each win in this range brings a milestone gift and a
    /// progress bar gift.
    /// </summary>
    private static string Rows(Func<int, string> row) =>
        string.Join(", ", Enumerable.Range(FirstLevel + 1, LastLevel - FirstLevel).Select(row));

    private void PlayUntilKilled()
    {
        files.ReloadValues();
        files.OverrideSettings(
            typeof(LocalBackendSettings),
            """{ "isDeveloper": true, "faults": { "*": { "delay": 0 } } }"""
        );
        files.OverrideSettings(
            typeof(GameplaySettings),
            """{ "dailyGoals": 1, "progressBarGift": 1, "giftLevelMilestone": 1, "welcomeBackOffer": 1, "coinEconomy": 0, "colorLevels": 0, "dailyChallenges": 0, "thematicEvent": 0, "bonusLevel": 0, "holidayOffer": 0, "tutorialCompleteHintsReward": 0 }"""
        );
        files.OverrideSettings(
            typeof(GiftMilestoneCollection),
            $$"""{ "milestones": [{{Rows(static level => $$"""{ "milestoneId": {{level}}, "level": {{level}} }""")}}] }"""
        );
        files.OverrideSettings(
            typeof(GiftMilestoneRewardsCollection),
            $$"""{ "rewards": [{{Rows(static level => $$"""{ "milestoneID": {{level}}, "rewards": [{ "type": "Hints", "amount": 1 }] }""")}}] }"""
        );
        files.OverrideSettings(
            typeof(ProgressBarGiftCollection),
            $$"""{ "rewards": [{{Rows(static level => $$"""{ "rewardID": {{level}}, "kind": "Reward", "unlockLevel": {{level}} }""")}}] }"""
        );
        files.OverrideSettings(
            typeof(ProgressBarGiftRewardsCollection),
            $$"""{ "rewards": [{{Rows(static level => $$"""{ "rewardID": {{level}}, "rewards": [{ "type": "Hints", "amount": {{Step}} }] }""")}}] }"""
        );
        files.OverrideSettings(
            typeof(DailyGoalsCollection),
            $$"""{ "items": [{{string.Join(", ", Enumerable.Range(1, 10).Select(static day => $$"""{ "segmentId": "1", "day": {{day}}, "levels": 2, "parsedRewards": { "hintReward": {{Day}} } }"""))}}] }"""
        );
        files.OverrideSettings(
            typeof(WelcomeBackCollection),
            $$"""{ "welcomeBackDays": [{{string.Join(", ", Enumerable.Range(1, 3).Select(static day => $$"""{ "day": {{day}}, "rewards": [{ "type": "Hints", "amount": {{Return}} }] }"""))}}] }"""
        );
        LevelServer.Open(AnalyticsPlaythroughTests.SmallLevel);
        var game = new TestGame(BootScene.Build());
        game.GoToBoard();
        // Applies until the first level of the test is reached. Later starts must keep FirstHints,
        // because it is the base of the sum in Fault.
        if (TestGame.Level < FirstLevel)
        {
            game.Open(FirstLevel);
            FirstHints = SaveManager.Hints;
        }

        // Gives the game time to deliver what the kill interrupted. Fault is evaluated as an
        // argument, hence before the first new action.
        game.Wait(3);
        ChildGame.ReportAndPlay(Fault(), SaveManager.GiftMilestone!.claimedMilestoneIds.Count, () => Act(game));
    }

    private static string? Fault()
    {
        var levels = SaveManager.GiftMilestone!.claimedMilestoneIds.Count;
        var bar = SaveManager.ProgressBarGift!;
        // The index is -1 before the first gift. A pending gift that was already granted has added
        // its hints without moving the index, so index 2 with such a gift means 4 steps.
        var steps = bar.lastClaimedRewardIndex + 1 + (bar.pendingRewardGranted ? 1 : 0);
        var expected =
            FirstHints
            + levels
            + steps * Step
            + SaveManager.DailyGoalsPaidDays.Count * Day
            + (FormerReturns + Returns.ClaimedDays) * Return;
        // On level 8, exactly 3 level gifts must be claimed: those of levels 6, 7 and 8.
        return SaveManager.Hints != expected ? $"{SaveManager.Hints} hints instead of {expected}"
            : levels != TestGame.Level - FirstLevel ? $"{levels} level gifts on level {TestGame.Level}"
            : DailyGoalsManager.PendingRewardDays.Any() ? "a day that was never paid"
            : null;
    }

    private void Act(TestGame game)
    {
        // Three of the six numbers play a level. So does 0 after ten date changes in this process,
        // because its condition then fails and the default case takes over.
        switch (random.Next(6))
        {
            case 0 when daysMoved < 10:
                daysMoved++;
                CalendarOffset.Days += random.Next(4) == 0 ? -1 : 1;
                break;
            case 1:
                Goals.CompleteTasks(percent: 100);
                break;
            case 2 when Returns.HasActiveCycle:
                Returns.RunDebugUnlockNextDay();
                Returns.OpenPopup(WelcomeBackOpenReason.LobbyButton);
                game.Wait(0.5);
                game.Tap("Collect");
                break;
            case 2:
                // Must be added before the new cycle starts, because ClaimedDays no longer
                // includes these gifts afterwards.
                FormerReturns += Returns.ClaimedDays;
                Returns.RunDebugTestLongInactivity();
                break;
            default:
                game.Solve();
                game.GoToLobby();
                game.Wait(random.NextDouble() * 4);
                game.GoToBoard();
                break;
        }

        game.Wait(random.NextDouble());
    }
}
