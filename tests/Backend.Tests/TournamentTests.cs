/*
 * Checks the tournament client in both directions: what Join and Track send, and how the
 * leaderboard, metadata and failure reasons come back. Each test prepares Platform, calls the Sdk
 * and compares whole messages or converted values. Optional data that is missing in a response is
 * expected as null, and missing keys stop a call before it is sent.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom;
using Skyloom.Joybay.Tournament;
using Messages = Skyloom.Protocol.Functional.Tournament.V1;

namespace Lexora.Backend.Tests;

public sealed class TournamentTests : BackendTest
{
    [Fact]
    public async Task Joining_a_tournament_returns_the_requested_parts_of_its_leaderboard()
    {
        // SequenceNumber is set to 0 while DemotionThreshold is left out, so the result must tell
        // a given zero from a missing number.
        Platform.SetResponse(
            "joinTournamentAsync",
            new Messages.JoinTournamentResponse
            {
                ParticipationUid = "me",
                UserTournament = new()
                {
                    Status = Messages.UserTournamentStatus.Participating,
                    Tournament = new()
                    {
                        Key = "cup",
                        SequenceNumber = 0,
                        Metadata = new()
                        {
                            Fields = { ["empty"] = new(), ["list"] = Value.ForList(new Value(), Value.ForNumber(2)) },
                        },
                    },
                },
                LeaderboardWindows =
                {
                    new Messages.LeaderboardWindow
                    {
                        Participants =
                        {
                            new Messages.LeaderboardParticipant { Position = 1, Name = "Ada" },
                        },
                    },
                },
            }
        );

        var join = (
            await Sdk.Joybay.Tournament.Join("cup", " ", null, [LeaderboardSlice.Top(10), LeaderboardSlice.AroundMe(5)])
        ).Value;

        // Top(10) becomes a window of 10 centred on position 1, while AroundMe(5) sends only its
        // size. The blank second argument of Join does not appear in the request.
        Assert.Equal(
            new()
            {
                TournamentKey = "cup",
                WindowRequests =
                {
                    new Messages.LeaderboardWindowRequest { CentralPosition = 1, Size = 10 },
                    new Messages.LeaderboardWindowRequest { Size = 5 },
                },
            },
            Platform.Sent<Messages.JoinTournamentRequest>()
        );
        // The response contains no entry for the player, so Me is null although the join
        // succeeded.
        Assert.Equal(
            ("me", UserTournamentStatus.Participating, null),
            (join.ParticipationUid, join.UserTournament.Status, join.Me)
        );
        var cup = join.UserTournament.Tournament;
        Assert.Equal(("cup", 0, null), (cup.Key, cup.SequenceNumber, cup.DemotionThreshold));
        // A protobuf Value without a kind is written as null, both as a field and inside a list.
        Assert.Equal("""{ "empty": null, "list": [ null, 2 ] }""", cup.Metadata);
        Assert.Equal(new(1, 0, "Ada", ""), Assert.Single(Assert.Single(join.LeaderboardWindows).Participants));
    }

    [Fact]
    public async Task Tournament_scores_are_sent_with_the_time_at_which_they_were_reached()
    {
        // Three seconds after the Unix epoch must arrive as Seconds = 3, which shows that the
        // given time is sent and not the time of the call.
        await Sdk.Joybay.Tournament.Track(
            "me",
            new TournamentCheckpoint(7, DateTimeOffset.UnixEpoch.AddSeconds(3)),
            null
        );

        Assert.Equal(
            new()
            {
                ParticipationUid = "me",
                Scores =
                {
                    new Messages.TournamentScores
                    {
                        AddScore = 7,
                        AddedAt = new() { Seconds = 3 },
                    },
                },
            },
            Platform.Sent<Messages.AddTournamentScoreRequest>()
        );
    }

    [Fact]
    public async Task Unknown_failure_reason_of_a_tournament_call_is_reported_as_unspecified()
    {
        var tournament = Sdk.Joybay.Tournament;
        // The same failure, scope 4 with reason 7, is set for each tournament method, so
        // differences in the results below come from the client's own mapping.
        foreach (var method in PlatformMethods.All.Where(method => method.Owner == "tournament"))
        {
            Platform.Fail(method.Name, 2, 4, 4, 7);
        }

        // Reason numbers are read per method: 7 means RewardNotReady when claiming, but is unknown
        // when joining and so becomes Unspecified.
        Assert.Equal(
            ClaimTournamentRewardExecution.RewardNotReady,
            (await tournament.ClaimReward("me")).Status.Execution
        );
        Assert.Equal(
            JoinTournamentExecution.Unspecified,
            (await tournament.Join("cup", null, 3, null)).Status.Execution
        );
        // The calls above are already recorded, so the refused ones are checked by an unchanged
        // count and not by an empty list.
        var calls = Platform.Calls.Count;
        Assert.Equal(SdkErrorKind.Input, (await tournament.Join(" ", null, 3, null)).Status.Kind);
        Assert.Equal(SdkErrorKind.Input, (await tournament.StateBy("", null)).Status.Kind);
        Assert.Equal(calls, Platform.Calls.Count);
    }
}
