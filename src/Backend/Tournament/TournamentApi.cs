/*
 * Lists and joins tournaments, reports scores, reads the state and claims rewards through calls to
 * the platform object. The participation ID that Join returns is the key to the later calls:
 * Track, StateBy and ClaimReward need it. Each request is built from protocol messages, sent with
 * Request, and its reply converted by TournamentMapping, while TournamentErrors supplies the error
 * conversion. A blank tournament key or participation ID is rejected before a message is built and
 * comes back as an error Outcome of the same type.
 */
using Messages = Skyloom.Protocol.Functional.Tournament.V1;

namespace Skyloom.Joybay.Tournament;

public sealed class TournamentApi(PlatformObject tournament) : PlatformUnit(tournament), ITournamentApi
{
    public async Task<Outcome<IReadOnlyList<UserTournament>, ApiError<ListTournamentsExecution>>> ListTournaments(
        string? variationName
    )
    {
        var request = new Messages.ListTournamentsRequest();
        // A null or blank name counts as no filter and leaves the field unset. Assigning null to a
        // Protobuf string property would throw.
        if (!string.IsNullOrWhiteSpace(variationName))
        {
            request.VariationName = variationName;
        }

        // The lambda states its return type, because a collection expression has no type of its
        // own from which the compiler could infer the result.
        return await Request(
            PlatformMethods.ListTournaments,
            [request],
            IReadOnlyList<UserTournament> (reply) =>
                [.. reply.UserTournaments.Select(TournamentMapping.ToUserTournament)],
            TournamentErrors.List.ToError
        );
    }

    public async Task<Outcome<TournamentJoin, ApiError<JoinTournamentExecution>>> Join(
        string tournamentKey,
        string? variationName,
        int? level,
        IEnumerable<LeaderboardSlice>? windows
    )
    {
        if (string.IsNullOrWhiteSpace(tournamentKey))
        {
            return await RejectInvalidInput<TournamentJoin, ApiError<JoinTournamentExecution>>(
                TournamentErrors.Join.ToError
            );
        }

        // The braces add to the message's existing repeated field, which has no setter. The
        // sequence from ToProto is read during this step, and null windows add nothing.
        var request = new Messages.JoinTournamentRequest
        {
            TournamentKey = tournamentKey,
            WindowRequests = { TournamentMapping.ToProto(windows) },
        };
        if (!string.IsNullOrWhiteSpace(variationName))
        {
            request.VariationName = variationName;
        }

        // Only null leaves the level out. A level of 0 is a value and is assigned like any other.
        if (level is { } reached)
        {
            request.Level = reached;
        }

        return await Request(
            PlatformMethods.JoinTournament,
            [request],
            TournamentMapping.ToJoin,
            TournamentErrors.Join.ToError
        );
    }

    /// <summary>
    /// Wraps the score in a list of one and leaves the check of the ID to the other overload, so
    /// both ways of reporting behave alike.
    /// </summary>
    public Task<Outcome<TournamentScoreResult, ApiError<AddTournamentScoreExecution>>> Track(
        string participationUid,
        TournamentCheckpoint score,
        IEnumerable<LeaderboardSlice>? windows
    ) => Track(participationUid, [score], windows);

    /// <summary>
    /// Null scores or windows are accepted and sent as empty lists; only the participation ID is
    /// checked here.
    /// </summary>
    public async Task<Outcome<TournamentScoreResult, ApiError<AddTournamentScoreExecution>>> Track(
        string participationUid,
        IEnumerable<TournamentCheckpoint>? scores,
        IEnumerable<LeaderboardSlice>? windows
    ) =>
        string.IsNullOrWhiteSpace(participationUid)
            ? await RejectInvalidInput<TournamentScoreResult, ApiError<AddTournamentScoreExecution>>(
                TournamentErrors.AddScore.ToError
            )
            : await Request(
                PlatformMethods.AddTournamentScore,
                [
                    new Messages.AddTournamentScoreRequest
                    {
                        ParticipationUid = participationUid,
                        Scores = { TournamentMapping.ToProto(scores) },
                        WindowRequests = { TournamentMapping.ToProto(windows) },
                    },
                ],
                TournamentMapping.ToScoreResult,
                TournamentErrors.AddScore.ToError
            );

    /// <summary>
    /// Takes the same windows as Track but sends no scores. The mapped state can hold a pending
    /// reward, which ClaimReward collects with the same participation ID.
    /// </summary>
    public async Task<Outcome<TournamentState, ApiError<GetTournamentStateExecution>>> StateBy(
        string participationUid,
        IEnumerable<LeaderboardSlice>? windows
    ) =>
        string.IsNullOrWhiteSpace(participationUid)
            ? await RejectInvalidInput<TournamentState, ApiError<GetTournamentStateExecution>>(
                TournamentErrors.GetState.ToError
            )
            : await Request(
                PlatformMethods.GetTournamentState,
                [
                    new Messages.GetTournamentStateRequest
                    {
                        ParticipationUid = participationUid,
                        WindowRequests = { TournamentMapping.ToProto(windows) },
                    },
                ],
                TournamentMapping.ToState,
                TournamentErrors.GetState.ToError
            );

    /// <summary>
    /// The claim names only the participation. Too early or repeated claims have their own errors,
    /// RewardNotReady and RewardAlreadyClaimed, so a caller can tell waiting from being done.
    /// </summary>
    public async Task<Outcome<TournamentRewardClaim, ApiError<ClaimTournamentRewardExecution>>> ClaimReward(
        string participationUid
    ) =>
        string.IsNullOrWhiteSpace(participationUid)
            ? await RejectInvalidInput<TournamentRewardClaim, ApiError<ClaimTournamentRewardExecution>>(
                TournamentErrors.ClaimReward.ToError
            )
            : await Request(
                PlatformMethods.ClaimTournamentReward,
                [new Messages.ClaimTournamentRewardRequest { ParticipationUid = participationUid }],
                TournamentMapping.ToRewardClaim,
                TournamentErrors.ClaimReward.ToError
            );
}
