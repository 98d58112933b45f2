/*
 * Exercises the daily challenge rules by calling DailyChallengeManager and its save data directly
 * instead of tapping through screens. StartTest has to come first in a test, because it starts the
 * game and raises the player to the level at which the feature is enabled. The tests then change
 * the settings or the saved days that the running game holds, and read the outcome back from the
 * manager, the hint balance or the game mode. The last test checks the holiday data against the
 * available languages.
 */
using Lexora.Game.Tests.LevelFlow;

namespace Lexora.Game.Tests.DailyChallenge;

/// <summary>Tests the calendar of the daily challenge. The test clock starts on 5 January 2026.</summary>
public sealed class DailyChallengeTests : FlowTest
{
    private static DailyChallengeManager Days => DailyChallengeManager.Instance;

    private static DailyChallengeSaveData Saved => SaveManager.DailyChallenges!;

    private static DateTime Today => VexDateTime.LocalNow.Date;

    /// <summary>
    /// With the clock on 5 January, -1 means 4 January. That day needs an ad while rewardedAds is
    /// 1, but with 0 it counts as New_Today and needs none. A future day is Locked and reports no
    /// ad requirement.
    /// </summary>
    [Theory]
    [InlineData(0, 1, DailyChallengePlayState.New_Today)]
    [InlineData(-1, 1, DailyChallengePlayState.New_NotToday)]
    [InlineData(-1, 0, DailyChallengePlayState.New_Today)]
    [InlineData(1, 1, DailyChallengePlayState.Locked)]
    public void Availability_of_a_daily_challenge_depends_on_its_date(int days, int ads, DailyChallengePlayState state)
    {
        StartTest();
        ConfigController.Instance.GetConfig<DailyChallengeSettings>().rewardedAds = ads;
        var day = Today.AddDays(days);

        Assert.Equal(state, Days.GetDayPlayState(DailyChallengeManager.GetDateKey(day)));
        Assert.Equal(
            state == DailyChallengePlayState.New_NotToday,
            Days.RequiresRewardedAd(day.Year, day.Month, day.Day)
        );
    }

    [Fact]
    public void Monthly_reward_for_daily_challenges_is_granted_once()
    {
        StartTest();
        var hints = SaveManager.Hints;
        // Stops at 30 December, so that the 31st, completed below, is the day that fills the
        // month.
        for (var day = 1; day < 31; day++)
        {
            Saved.MarkCompleted(2025, 12, day);
        }

        Days.EnterGameplay("2025-12-31");
        Days.CompleteLevel();
        Assert.Equal(
            (true, 12, "2025-12-31"),
            (Days.JustCompletedMonth, Days.JustCompletedMonthInt, Days.JustCompletedDay)
        );
        Assert.Equal(hints + Days.HintsPrize, SaveManager.Hints);
        Assert.Equal(0, DailyChallengeManager.GetMonthTrophyType(2025, 12));

        // Completing the same day again must reset JustCompletedMonth and leave the hints as they
        // are, since the month has already paid out.
        Days.CompleteLevel();
        Assert.False(Days.JustCompletedMonth);
        Assert.Equal(hints + Days.HintsPrize, SaveManager.Hints);
        TakeErrors();
    }

    [Fact]
    public void Daily_challenges_completed_on_two_devices_count_together_for_the_monthly_reward()
    {
        StartTest();
        var hints = SaveManager.Hints;
        var other = new DailyChallengeSaveData();
        // Days 1 to 14 go into this device's save and 15 to 31 into the other, so neither holds a
        // full month before Merge.
        for (var day = 1; day <= 31; day++)
        {
            (day < 15 ? Saved : other).MarkCompleted(2025, 12, day);
        }

        Saved.Merge(other);
        // The first pass pays the prize and the second must add nothing. The hints are compared
        // without waiting, so the prize has to be booked by the time the call returns.
        foreach (var _ in (int[])[1, 2])
        {
            Days.ShowCompletionPopups(default).Forget();
            Assert.Equal(hints + Days.HintsPrize, SaveManager.Hints);
        }
    }

    [Theory]
    [InlineData(2026, 2, 30)]
    [InlineData(0, 0, 0)]
    [InlineData(2026, 13, 1)]
    public void Daily_challenge_with_an_invalid_saved_date_is_not_active(int year, int month, int day)
    {
        StartTest();
        // No DateTime can be built from 30 February, month 13 or year 0, so reading such a record
        // must yield no day instead of throwing.
        Saved.activeChallenge = new()
        {
            year = year,
            month = month,
            day = day,
        };

        Assert.False(DailyChallengeManager.HasActiveLevel);
        Assert.Null(GameMode.Of(GameType.DailyChallenge).Day);
        // The false means that progress may not be discarded. Success therefore shows that the
        // broken record does not count as a started challenge.
        Assert.True(Days.TryPlayNewChallenge(DailyChallengeManager.GetDateKey(Today), false, out _, out _));
    }

    [Fact]
    public void Holiday_calendar_of_every_language_has_holidays_in_every_month()
    {
        StartTest();

        var languages = ConfigController.Instance.GetConfig<HolidayConfigs>().LanguageHolidayData;
        Assert.Equal(
            Locally.GetAvailableLanguages().Order(),
            languages.Select(static language => language.LanguageCode).Order()
        );
        // Single fails on a missing or repeated month. The day limits come from 2028, a leap year,
        // so 29 February is accepted.
        Assert.All(
            languages.SelectMany(
                static language => Enumerable.Range(1, 12),
                static (language, month) => (month, language.Months.Single(entry => entry.Month == month).Holidays)
            ),
            static month =>
            {
                Assert.InRange(month.Holidays.Count, 3, 6);
                Assert.Distinct(month.Holidays.Select(static feast => feast.Day));
                Assert.All(month.Holidays, feast =>
                    Assert.InRange(feast.Day, 1, DateTime.DaysInMonth(2028, month.month))
                );
            }
        );
    }

    private void StartTest()
    {
        StartGame();
        SaveManager.CurrentLevel = Days.UnlockLevel;
        Assert.True(Days.IsEnabled);
    }
}
