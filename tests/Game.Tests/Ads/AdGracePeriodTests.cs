/*
 * Checks when a grace period without ads is active, how many seconds of it remain and which
 * rewarded ads count toward one. The cases are relative to a fixed Now, so the results don't
 * depend on the clock.
 */
namespace Lexora.Game.Tests.Ads;

public sealed class AdGracePeriodTests
{
    private static readonly DateTime Now = new(2026, 5, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// The start is in seconds relative to Now. The last second is included, so -7200 with a length
    /// of 7200 is still active with 0 left. A length of -1 doesn't run out. A start 90 seconds
    /// ahead leaves 120, not 210.
    /// </summary>
    [Theory]
    [InlineData(-7200, 7200, TimeUnit.Second, true, 0)]
    [InlineData(-7201, 7200, TimeUnit.Second, false, null)]
    [InlineData(-3600, 2, TimeUnit.Hour, true, 3600)]
    [InlineData(-90, 2, TimeUnit.Minute, true, 30)]
    [InlineData(90, 2, TimeUnit.Minute, true, 120)]
    [InlineData(-999999999, -1, TimeUnit.Hour, true, -1)]
    [InlineData(0, 0, TimeUnit.Hour, false, null)]
    [InlineData(0, -2, TimeUnit.Hour, false, null)]
    public void Ad_grace_period_ends_after_its_configured_duration(
        int start,
        int length,
        TimeUnit unit,
        bool isActive,
        int? left
    )
    {
        var started = Now.AddSeconds(start);
        Assert.Equal(isActive, AdGracePeriodManager.IsGraceDurationActive(started, length, Now, unit));
        Assert.Equal(left, AdGraceAnalytics.GetRemainingBalanceSeconds(started, length, Now, unit));
        Assert.False(AdGracePeriodManager.IsGraceDurationActive(DateTime.MinValue, length, Now, unit));
        Assert.Equal(!isActive, AdGracePeriodManager.ShouldActivateGraceOnGameStart(0, 0, started, length, Now, unit));
    }

    [Fact]
    public void Rewarded_ads_older_than_the_time_frame_do_not_count_toward_an_ad_grace_period()
    {
        var save = new AdGraceSaveData();
        foreach (var hours in (double[])[-25, -24, -1, 0])
        {
            save.AddRewardedWatch(Now.AddHours(hours));
        }

        Assert.Equal(3, AdGraceAnalytics.GetRewardedCountInWindow(save, Now, 24));
        // A time frame of 0 counts all four. The next call with 24 also removes the oldest entry
        // from the save.
        Assert.Equal(4, save.GetRewardedCountInWindow(Now, 0));
        Assert.Equal(3, save.GetRewardedCountInWindow(Now, 24));
        Assert.Equal(3, save.rewardedAdWatchTimestampsUnix.Count);
    }
}
