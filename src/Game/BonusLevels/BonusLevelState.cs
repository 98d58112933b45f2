namespace Lexora.BonusLevels.Services;

/// <summary>State of the next bonus level in the lobby: unavailable, locked or playable.</summary>
public abstract record BonusLevelState
{
    /// <summary>Whether there is a bonus level, locked or playable.</summary>
    public abstract bool IsAvailable { get; }

    /// <summary>Whether the bonus level can be played now.</summary>
    public abstract bool IsPlayable { get; }

    /// <summary>Whether the last attempt to load the bonus level failed or was canceled.</summary>
    public bool HasFailed { get; init; }

    /// <summary>
    /// Whether the play button starts the bonus level instead of the next main level. A bonus level that can't be
    /// loaded is skipped.
    /// </summary>
    public bool IsNextToPlay => IsPlayable && !HasFailed;

    /// <summary>The main level at which a locked bonus level is unlocked.</summary>
    public virtual int UnlockLevel => 0;

    public virtual string? BonusLevelId => null;

    public virtual string? BonusLevelName => null;

    public virtual IReadOnlyList<Reward>? Rewards => null;

    public bool HasReward => Rewards is { Count: > 0 };

    /// <summary>Whether both states look the same in the lobby. Rewards and failures are ignored.</summary>
    public bool IsEquivalentTo(BonusLevelState? other) =>
        (GetType(), UnlockLevel, BonusLevelId, BonusLevelName)
        == (other?.GetType(), other?.UnlockLevel, other?.BonusLevelId, other?.BonusLevelName);
}

public sealed record UnavailableBonusLevelState : BonusLevelState
{
    public override bool IsAvailable => false;

    public override bool IsPlayable => false;
}

public sealed record LockedBonusLevelState(int Level) : BonusLevelState
{
    public override bool IsAvailable => true;

    public override bool IsPlayable => false;

    public override int UnlockLevel => Level;
}

public sealed record PlayableBonusLevelState(string Id, string Name, IReadOnlyList<Reward>? LevelRewards)
    : BonusLevelState
{
    public override bool IsAvailable => true;

    public override bool IsPlayable => true;

    public override string BonusLevelId => Id;

    public override string BonusLevelName => Name;

    public override IReadOnlyList<Reward>? Rewards => LevelRewards;
}

public interface IBonusLevelStateFactory
{
    BonusLevelState CreateUnavailable();

    BonusLevelState CreateLocked(int unlockLevel);

    BonusLevelState CreatePlayable(string bonusLevelId, string bonusLevelName, IReadOnlyList<Reward>? rewards);
}

public sealed class BonusLevelStateFactory : IBonusLevelStateFactory
{
    public BonusLevelState CreateUnavailable() => new UnavailableBonusLevelState();

    public BonusLevelState CreateLocked(int unlockLevel) => new LockedBonusLevelState(unlockLevel);

    public BonusLevelState CreatePlayable(string bonusLevelId, string bonusLevelName, IReadOnlyList<Reward>? rewards) =>
        new PlayableBonusLevelState(bonusLevelId, bonusLevelName, rewards);
}
