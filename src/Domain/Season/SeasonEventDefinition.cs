using Lexora.Rewards;

namespace Lexora.SeasonEvent;

/// <summary>The event that is on now.</summary>
public sealed class SeasonEventDefinition
{
    public string EventId { get; init; } = "";

    /// <summary>The name for analytics, never for the player.</summary>
    public string Name { get; init; } = "";

    /// <summary>Where its art is found.</summary>
    public string CatalogKey { get; init; } = "";

    /// <summary>The level of the main game from which it can be played.</summary>
    public int UnlockLevel { get; init; }

    public DateTime StartUtc { get; init; }

    /// <summary>The last moment that belongs to it.</summary>
    public DateTime EndUtc { get; init; }

    /// <summary>By the levels at which they are reached, each number once; none without gifts.</summary>
    public IReadOnlyList<SeasonMilestone>? Milestones { get; set; }

    /// <summary>The same gifts, as the settings write them.</summary>
    public string Gifts { get; init; } = "";

    public bool HasMilestones => Milestones is { Count: > 0 };
}

/// <summary>The gifts for a number of won levels of the event.</summary>
public sealed class SeasonMilestone(int levels, IReadOnlyList<SeasonReward>? rewards)
{
    public int Levels { get; } = levels;

    public IReadOnlyList<SeasonReward>? Rewards { get; } = rewards;

    public bool HasRewards => Rewards is { Count: > 0 };
}

/// <summary>One gift: a number of hints or coins, or minutes without adverts.</summary>
public sealed class SeasonReward(RewardType kind, int amount)
{
    public RewardType Kind { get; } = kind;

    public int Amount { get; } = amount;
}

/// <summary>How far the player has come in the event.</summary>
/// <param name="CounterTarget">The number of won levels at which the next gift lies.</param>
public readonly record struct SeasonProgress(int CompletedLevels, int TotalLevels, int CounterTarget);
