/*
 * Signs a player in, restarts the game with Start and signs in again, then compares what the
 * backend returned before and after. The tests steer the backend through the options given to
 * Start or through Platform, and reach its files through DataFolder and Backend. Start comes
 * before event subscriptions and sign-in, so that both belong to the run being tested.
 */
using Skyloom.Joybay.Account;
using Skyloom.Joybay.Auth;

namespace Lexora.LocalBackend.Tests;

/// <summary>The player's identity and session over several starts of the game.</summary>
public sealed class PlayerTests : LocalBackendTest
{
    [Fact]
    public async Task Returning_player_keeps_their_account_at_the_next_start()
    {
        var first = await SignIn();
        Start();
        var second = await SignIn();

        Assert.True(first.IsNewlyCreated);
        // Record equality compares the whole user, so IsNewlyCreated is the one value that may
        // differ between the two starts.
        Assert.Equal(first with { IsNewlyCreated = false }, second);
    }

    [Fact]
    public async Task New_installation_gets_a_new_player_account()
    {
        var first = await SignIn();
        // Lets the save in the background finish first, so that it can't write into the folder
        // while it is being deleted.
        Sdk.Requests.PendingSave.Wait();
        Directory.Delete(DataFolder, recursive: true);
        Start(new() { IsDeveloper = true });
        var second = await SignIn();

        Assert.NotEqual(first.UserUid, second.UserUid);
        Assert.Equal((true, true), (second.IsNewlyCreated, second.IsDeveloper));
    }

    [Fact]
    public async Task Backend_session_is_renewed_before_it_expires()
    {
        Start(new() { SessionLength = TimeSpan.FromSeconds(3) });
        var sessions = new List<Session>();
        Sdk.Joybay.Auth.SessionUpdated += sessions.Add;

        await SignIn();
        Assert.Single(sessions);
        await Wait.Until(() => sessions.Count > 1);

        // A session renewed t seconds after the first one was issued expires t seconds later than
        // the first. A difference above 3 seconds would mean that the first session had run out
        // before its renewal.
        Assert.InRange(sessions[1].ExpiredAt - sessions[0].ExpiredAt, TimeSpan.Zero, TimeSpan.FromSeconds(3));
        Assert.Equal(sessions[0].SessionUid, sessions[1].SessionUid);
        Assert.NotEqual(sessions[0].AccessToken, sessions[1].AccessToken);
        Assert.Equal((true, false), (sessions[0].User.IsNewlyCreated, sessions[1].User.IsNewlyCreated));
    }

    [Fact]
    public async Task Damaged_account_files_do_not_affect_the_saves()
    {
        Start(new() { IsDeveloper = true });
        var user = await SignIn();
        await Sdk.Joybay.StateStorage.SaveMyState("Progress", "level 5");
        await Sdk.Joybay.Account.Link(new(AuthProvider.Custom, "somebody"));
        await Sdk.InternalDevTools.Personalization.SubmitMyPendingFeatureFlagVariation("segment", "generous");
        var accountFiles = Directory.GetFiles(Path.Combine(Backend, "users", user.UserUid!));
        // Makes sure that the calls above left files to damage. Otherwise, the loop could pass
        // without testing anything.
        Assert.Equal(3, accountFiles.Length);
        foreach (var file in accountFiles.Concat(Directory.GetFiles(Path.Combine(Backend, "installations"), "*.bin")))
        {
            File.WriteAllText(file, "");
        }

        Start();
        await SignIn();

        Assert.Equal("level 5", (await Sdk.Joybay.StateStorage.GetMyState("Progress")).Value.Value);
    }

    [Fact]
    public async Task Player_has_to_sign_in_again_after_the_backend_session_is_lost()
    {
        var hasCollapsed = false;
        Sdk.Joybay.Auth.SessionCollapsed += () => hasCollapsed = true;
        await SignIn();

        Platform.CollapseSession();
        // The loss of the session is reported asynchronously, so the next request has to wait for
        // the event.
        await Wait.Until(() => hasCollapsed);
        Assert.False((await Sdk.Joybay.StateStorage.ListMyStates()).IsOk);

        await SignIn();
        Assert.True((await Sdk.Joybay.StateStorage.ListMyStates()).IsOk);
    }

    [Fact]
    public async Task Server_time_can_be_shifted_for_tests()
    {
        Start(new() { TimeOffset = TimeSpan.FromDays(3) });

        var time = (await Sdk.Joybay.System.RequestTime()).Value.UtcNow;

        // The backend reads its clock before UtcNow is read here, so the difference can't exceed 3
        // days. The lower limit allows 2.4 hours for a slow run.
        Assert.InRange(time - DateTime.UtcNow, TimeSpan.FromDays(2.9), TimeSpan.FromDays(3));
    }
}
