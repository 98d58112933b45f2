using Skyloom.Joybay.Tournament;

namespace Skyloom.Joybay;

/// <summary>
/// Competitions with other players. Joining returns a participation ID, which the caller must keep. Most responses
/// contain the requested parts of the leaderboard.
/// </summary>
public interface ITournamentApi
{
    Task<Outcome<IReadOnlyList<UserTournament>, ApiError<ListTournamentsExecution>>> ListTournaments(
        string? variationName
    );

    Task<Outcome<TournamentJoin, ApiError<JoinTournamentExecution>>> Join(
        string tournamentKey,
        string? variationName,
        int? level,
        IEnumerable<LeaderboardSlice>? windows
    );

    Task<Outcome<TournamentScoreResult, ApiError<AddTournamentScoreExecution>>> Track(
        string participationUid,
        TournamentCheckpoint score,
        IEnumerable<LeaderboardSlice>? windows
    );

    Task<Outcome<TournamentScoreResult, ApiError<AddTournamentScoreExecution>>> Track(
        string participationUid,
        IEnumerable<TournamentCheckpoint>? scores,
        IEnumerable<LeaderboardSlice>? windows
    );

    Task<Outcome<TournamentState, ApiError<GetTournamentStateExecution>>> StateBy(
        string participationUid,
        IEnumerable<LeaderboardSlice>? windows
    );

    Task<Outcome<TournamentRewardClaim, ApiError<ClaimTournamentRewardExecution>>> ClaimReward(string participationUid);
}
