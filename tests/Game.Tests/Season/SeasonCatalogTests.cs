/*
 * Checks how season events are read from remote data and how their progress is stored. SelectRow
 * has to pick one event from rows with past, current, future or unreadable dates, ParseRewards has
 * to turn JSON into sorted milestones, and SaveSeasonEventStore has to tell a new run of an event
 * from the same one.
 */
using Lexora.Game.Tests.Save;

namespace Lexora.Game.Tests.Season;

public sealed class SeasonCatalogTests : SaveTest
{
    /// <summary>
    /// A plan lists rows as "id: start end", in days from now. An active row wins, and the first of
    /// two active ones here. Without one, the past event that ended 10 days ago beats both an older
    /// one and a future one, and of two future events the nearer is chosen.
    /// </summary>
    [Theory]
    [InlineData("1: -20 -10, 2: -5 5, 3: -3 3", 2)]
    [InlineData("1: -40 -30, 2: -20 -10, 3: 5 10", 2)]
    [InlineData("1: 20 30, 2: 5 10", 2)]
    [InlineData("1: x 5, 2: 3 x", 1)]
    [InlineData("1: 20 30", 1)]
    public void Active_season_event_is_chosen_before_past_and_future_ones(string plan, int chosen)
    {
        var rows = plan.Split(", ")
            .Select(static row => row.Split(": ", 2))
            .Select(static row => (Id: int.Parse(row[0]), Dates: row[1].Split(' ')))
            .Select(static row => new ThematicEventDto
            {
                id = row.Id,
                startDateUtc = Date(row.Dates[0]),
                endDateUtc = Date(row.Dates[1]),
            })
            .ToList();

        Assert.Equal(chosen, RemoteSeasonEventCatalog.SelectRow(rows)!.id);

        // Anything that isn't a number, such as the x in the fourth plan, becomes a text that
        // can't be read as a date.
        static string Date(string days) =>
            int.TryParse(days, out var number) ? $"{Clock.UtcNow.AddDays(number):yyyy-MM-dd HH:mm:ss}" : "soon";
    }

    [Fact]
    public void Invalid_season_event_rewards_are_skipped()
    {
        var def = new SeasonEventDefinition();

        RemoteSeasonEventCatalog.ParseRewards(
            """
            [
              { "levels": 20, "rewards": [{ "itemId": "Coins", "amount": 500 }, { "itemId": "COINS", "amount": 9 }, { "itemId": "NoAd", "amount": 60 }] },
              { "levels": 5, "rewards": [{ "itemId": "Hint", "amount": 3 }] },
              { "levels": 5, "rewards": [{ "itemId": "Hint", "amount": 9 }] },
              { "levels": 7, "rewards": [{ "itemId": "Hint", "amount": 0 }] },
              { "levels": 0, "rewards": [{ "itemId": "Hint", "amount": 1 }] },
              { "levels": 9 }, null
            ]
            """,
            def
        );

        // The milestones are sorted by level although 20 came first. The second entry for 5 levels
        // and the second coin reward, which differs only in case, are dropped, as are zero levels,
        // zero amounts, missing rewards and null.
        Assert.Equal(
            ["5 Hints 3", "20 Coins 500 NoAds 60"],
            def.Milestones!.Select(static milestone =>
                string.Join(
                    ' ',
                    milestone
                        .Rewards!.Select(static reward => $"{reward.Kind} {reward.Amount}")
                        .Prepend($"{milestone.Levels}")
                )
            )
        );

        // Broken JSON must also clear the milestones from the previous call, and it reports one
        // error.
        RemoteSeasonEventCatalog.ParseRewards("[{", def);
        Assert.Null(def.Milestones);
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void New_run_of_a_season_event_starts_without_progress()
    {
        Start();
        var store = new SaveSeasonEventStore();
        store.BindLaunch("7", "2026-01-05T00:00:00.0000000Z");
        store.MarkLevelCompleted();
        store.MarkMilestoneClaimed(5);
        store.SetTutorialDone();

        // The same id and start time mean the same run, so binding again, as after a restart,
        // keeps the progress.
        store.BindLaunch("7", "2026-01-05T00:00:00.0000000Z");
        Assert.Equal((1, true, true), (store.CompletedLevels, store.IsMilestoneClaimed(5), store.TutorialDone));

        // The id is unchanged but the start time is two weeks later, which makes it a new run and
        // clears levels, claims and the tutorial.
        store.BindLaunch("7", "2026-01-19T00:00:00.0000000Z");
        Assert.Equal((0, false, false), (store.CompletedLevels, store.IsMilestoneClaimed(5), store.TutorialDone));
    }
}
