using Lexora.Rewards;

namespace Lexora.SeasonEvent;

/// <summary>The current season event.</summary>
public sealed class SeasonEventDefinition
{
    public string EventId { get; init; } = "";

    /// <summary>Name for analytics. It isn't shown to players.</summary>
    public string Name { get; init; } = "";

    /// <summary>Location of the event's art.</summary>
    public string CatalogKey { get; init; } = "";

    /// <summary>The main game level from which the event is available.</summary>
    public int UnlockLevel { get; init; }

    public DateTime StartUtc { get; init; }

    /// <summary>The end of the event, inclusive.</summary>
    public DateTime EndUtc { get; init; }

    /// <summary>The milestones in order of their levels, without duplicates. Null if there are no rewards.</summary>
    public IReadOnlyList<SeasonMilestone>? Milestones { get; set; }

    /// <summary>The rewards of all milestones, as written in the settings.</summary>
    public string Gifts { get; init; } = "";

    public bool HasMilestones => Milestones is { Count: > 0 };
}

/// <summary>The rewards for a number of completed levels of the event.</summary>
public sealed class SeasonMilestone(int levels, IReadOnlyList<SeasonReward>? rewards)
{
    public int Levels { get; } = levels;

    public IReadOnlyList<SeasonReward>? Rewards { get; } = rewards;

    public bool HasRewards => Rewards is { Count: > 0 };
}

/// <summary>A reward: a number of hints or coins, or a number of ad-free minutes.</summary>
public sealed class SeasonReward(RewardType kind, int amount)
{
    public RewardType Kind { get; } = kind;

    public int Amount { get; } = amount;
}

/// <summary>The player's progress in the event.</summary>
/// <param name="CounterTarget">How many levels must be completed to get the next reward.</param>
public readonly record struct SeasonProgress(int CompletedLevels, int TotalLevels, int CounterTarget);
