/*
 * Derives each weekly tournament and its rivals' scores from the clock, and stores only the
 * player's entry for each week. Requests load an entry through Find, where Update marks it as
 * ended once its time is over. Scores go through Add, which also saves. Room then ranks the player
 * and sets the positions, so it must run before Windows or RewardOf use them. An entry goes from
 * participating to reward pending, and Claim completes it.
 */
using Google.Protobuf.Collections;
using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Tournament.V1;

namespace Lexora.LocalBackend;

/// <summary>
/// Runs a tournament from Monday to Monday, with nineteen simulated opponents whose scores grow during the week.
/// </summary>
internal sealed class Tournaments : PlatformUnit
{
    private const string Folder = "tournaments";

    private static readonly TimeSpan Week = TimeSpan.FromDays(7);
    /// <summary>
    /// Week 0 starts here, on a Monday. Keys, seeds and start times all count from this date, so
    /// moving it would detach stored entries from their weeks.
    /// </summary>
    private static readonly DateTime FirstMonday = new(2024, 1, 1, 0, 0, 0, DateTimeKind.Utc);
    /// <summary>
    /// Coins for positions 1, 2 and 3, in this order. Both the announced rewards and RewardOf rely
    /// on the index being the position minus one.
    /// </summary>
    private static readonly int[] Prizes = [500, 300, 100];

    /// <summary>
    /// Room draws the scores in this order, so inserting or moving a name changes the scores of
    /// those after it, even in a running week. The number of names also sets the room size: 19 and
    /// the player make 20.
    /// </summary>
    private static readonly string[] Rivals =
    [
        "Mira",
        "Jonas",
        "Aisha",
        "Tomás",
        "Linnea",
        "Ravi",
        "Chloé",
        "Omar",
        "Greta",
        "Mateo",
        "Noor",
        "Emil",
        "Priya",
        "Lucía",
        "Anton",
        "Salma",
        "Hugo",
        "Ida",
        "Dev",
    ];

    public Tournaments(LocalPlatform platform)
        : base(platform, "joybay.Tournament")
    {
        On<ListTournamentsRequest>("listTournamentsAsync", _ => new ListTournamentsResponse
        {
            UserTournaments = { Open() },
        });
        On<JoinTournamentRequest>("joinTournamentAsync", Join);
        On<AddTournamentScoreRequest>("addTournamentScoreAsync", request =>
        {
            var entry = Find(request.ParticipationUid);
            Add(entry, request.Scores);
            // Ranks after the scores are added, so that the response carries the new position. The
            // room holds the same object as entry.Me, which is updated with it.
            var room = Room(entry);
            return new AddTournamentScoreResponse
            {
                UserTournament = entry.UserTournament,
                Me = entry.Me,
                LeaderboardWindows = { Windows(room, entry.Me, request.WindowRequests) },
            };
        });
        On<GetTournamentStateRequest>("getTournamentStateAsync", request =>
        {
            var entry = Find(request.ParticipationUid);
            var room = Room(entry);
            return new GetTournamentStateResponse
            {
                UserTournament = entry.UserTournament,
                Me = entry.Me,
                LeaderboardWindows = { Windows(room, entry.Me, request.WindowRequests) },
                PendingReward =
                    entry.UserTournament.Status == UserTournamentStatus.RewardPending ? RewardOf(entry.Me) : null,
            };
        });
        On<ClaimTournamentRewardRequest>("claimTournamentRewardAsync", Claim);
    }

    private Store Entries => Platform.Player.Files.OpenFolder(Folder);

    /// <summary>The tournament of this week, and earlier ones with a pending reward.</summary>
    private IEnumerable<UserTournament> Open()
    {
        var entries = Entries;
        var current = Current();
        // The list is built once, because it is searched below and then returned, and a second
        // pass would read the files again. Its order is that of the hashed file names, not of the
        // weeks.
        var mine = entries
            .Names()
            .Select(entries.Read<JoinTournamentResponse>)
            .OfType<JoinTournamentResponse>()
            .Select(entry => Update(entry).UserTournament)
            .Where(entry => entry.Status != UserTournamentStatus.Completed || entry.Tournament.Key == current.Key)
            .ToList();
        return mine.Any(entry => entry.Tournament.Key == current.Key)
            ? mine
            : mine.Append(new() { Status = UserTournamentStatus.NotParticipating, Tournament = current });
    }

    private JoinTournamentResponse Join(JoinTournamentRequest request)
    {
        var current = Current();
        // A client that still holds last week's key after Monday, 00:00 UTC, is refused here and
        // has to list the tournaments again.
        if (request.TournamentKey != current.Key)
        {
            throw Refused(TournamentErrorReason.EligibleTournamentNotFound);
        }

        if (Entries.Read<JoinTournamentResponse>(Store.NameFor(current.Key)) != null)
        {
            throw Refused(TournamentErrorReason.AlreadyParticipating);
        }

        // The participation ID is the tournament key, so Find later reaches the same file that the
        // check above looks for. This limits the player to one entry a week.
        var entry = new JoinTournamentResponse
        {
            ParticipationUid = current.Key,
            Me = new() { Name = "You" },
            UserTournament = new()
            {
                Status = UserTournamentStatus.Participating,
                Tournament = current,
                ParticipationUid = current.Key,
                StartTime = Platform.Now.ToTimestamp(),
                EndTime = current.EndTime,
            },
        };
        // Also saves the new entry, even if the request has no scores. A negative score refuses
        // the whole request before anything is stored.
        Add(entry, request.Scores);
        entry.LeaderboardWindows.Add(Windows(Room(entry), entry.Me, request.WindowRequests));
        return entry;
    }

    private void Add(JoinTournamentResponse entry, IEnumerable<TournamentScores> scores)
    {
        // Checks every score before adding the first, so a refused request leaves the entry
        // unchanged. Find has already updated the status, which keeps out scores that arrive after
        // the end.
        if (
            entry.UserTournament.Status != UserTournamentStatus.Participating
            || scores.Any(score => score.AddScore < 0)
        )
        {
            throw Refused(TournamentErrorReason.ScoresNotAccepted);
        }

        foreach (var score in scores)
        {
            entry.Me.Score += score.AddScore;
            entry.UserTournament.LastScoreAddedAt = Platform.Now.ToTimestamp();
        }

        Write(entry);
    }

    private ClaimTournamentRewardResponse Claim(ClaimTournamentRewardRequest request)
    {
        var entry = Find(request.ParticipationUid);
        // Find has already moved an ended week to pending, so an entry that is still participating
        // here belongs to a week that isn't over.
        if (entry.UserTournament.Status != UserTournamentStatus.RewardPending)
        {
            throw Refused(
                entry.UserTournament.Status == UserTournamentStatus.Completed
                    ? TournamentErrorReason.RewardAlreadyClaimed
                    : TournamentErrorReason.RewardNotReady
            );
        }

        // Called only to set the player's position, which is saved below and decides the reward.
        // The rivals' scores no longer grow after the end, so this ranking is final.
        Room(entry);
        entry.UserTournament.Status = UserTournamentStatus.Completed;
        Write(entry);
        return new()
        {
            Position = entry.Me.Position,
            Score = entry.Me.Score,
            Reward = RewardOf(entry.Me),
        };
    }

    private JoinTournamentResponse Find(string participation) =>
        Entries.Read<JoinTournamentResponse>(Store.NameFor(participation)) is { } entry
            ? Update(entry)
            : throw Refused(TournamentErrorReason.ParticipationNotFound);

    private JoinTournamentResponse Update(JoinTournamentResponse entry)
    {
        var mine = entry.UserTournament;
        // The end itself counts as over, just as Current starts the next week at that moment. The
        // new status isn't saved here but derived again on each read, until Claim stores the
        // completed one.
        if (mine.Status == UserTournamentStatus.Participating && mine.EndTime.ToDateTime() <= Platform.Now)
        {
            mine.Status = UserTournamentStatus.RewardPending;
        }

        return entry;
    }

    private void Write(JoinTournamentResponse entry) => Entries.Write(Store.NameFor(entry.ParticipationUid), entry);

    private Tournament Current()
    {
        // The cast drops the fraction: 10 days after the first Monday are 1.43 weeks, which gives
        // week 1, the key "weekly-1" and a start on 8 January.
        var week = (int)((Platform.Now - FirstMonday) / Week);
        var start = FirstMonday + week * Week;
        return new()
        {
            Key = $"weekly-{week}",
            Name = "Words of the week",
            StartTime = start.ToTimestamp(),
            EndTime = (start + Week).ToTimestamp(),
            MaxParticipantsPerRoom = Rivals.Length + 1,
            SequenceNumber = week,
            Rewards =
            {
                Prizes.Select(
                    (coins, index) =>
                        new TournamentPositionReward
                        {
                            Position = index + 1,
                            Rewards =
                            {
                                new RewardItem { Name = "coins", Amount = coins },
                            },
                        }
                ),
            },
        };
    }

    /// <summary>Returns all participants in the player's room, best first, and updates their positions.</summary>
    private List<LeaderboardParticipant> Room(JoinTournamentResponse entry)
    {
        var tournament = entry.UserTournament.Tournament;
        // The elapsed share of the week, from 0 to 1. The upper limit freezes the scores of a past
        // week.
        var passed = Math.Clamp((Platform.Now - tournament.StartTime.ToDateTime()) / Week, 0, 1);
        // The week's number as the seed repeats the same draws on each call, so a rival's score
        // changes only with the elapsed share. A draw of 2000 shows as 1000 at midweek.
        var random = new Random(tournament.SequenceNumber);
        // The sort is stable and the player is appended last, so rivals with an equal score rank
        // higher. With 0 points at the very start, the player is in position 20.
        var room = Rivals
            .Select(name => new LeaderboardParticipant { Name = name, Score = (long)(passed * random.Next(100, 3000)) })
            .Append(entry.Me)
            .OrderByDescending(participant => participant.Score)
            .ToList();
        for (var index = 0; index < room.Count; index++)
        {
            room[index].Position = index + 1;
        }

        return room;
    }

    private static IEnumerable<LeaderboardWindow> Windows(
        List<LeaderboardParticipant> room,
        LeaderboardParticipant me,
        RepeatedField<LeaderboardWindowRequest> requests
    ) =>
        requests.Select(request =>
        {
            var size = Math.Clamp(request.HasSize ? request.Size : room.Count, 0, room.Count);
            var center = (request.HasCentralPosition ? request.CentralPosition : me.Position) - 1;
            // Shifts the window at the edges instead of shortening it. In a room of 20 with size
            // 5, position 10 shows 8 to 12, while position 20 shows 16 to 20.
            var first = Math.Clamp(center - size / 2, 0, room.Count - size);
            return new LeaderboardWindow { Participants = { room.Slice(first, size) } };
        });

    /// <summary>
    /// Position 2 skips one prize and takes 300, and from position 4 on the list is empty. The
    /// position must be set by Room first, since an unset 0 would skip nothing and take the first
    /// prize.
    /// </summary>
    private static UserTournamentReward RewardOf(LeaderboardParticipant me) =>
        new()
        {
            Rewards =
            {
                Prizes.Skip(me.Position - 1).Take(1).Select(coins => new RewardItem { Name = "coins", Amount = coins }),
            },
        };

    private static PlatformFailure Refused(TournamentErrorReason reason) =>
        PlatformFailure.Execution(UnitScope.Tournament, reason);
}
