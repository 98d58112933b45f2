using Skyloom.Joybay.Tournament;

namespace Skyloom.Joybay;

/// <summary>
/// Competitions with other players. The id of a participation comes from joining; who joined keeps it. With most answers
/// come those parts of the leaderboard that were asked for.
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
