/*
 * Holds the values that tournament calls take and return. LeaderboardSlice and
 * TournamentCheckpoint go into requests; the other records are built from replies by
 * TournamentMapping. As these are structs, a missing tournament appears as a default value with
 * null members, while a missing participant or reward is a null.
 */
namespace Skyloom.Joybay.Tournament;

/// <summary>
/// TournamentMapping casts the protocol's status to this enum by number, so renumbering a member
/// would change what replies mean.
/// </summary>
public enum UserTournamentStatus
{
    Unspecified = 0,
    NotParticipating = 1,
    Participating = 2,
    RewardPending = 3,
    Completed = 4,
}

public readonly record struct RewardItem(string Name, long Amount);

/// <summary>
/// Equality compares the list by reference: two records with the same items in separate lists are
/// not equal.
/// </summary>
public readonly record struct TournamentPositionReward(int Position, IReadOnlyList<RewardItem> Rewards);

public readonly record struct UserTournamentReward(IReadOnlyList<RewardItem> Rewards);

public readonly record struct Tournament(
    string? Key,
    string? Name,
    DateTimeOffset? StartTime,
    DateTimeOffset? EndTime,
    IReadOnlyList<TournamentPositionReward>? Rewards,
    int? MaxParticipantsPerRoom,
    string? Metadata,
    int? PromotionThreshold,
    int? DemotionThreshold,
    int? SequenceNumber
);

/// <summary>A tournament with the player's participation.</summary>
public readonly record struct UserTournament(
    UserTournamentStatus Status,
    Tournament Tournament,
    string? ParticipationUid,
    DateTimeOffset? StartTime,
    DateTimeOffset? EndTime,
    DateTimeOffset? LastScoreAddedAt
);

public readonly record struct LeaderboardParticipant(int Position, long Score, string Name, string Avatar);

public readonly record struct LeaderboardWindow(IReadOnlyList<LeaderboardParticipant> Participants);

/// <summary>A part of the leaderboard. Without a position, it is centered on the player.</summary>
public readonly record struct LeaderboardSlice(int? CentralPosition, int? Size)
{
    public static LeaderboardSlice AroundMe(int size) => new(null, size);

    /// <summary>
    /// The player's own position plays no part here: Around(50, 5) asks for a window of size 5
    /// centered on position 50.
    /// </summary>
    public static LeaderboardSlice Around(int position, int size) => new(position, size);

    /// <summary>
    /// Uses position 1 as the center, so Top(10) gives the slice (1, 10).
    /// </summary>
    public static LeaderboardSlice Top(int size) => new(1, size);
}

/// <summary>A score and the time at which it was achieved.</summary>
public readonly record struct TournamentCheckpoint(long Score, DateTimeOffset Timestamp, int? Level = null);

/// <summary>
/// ParticipationUid is the value to keep for Track, StateBy and ClaimReward.
/// </summary>
public readonly record struct TournamentJoin(
    string ParticipationUid,
    UserTournament UserTournament,
    LeaderboardParticipant? Me,
    IReadOnlyList<LeaderboardWindow> LeaderboardWindows
);

public readonly record struct TournamentScoreResult(
    LeaderboardParticipant? Me,
    IReadOnlyList<LeaderboardWindow> LeaderboardWindows,
    UserTournament UserTournament,
    UserTournamentReward? PendingReward
);

public readonly record struct TournamentState(
    UserTournament UserTournament,
    LeaderboardParticipant? Me,
    IReadOnlyList<LeaderboardWindow> LeaderboardWindows,
    UserTournamentReward? PendingReward
);

public readonly record struct TournamentRewardClaim(int Position, long Score, UserTournamentReward? Reward);
