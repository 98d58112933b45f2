/*
 * Checks the rules of a season event: its status, when its button and failed window are shown,
 * which rewards can be claimed and which level comes next. One fake, Season, acts as catalog,
 * store and clock, so a test sets its properties and then asks the service. The service must read
 * the fake again on each call, because several tests change a property between two calls. xUnit
 * creates a new instance of the class for each test case, so no state passes from one case to the
 * next.
 */
using Lexora.Rewards;
using Lexora.SeasonEvent;

namespace Lexora.Domain.Tests;

public sealed class SeasonEventServiceTests
{
    /// <summary>
    /// The fake definition uses this limit. The status rows repeat it as 12, and use 11 for a
    /// player just below it.
    /// </summary>
    private const int UnlockLevel = 12;

    private static readonly DateTime Start = new(2026, 3, 1, 0, 0, 0, DateTimeKind.Utc);
    /// <summary>
    /// 14 March, 00:00 UTC, the same moment as 13 * 86400 seconds after Start in the status rows.
    /// </summary>
    private static readonly DateTime End = Start.AddDays(13);

    private readonly Season season = new();

    /// <summary>
    /// The same fake is passed three times, once for each interface it implements. The service is
    /// created on first use and then kept for the rest of the test.
    /// </summary>
    private SeasonEventService Rules => field ??= new(season, season, season);

    /// <summary>
    /// Both ends of the event are inclusive: second 0 and second 13 * 86400 are Active. One second
    /// later the progress decides: 0 levels give NotAvailable, 1 gives Failed, all 25 give
    /// Completed, or Finished once the final reward is claimed. Before the start even 25 levels
    /// count for nothing.
    /// </summary>
    [Theory]
    [InlineData(-1, 12, 3, false, SeasonEventStatus.NotAvailable)]
    [InlineData(0, 11, 3, false, SeasonEventStatus.NotAvailable)]
    [InlineData(0, 12, 0, false, SeasonEventStatus.Active)]
    [InlineData(13 * 86400, 12, 0, false, SeasonEventStatus.Active)]
    [InlineData(13 * 86400 + 1, 12, 0, false, SeasonEventStatus.NotAvailable)]
    [InlineData(13 * 86400 + 1, 12, 1, false, SeasonEventStatus.Failed)]
    [InlineData(13 * 86400 + 1, 12, 25, false, SeasonEventStatus.Completed)]
    [InlineData(13 * 86400 + 1, 12, 25, true, SeasonEventStatus.Finished)]
    [InlineData(-1, 12, 25, false, SeasonEventStatus.NotAvailable)]
    public void Season_event_status_depends_on_the_date_and_the_completed_levels(
        int seconds,
        int journeyLevel,
        int completed,
        bool claimed,
        SeasonEventStatus status
    )
    {
        season.UtcNow = Start.AddSeconds(seconds);
        season.CompletedLevels = completed;
        season.FinalClaimed = claimed;

        Assert.Equal(status, Rules.Evaluate(journeyLevel));

        // Disabling the event must override each status above, even Finished.
        season.IsEnabled = false;
        Assert.Equal(SeasonEventStatus.NotAvailable, Rules.Evaluate(journeyLevel));
    }

    [Fact]
    public void Season_event_button_is_hidden_after_the_player_has_seen_the_result_of_the_event()
    {
        season.UtcNow = End;
        Assert.True(Rules.ShouldShowWidget());
        Assert.False(Rules.ShouldShowFailedWindow());

        // One second after the end a player without progress has nothing to see. With 4 of 25
        // levels the event has failed, and the button stays until the failure is acknowledged.
        season.UtcNow = End.AddSeconds(1);
        Assert.False(Rules.ShouldShowWidget());
        season.CompletedLevels = 4;
        Assert.True(Rules.ShouldShowWidget());
        Assert.True(Rules.ShouldShowFailedWindow());
        season.FailedAcknowledged = true;
        Assert.False(Rules.ShouldShowWidget());

        // A claimed final reward hides the button even if the clock is within the event.
        season.UtcNow = Start;
        season.FinalClaimed = true;
        Assert.False(Rules.ShouldShowWidget());
    }

    /// <summary>
    /// The target is the first unclaimed milestone with a reward, whether it is reached or not, so
    /// it is 10 in each row. With 25 levels, milestone 25 is the final reward and not claimable
    /// here. A total of 0 means no final level, so 25 becomes an ordinary milestone.
    /// </summary>
    [Theory]
    [InlineData(25, 4, 10, new int[0])]
    [InlineData(25, 10, 10, new[] { 10 })]
    [InlineData(25, 25, 10, new[] { 10, 20 })]
    [InlineData(0, 30, 10, new[] { 10, 20, 25 })]
    public void Season_event_milestone_rewards_do_not_include_the_final_reward(
        int total,
        int completed,
        int target,
        int[] claimable
    )
    {
        season.TotalLevels = total;
        season.CompletedLevels = completed;
        // Level 0 and the entry without rewards must appear neither as target nor as claimable.
        // Level 40 lies beyond the last level.
        season.Milestones = [Gift(0), new(5, []), Gift(10), Gift(20), Gift(25), Gift(40)];

        Assert.Equal(target, Rules.NextRewardTarget());
        Assert.Equal(
            claimable,
            Rules
                .GetClaimableIntermediateMilestones()
                .Select(static gift => gift.Levels)
                .Where(static level => level < 40)
        );
        Assert.Equal(total > 0 ? 25 : 0, Rules.FinalRewards().Sum(static reward => reward.Amount));

        // The final reward can be the next target although the claimable list leaves it out.
        season.Claimed.AddRange([10, 20]);
        Assert.Equal(25, Rules.NextRewardTarget());
    }

    /// <summary>
    /// The next level is completed + 1, limited to the total: 25 + 1 becomes 25. A total of 0 sets
    /// no limit, so the result is 26.
    /// </summary>
    [Theory]
    [InlineData(25, 24, 25)]
    [InlineData(25, 25, 25)]
    [InlineData(0, 25, 26)]
    public void Next_level_of_a_season_event_never_exceeds_its_last_level(int total, int completed, int next)
    {
        season.TotalLevels = total;
        season.CompletedLevels = completed;

        Assert.Equal(next, Rules.NextLevelNumber());
    }

    /// <summary>
    /// Gives as many coins as the milestone's level, so the sum of the amounts shows which
    /// milestone the rewards came from.
    /// </summary>
    private static SeasonMilestone Gift(int levels) => new(levels, [new(RewardType.Coins, levels)]);

    /// <summary>A fake catalog, store and clock.</summary>
    private sealed class Season : ISeasonEventCatalog, ISeasonEventStore, IDateTimeProvider
    {
        public readonly List<int> Claimed = [];

        public IReadOnlyList<SeasonMilestone>? Milestones { get; set; }
        public DateTime UtcNow { get; set; } = Start;
        public bool IsEnabled { get; set; } = true;
        public int TotalLevels { get; set; } = 25;
        public string BoundEventId => "";
        public string BoundStartDateUtc => "";
        public int CompletedLevels { get; set; }
        public int CurrentLevelIndex => 0;
        public bool FinalClaimed { get; set; }
        public bool UnlockShown => false;
        public bool TutorialDone => false;
        public bool StartedLogged => false;
        public bool DownloadedLogged => false;
        public bool WidgetOpened => false;
        public bool FailedAcknowledged { get; set; }

        /// <summary>
        /// Builds a new definition on each call, so milestones set later in a test still reach the
        /// service.
        /// </summary>
        public bool TryGetActiveDefinition(out SeasonEventDefinition def)
        {
            def = new()
            {
                EventId = "7",
                UnlockLevel = UnlockLevel,
                StartUtc = Start,
                EndUtc = End,
                Milestones = Milestones,
            };
            return true;
        }

        public bool IsMilestoneClaimed(int levels) => Claimed.Contains(levels);

        /// <summary>
        /// The methods that throw make a test fail if the rules it checks write to the store
        /// unexpectedly.
        /// </summary>
        public void BindLaunch(string eventId, string startDateUtc) => throw new NotSupportedException();

        public void SetCurrentLevelIndex(int index) => throw new NotSupportedException();

        public void MarkLevelCompleted() => CompletedLevels++;

        public void MarkMilestoneClaimed(int levels) => Claimed.Add(levels);

        public void MarkFinalClaimed() => FinalClaimed = true;

        public void SetUnlockShown() => throw new NotSupportedException();

        public void SetTutorialDone() => throw new NotSupportedException();

        public void SetStartedLogged() => throw new NotSupportedException();

        public void SetDownloadedLogged() => throw new NotSupportedException();

        public void SetWidgetOpened() => throw new NotSupportedException();

        public void SetFailedAcknowledged() => FailedAcknowledged = true;

        public void Save() => throw new NotSupportedException();
    }
}
