/*
 * Runs the backend's account, economy, store, tournament, notification, analytics and secure
 * storage services through Sdk. Most tests sign in, make a series of calls that build on each
 * other, and check the results together at the end. Time passes by replacing Platform.Options with
 * a new TimeOffset, which counts from the real time and not from the previous offset. Tests for
 * stored data call Start or look at the files in the Backend folder.
 */
using Skyloom.Joybay.Account;
using Skyloom.Joybay.Economy;
using Skyloom.Joybay.Notification;
using Skyloom.Joybay.Tournament;
using Skyloom.Tallybay.Capture;

namespace Lexora.LocalBackend.Tests;

/// <summary>Tests platform services that the game hardly uses.</summary>
public sealed class ServiceTests : LocalBackendTest
{
    [Fact]
    public async Task Backend_account_data_is_still_available_at_the_next_start()
    {
        await SignIn();
        var account = Sdk.Joybay.Account;

        // The three calls add, change and delete properties: "colour" is changed by the second
        // call and "tall" is deleted again by the third, so "pets" and "colour" remain.
        await account.UpdateMyCustomUserProperties([Property("colour", new("red")), Property("pets", new(2))]);
        await account.UpdateMyCustomUserProperties([Property("colour", new("blue")), Property("tall", new(true))]);
        await account.DeleteMyCustomUserProperties(["tall"]);
        await account.Link(new(AuthProvider.Steam, "first"));
        // A second link to the same provider replaces the first, so only "second" is expected
        // after the restart.
        await account.Link(new(AuthProvider.Steam, "second"));
        Assert.True((await account.UpdateInstallationAttribution(new(Campaign: "spring"))).IsOk);
        Assert.True(
            (await Sdk.InternalDevTools.Account.UpdateMyUser(restorationImmunityEnabled: true))
                .Value
                .RestorationImmunityEnabled
        );
        Start();
        await SignIn();

        var custom = (await Sdk.Joybay.Account.ListMyCustomUserProperties()).Value!;
        // "colour" was added first but is listed last, because a changed property moves to the
        // end.
        Assert.Equal(["pets 2", "colour \"blue\""], custom.Select(property => $"{property.Name} {property.Value}"));
        Assert.Equal(
            [.. custom.Select(property => property.Name), "created_at"],
            (await Sdk.Joybay.Account.ListMyUserProperties()).Value!.Select(property => property.Name)
        );
        // Signs in once more because the linked providers are part of the response to the
        // authentication.
        var providers = (await Sdk.Joybay.Auth.Authenticate([], isSandbox: false)).Value!.LinkedProviders;
        Assert.Equal("second", Assert.Single(providers).AuthenticationUserUid);

        static AccountUserProperty Property(string name, PropertyValue value) =>
            new(name, AccountUserPropertyType.Custom, value);
    }

    [Fact]
    public async Task Economy_item_is_refilled_over_time_up_to_its_limit()
    {
        var updates = 0;
        // Subscribed before signing in, so that an update during the sign-in would be counted too.
        // One update is expected in total, from the successful Track. Neither the rejected one nor
        // the reads cause any.
        Sdk.Joybay.Economy.Updated += () => updates++;
        await SignIn();
        var economy = Sdk.Joybay.Economy;

        var balance = (await economy.Track([new("coins", 50), new("energy", -4)])).Value;
        // One coin more than the 150 the player has now. The whole change must be rejected, so the
        // balance read later still shows 150 coins.
        var tooMuch = await economy.Track(new BalanceChange("coins", -151));
        Platform.Options = new() { TimeOffset = TimeSpan.FromHours(1) };
        var later = (await economy.MyFullBalance()).Value;
        Platform.Options = new() { TimeOffset = TimeSpan.FromDays(1) };
        var tomorrow = (await economy.MyMechanicsBalance()).Value;

        Assert.Equal((5, 2, 1), (balance.Items.Count, balance.Version, updates));
        Assert.Equal((150, 1), (Amount(balance, "coins"), Amount(balance, "energy")));
        Assert.Equal("[Native/Execution(Economy(ValidationError))]", $"{tooMuch.ErrorReport}");
        // Energy was at 1 and is at 3 after an hour. Coins aren't refilled.
        Assert.Equal((150, 3), (Amount(later, "coins"), Amount(later, "energy")));
        // At two per hour, a day would add 48 energy, but the refill stops at the limit of 5.
        // Energy is the only item listed, as the mechanics balance leaves out items without a
        // refill.
        Assert.Equal(5, Assert.Single(tomorrow.Items).Amount);
        Assert.All((await economy.MyBalance()).Value.Items, item => Assert.Empty(item.Mechanics));

        static long Amount(UserBalance balance, string name) =>
            balance.Items.Single(item => item.Item.Name == name).Amount;
    }

    [Fact]
    public async Task Local_backend_lists_the_products_and_offers_of_the_store()
    {
        await SignIn();

        var products = await Sdk.Joybay.Iap.LoadProductsForEconomy();
        var offer = Assert.Single(await Sdk.Joybay.Economy.LoadValuePropositions(null));

        Assert.Equal(new("lexora.hints", "Ten hints", "For the words that won't come", "$2.99"), products.Last());
        // Compares the IDs in order, so each product needs exactly one bundle at the same
        // position.
        Assert.Equal(
            products.Select(product => product.ID),
            offer.Bundles.Select(bundle => bundle.StorePlatformProductId)
        );
    }

    [Fact]
    public async Task Player_can_join_the_weekly_tournament_and_claim_a_reward_after_its_end()
    {
        await SignIn();
        var tournaments = Sdk.Joybay.Tournament;
        var open = Assert.Single((await tournaments.ListTournaments(null)).Value!);
        Assert.Equal(UserTournamentStatus.NotParticipating, open.Status);

        // Asks for the best 100, but the tournament has only 20 participants including the player,
        // so the window holds positions 1 to 20.
        var joined = (await tournaments.Join(open.Tournament.Key!, null, level: 3, [LeaderboardSlice.Top(100)])).Value;
        var again = await tournaments.Join(open.Tournament.Key!, null, level: 3, []);
        // 5000 points are enough for the first place, so the position and the reward checked below
        // are known in advance.
        var win = new TournamentCheckpoint(5000, DateTimeOffset.UtcNow);
        var scored = (await tournaments.Track(joined.ParticipationUid, win, [LeaderboardSlice.AroundMe(5)])).Value;
        var early = await tournaments.ClaimReward(joined.ParticipationUid);
        // A week later, the weekly tournament is over on whichever weekday the test runs. The
        // steps below depend on this order: a late score, the pending reward, the claim and the
        // second claim.
        Platform.Options = new() { TimeOffset = TimeSpan.FromDays(7) };
        var late = await tournaments.Track(joined.ParticipationUid, win, []);
        var state = (await tournaments.StateBy(joined.ParticipationUid, [])).Value;
        var reward = (await tournaments.ClaimReward(joined.ParticipationUid)).Value;
        var twice = await tournaments.ClaimReward(joined.ParticipationUid);

        Assert.Equal(
            Enumerable.Range(1, 20),
            joined.LeaderboardWindows[0].Participants.Select(participant => participant.Position)
        );
        Assert.Equal(JoinTournamentExecution.AlreadyParticipating, again.Status.Execution);
        Assert.Equal(1, scored.Me!.Value.Position);
        // The window around the player has nobody above position 1, so it is filled with the
        // participants below.
        Assert.Equal(
            [1, 2, 3, 4, 5],
            scored.LeaderboardWindows[0].Participants.Select(participant => participant.Position)
        );
        Assert.Equal(ClaimTournamentRewardExecution.RewardNotReady, early.Status.Execution);
        Assert.Equal(AddTournamentScoreExecution.ScoresNotAccepted, late.Status.Execution);
        Assert.Equal(UserTournamentStatus.RewardPending, state.UserTournament.Status);
        // The score is still 5000, so the points sent after the end were not added.
        Assert.Equal(
            (1, 5000, new RewardItem("coins", 500)),
            (reward.Position, reward.Score, reward.Reward!.Value.Rewards.Single())
        );
        Assert.Equal(ClaimTournamentRewardExecution.RewardAlreadyClaimed, twice.Status.Execution);
        // The clock is still a week ahead, so the list has the next tournament, which the player
        // hasn't joined.
        Assert.Equal(
            UserTournamentStatus.NotParticipating,
            Assert.Single((await tournaments.ListTournaments(null)).Value!).Status
        );
    }

    [Fact]
    public async Task Messages_to_the_player_stay_available_until_they_are_deleted()
    {
        IReadOnlyList<SkyloomNotification> pushed = [];
        // Subscribed before signing in, because the messages arrive during the sign-in. The next
        // step already needs the ID of the first one.
        Sdk.Joybay.Notification.NotificationsReceived += messages => pushed = messages;
        await SignIn();

        await Sdk.Joybay.Notification.DeleteNotifications([pushed[0].Id]);

        Assert.Equal(3, pushed.Count);
        Assert.Equal(pushed.Skip(1).Select(message => message.Id), await List());
        Assert.Equal([pushed[1].Id], await List("news"));

        // Without types, the list isn't filtered.
        async Task<IEnumerable<string>> List(params string[] types) =>
            (await Sdk.Joybay.Notification.ListNotifications(types)).Value!.Select(message => message.Id);
    }

    [Fact]
    public async Task Full_analytics_log_of_the_backend_deletes_its_oldest_entries()
    {
        var capture = Sdk.Tallybay.Capture;
        var log = Path.Combine(Backend, "events.log");

        await capture.Capture(new("level_won", new EventProperty("level", new(5))));
        // There is nothing to await here. Its entry is expected in the log before that of the next
        // call, which is awaited.
        capture.AddUserProperty("wins", new(1));
        await Sdk.Joybay.Integrations.AppsFlyerTrackEvent(new() { EventName = "install", AppsflyerId = "id" });
        // Read before the log is flooded, since the first entries may be deleted after that.
        var lines = File.ReadAllLines(log);
        var novel = new AnalyticsEvent("novel", new EventProperty("text", new(new string('x', 50_000))));
        // 50 events with 50,000 characters each are 2.5 million characters, more than the 2.4
        // million bytes that two files of the largest allowed size can hold. Both limits below can
        // therefore only be met if old entries are deleted.
        await Task.WhenAll(Enumerable.Range(0, 50).Select(_ => capture.Capture(novel)));

        Assert.Equal(3, lines.Length);
        Assert.Contains("\"level_won\"", lines[0]);
        Assert.Contains("\"add\": \"wins\"", lines[1]);
        Assert.Contains("\"attribution\": \"install\"", lines[2]);
        Assert.Equal(2, Directory.GetFiles(Backend, "events*").Length);
        Assert.All(Directory.GetFiles(Backend, "events*"), file =>
            Assert.InRange(new FileInfo(file).Length, 1, 1_200_000)
        );
    }

    [Fact]
    public void Secure_storage_is_encrypted_and_readable_by_its_owner_only()
    {
        Sdk.SecureStorage.Save("key", "secret"u8.ToArray());
        Start();

        Assert.Equal("secret"u8.ToArray(), Sdk.SecureStorage.LoadAsBytes("key"));
        var file = Path.Combine(Backend, "secure");
        // Looks for the Base64 form, which a text file would contain if the value were merely
        // encoded.
        Assert.DoesNotContain(Convert.ToBase64String("secret"u8), File.ReadAllText(file));
        // Windows has no Unix file modes and GetUnixFileMode throws there, so the system has to be
        // checked first.
        Assert.True(
            OperatingSystem.IsWindows()
                || File.GetUnixFileMode(file) == (UnixFileMode.UserRead | UnixFileMode.UserWrite)
        );

        File.Delete(Path.Combine(Backend, "secure.key"));
        // A value whose key is gone counts as missing and doesn't cause an exception. There is no
        // restart in between, so the key file must be read again for this.
        Assert.Null(Sdk.SecureStorage.LoadAsBytes("key"));

        File.WriteAllText(Path.Combine(Backend, "secure.key"), "damaged");
        // Saving has to work even though the key file is unusable, and the new value must be
        // readable afterwards.
        Sdk.SecureStorage.Save("key", "new"u8.ToArray());
        Assert.Equal("new"u8.ToArray(), Sdk.SecureStorage.LoadAsBytes("key"));
    }
}
