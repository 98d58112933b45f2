namespace Lexora.WelcomeBack;

/// <summary>A row of the remote table of return gifts. The amount is in hints, coins or ad-free seconds.</summary>
public sealed class WelcomeBackDayEntry
{
    public int day;

    /// <summary>The type of the reward. Hints if the row doesn't name a type.</summary>
    public RewardType rewardType;

    public int amount;
}

/// <summary>Rewards of one day.</summary>
public sealed class WelcomeBackDayConfig : IGift
{
    /// <summary>Number of the day, starting at 1.</summary>
    public int day;
    public List<Reward> rewards = [];

    bool IGift.IsEmpty => rewards.Count == 0;
}

/// <summary>The daily gifts for returning players.</summary>
public sealed class WelcomeBackCollection : AbstractConfig
{
    public List<WelcomeBackDayConfig> welcomeBackDays = [];

    public IReadOnlyList<WelcomeBackDayConfig> WelcomeBackDays => welcomeBackDays;

    /// <summary>
    /// Always true: if a row is invalid, the whole table is ignored. Without that row, players would get no gift on its
    /// day.
    /// </summary>
    protected override bool IsAllOrNothing => true;

    public override void ApplyJson(string json) =>
        ApplyJson<List<WelcomeBackDayEntry>>(json, rows =>
            welcomeBackDays = [
                .. rows.GroupBy(static row => row.day)
                    .Select(static day => new WelcomeBackDayConfig
                    {
                        day = day.Key,
                        rewards = [.. day.Select(static row => new Reward(row.rewardType, row.amount))],
                    }),
            ]
        );

    public override string GetSheetData() =>
        string.Join(
            '\n',
            welcomeBackDays
                .OrderBy(static day => day.day)
                .SelectMany(static day =>
                    day.rewards.Select(reward => $"{day.day}\t{(int)reward.type}\t{reward.amount}")
                )
        );
}
