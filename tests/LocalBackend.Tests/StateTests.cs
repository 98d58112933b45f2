/*
 * Saves, loads, lists and rolls back player states through the state storage API, and checks what
 * survives a restart, a sudden shutdown and damaged or locked files. Each test signs in first, and
 * again after each Start. The tests for files find the saved state as the only .bin file under
 * Backend with "states" in its path, and change or lock it while the backend is running.
 */
using Skyloom.Joybay;
using Skyloom.Joybay.StateStorage;

namespace Lexora.LocalBackend.Tests;

public sealed class StateTests : LocalBackendTest
{
    /// <summary>
    /// Looked up at each use, so that calls after Start go to the current Sdk and not to the one
    /// from before.
    /// </summary>
    private IStateStorageApi States => Sdk.Joybay.StateStorage;

    [Fact]
    public async Task Saved_state_can_be_loaded_at_the_next_start()
    {
        await SignIn();
        Assert.Empty((await States.ListMyStates()).Value!);

        var saved = await States.SaveMyState("Progress", "level 4");
        await States.SaveMyState("Progress", "level 5 🦊");
        Start();
        await SignIn();

        Assert.False(saved.Value.ShouldVerifyStateValidity);
        // The second save raised the version to 2. The emoji takes two UTF-16 code units, so it
        // shows that such characters survive the way to the file and back.
        Assert.Equal([new StateEntry("Progress", "level 5 🦊", "1.2.3", 2, 0)], (await States.ListMyStates()).Value!);
    }

    [Fact]
    public async Task State_sent_to_the_backend_just_before_the_game_closes_is_still_saved()
    {
        await SignIn();

        // Don't wait for this call, so that the backend is disposed while the request is pending. The test now runs on
        // the platform library's thread, so this also tests that Dispose can be called there.
        _ = States.SaveMyState("Progress", "level 5");
        Platform.Dispose();
        // Checked before the next start, so the file must have been written by the time Dispose
        // returns.
        Assert.Single(Directory.GetFiles(Backend, "*.bin", SearchOption.AllDirectories), static path =>
            path.Contains("states")
        );
        Start();
        await SignIn();

        Assert.Equal("level 5", (await States.GetMyState("Progress")).Value.Value);
    }

    [Fact]
    public async Task Rollback_restores_the_previous_version_of_a_saved_state()
    {
        await SignIn();
        await States.SaveMyState("Progress", "good");
        await States.SaveMyState("Progress", "bad");

        var back = await States.RollbackMyState("Progress");

        Assert.Equal("good", Assert.Single(back.Value.ResolvedStates).StringValue);
        // A rollback counts as a new version: after the saves 1 and 2, the restored text gets
        // version 3 and not 1 again.
        Assert.Equal(
            ("good", 3),
            ((await States.GetMyState("Progress")).Value.Value, back.Value.ResolvedStates[0].StateVersion)
        );
    }

    [Fact]
    public async Task Failed_requests_to_the_state_storage_return_the_reason_for_the_failure()
    {
        await SignIn();

        Assert.Equal(GetMyStateExecution.StateNotFound, (await States.GetMyState("other")).Status.Execution);
        Assert.Equal(
            GetUserStateExecution.UserNotFound,
            (await States.GetUserState("somebody", "Progress")).Status.Execution
        );
        Assert.Equal(ListUserStatesExecution.UserNotFound, (await States.ListUserStates("somebody")).Status.Execution);
        // An empty text isn't accepted as a state.
        Assert.Equal(SaveMyStateExecution.ValidationError, (await States.SaveMyState("Progress", "")).Status.Execution);
        Assert.Equal(
            "[Native/Execution(StateStorage(StateNotFound))]",
            $"{(await States.RollbackMyState("other")).ErrorReport}"
        );
    }

    /// <summary>
    /// After one save there is no earlier version to return to, so no state is listed. After two,
    /// "level 1" takes the place of the damaged "level 2".
    /// </summary>
    [Theory]
    [InlineData(1, null)]
    [InlineData(2, "level 1")]
    public async Task Previous_version_is_used_if_a_saved_state_is_damaged(int saves, string? expected)
    {
        await SignIn();
        for (var level = 1; level <= saves; level++)
        {
            await States.SaveMyState("Progress", $"level {level}");
        }

        var states = Directory
            .GetFiles(Backend, "*.bin", SearchOption.AllDirectories)
            .Where(path => path.Contains("states"));
        // There is one .bin file even after two saves, so the previous version has to come from
        // elsewhere.
        File.WriteAllText(Assert.Single(states), "");
        // The second attempt shows that the result stays the same and that the damage is logged
        // only once.
        for (var attempt = 0; attempt < 2; attempt++)
        {
            Assert.Equal(
                expected,
                (await States.ListMyStates()).Value!.Select(static state => state.Value).SingleOrDefault()
            );
            Assert.Contains("can't be read", Assert.Single(Errors));
        }

        await States.SaveMyState("Progress", "level 7");
        Assert.Equal("level 7", (await States.ListMyStates()).Value!.Single().Value);
    }

    [Fact]
    public async Task Saved_state_file_that_cannot_be_opened_is_not_overwritten()
    {
        await SignIn();
        await States.SaveMyState("Progress", "level 5");
        var file = Directory
            .GetFiles(Backend, "*.bin", SearchOption.AllDirectories)
            .Single(path => path.Contains("states"));
        // FileShare.None keeps the backend from opening the file, although its content is intact.
        // Unlike a damaged file, this must make requests fail: if the state were treated as
        // missing, the next save would replace "level 5".
        using (File.Open(file, FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Assert.Equal("[Native/Internal(PersistenceFailed)]", $"{(await States.ListMyStates()).ErrorReport}");
            Assert.False((await States.SaveMyState("Progress", "level 1")).IsOk);
        }

        // The lock is released by now, so the state must be readable again, unchanged by the
        // failed save.
        Assert.Equal("level 5", (await States.GetMyState("Progress")).Value.Value);
    }
}
