/*
 * Converts between the tournament records that callers use and the protocol messages. The ToProto
 * methods build the repeated parts of requests, and TournamentApi passes the methods for whole
 * replies to Request as converters. Those build their results from the smaller converters for
 * tournaments, participants, windows and rewards. Absent data stays visible: a missing participant
 * or reward becomes null, a missing tournament becomes the default record, and an optional field
 * that isn't set becomes null instead of 0 or an empty text.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom.Proto;
using Messages = Skyloom.Protocol.Functional.Tournament.V1;

namespace Skyloom.Joybay.Tournament;

internal static class TournamentMapping
{
    /// <summary>
    /// The sequence is lazy: messages are created when the request's repeated field reads it. Null
    /// gives no messages.
    /// </summary>
    public static IEnumerable<Messages.TournamentScores> ToProto(IEnumerable<TournamentCheckpoint>? scores) =>
        (scores ?? []).Select(score =>
        {
            // ToTimestamp stores the moment in UTC, so a score at 12:00 +02:00 is sent as 10:00
            // UTC.
            var message = new Messages.TournamentScores
            {
                AddScore = score.Score,
                AddedAt = score.Timestamp.ToTimestamp(),
            };
            if (score.Level is { } level)
            {
                message.Level = level;
            }

            return message;
        });

    public static IEnumerable<Messages.LeaderboardWindowRequest> ToProto(IEnumerable<LeaderboardSlice>? windows) =>
        (windows ?? []).Select(window => new Messages.LeaderboardWindowRequest().SetFieldsFrom(window));

    public static TournamentJoin ToJoin(Messages.JoinTournamentResponse reply) =>
        new(
            reply.ParticipationUid,
            ToUserTournament(reply.UserTournament),
            ToParticipant(reply.Me),
            ToWindows(reply.LeaderboardWindows)
        );

    /// <summary>
    /// The arguments follow the order of TournamentScoreResult, which differs from that of
    /// TournamentState below, although both hold the same four parts.
    /// </summary>
    public static TournamentScoreResult ToScoreResult(Messages.AddTournamentScoreResponse reply) =>
        new(
            ToParticipant(reply.Me),
            ToWindows(reply.LeaderboardWindows),
            ToUserTournament(reply.UserTournament),
            ToReward(reply.PendingReward)
        );

    public static TournamentState ToState(Messages.GetTournamentStateResponse reply) =>
        new(
            ToUserTournament(reply.UserTournament),
            ToParticipant(reply.Me),
            ToWindows(reply.LeaderboardWindows),
            ToReward(reply.PendingReward)
        );

    public static TournamentRewardClaim ToRewardClaim(Messages.ClaimTournamentRewardResponse reply) =>
        new(reply.Position, reply.Score, ToReward(reply.Reward));

    /// <summary>
    /// The status is cast by number, so UserTournamentStatus must keep the same numbers as the
    /// protocol's enum. Without a message the result is the default record, with the status
    /// Unspecified and null for the ID and times.
    /// </summary>
    public static UserTournament ToUserTournament(Messages.UserTournament? tournament) =>
        tournament is null
            ? default
            : new(
                (UserTournamentStatus)tournament.Status,
                ToTournament(tournament.Tournament),
                tournament.HasParticipationUid ? tournament.ParticipationUid : null,
                tournament.StartTime?.ToDateTimeOffset(),
                tournament.EndTime?.ToDateTimeOffset(),
                tournament.LastScoreAddedAt?.ToDateTimeOffset()
            );

    /// <summary>
    /// Rewards is null only in the default record for a missing tournament; a tournament without
    /// rewards has an empty list. The Has checks keep an unset number, which would read as 0, apart
    /// from a 0 that was sent.
    /// </summary>
    private static Tournament ToTournament(Messages.Tournament? tournament) =>
        tournament is null
            ? default
            : new(
                tournament.Key,
                tournament.Name,
                tournament.StartTime?.ToDateTimeOffset(),
                tournament.EndTime?.ToDateTimeOffset(),
                [
                    .. tournament.Rewards.Select(reward => new TournamentPositionReward(
                        reward.Position,
                        ToItems(reward.Rewards)
                    )),
                ],
                tournament.HasMaxParticipantsPerRoom ? tournament.MaxParticipantsPerRoom : null,
                tournament.Metadata.ToJson(),
                tournament.HasPromotionThreshold ? tournament.PromotionThreshold : null,
                tournament.HasDemotionThreshold ? tournament.DemotionThreshold : null,
                tournament.HasSequenceNumber ? tournament.SequenceNumber : null
            );

    /// <summary>
    /// Protobuf's repeated fields don't accept null elements, so ToParticipant can't return null
    /// here and its value can be taken directly.
    /// </summary>
    private static IReadOnlyList<LeaderboardWindow> ToWindows(IEnumerable<Messages.LeaderboardWindow> windows) =>
        [
            .. windows.Select(window => new LeaderboardWindow([
                .. window.Participants.Select(player => ToParticipant(player)!.Value),
            ])),
        ];

    private static LeaderboardParticipant? ToParticipant(Messages.LeaderboardParticipant? player) =>
        player is null ? null : new(player.Position, player.Score, player.Name, player.Avatar);

    /// <summary>
    /// Null means that there is no reward, while a reward message without items gives a reward with
    /// an empty list.
    /// </summary>
    private static UserTournamentReward? ToReward(Messages.UserTournamentReward? reward) =>
        reward is null ? null : new(ToItems(reward.Rewards));

    private static IReadOnlyList<RewardItem> ToItems(IEnumerable<Messages.RewardItem> items) =>
        [.. items.Select(item => new RewardItem(item.Name, item.Amount))];
}
