/*
 * Covers saving, listing, reading and rolling back player states. Tests set a response or failure
 * on Platform, call StateStorage, and compare either the sent message or the returned outcome.
 * Refusals by the platform arrive as an Execution status with a reason, while missing arguments
 * give an Input status without a platform call.
 */
using Skyloom;
using Skyloom.Joybay.StateStorage;
using Skyloom.Protocol.Functional.StateStorage.V1;

namespace Lexora.Backend.Tests;

public sealed class StateStorageTests : BackendTest
{
    /// <summary>
    /// Zero and negative versions mean that no version is given, so the optional field stays unset;
    /// 7 is sent.
    /// </summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(-5, false)]
    [InlineData(7, true)]
    public async Task Optional_version_number_of_a_saved_state_is_sent_only_if_it_is_positive(
        long bulkVersion,
        bool isSent
    )
    {
        var outcome = await Sdk.Joybay.StateStorage.SaveMyState("key", "text", bulkVersion);

        // No response with states was set here, so there is nothing to verify; the next test shows
        // the opposite case.
        Assert.False(outcome.Value.ShouldVerifyStateValidity);
        var state = Assert.Single(Platform.Sent<SaveMyStatesRequest>().States);
        // The caller passes only key and text. The app version is filled in by the client, and the
        // state version stays 0.
        Assert.Equal(
            ("key", "text", "1.2.3", 0L),
            (state.Key, state.StringValue, state.AppVersion, state.StateVersion)
        );
        Assert.Equal(isSent, state.HasBulkVersion);
    }

    [Fact]
    public async Task Saving_to_the_state_storage_returns_the_states_from_the_platform_response()
    {
        // The answer to a save is read as a SaveMyStatesRequest message, so the fake response has
        // to use that type.
        Platform.SetResponse(
            "saveMyStateRawAsync",
            new SaveMyStatesRequest
            {
                States =
                {
                    new State { Key = "a" },
                    new State { Key = "b" },
                },
            }
        );

        var resolution = (await Sdk.Joybay.StateStorage.SaveMyState("a", "text")).Value;

        Assert.True(resolution.ShouldVerifyStateValidity);
        // State b was not part of this save, so the list must come from the response and not from
        // the arguments.
        Assert.Equal(["a", "b"], resolution.ResolvedStates.Select(state => state.Key));
    }

    [Fact]
    public async Task State_storage_lists_saved_states_in_the_order_sent_by_the_platform()
    {
        Platform.SetResponse(
            "listMyStatesRawAsync",
            new ListMyStatesResponse
            {
                States =
                {
                    new State
                    {
                        Key = "b",
                        StringValue = "text",
                        AppVersion = "1",
                        StateVersion = 2,
                        BulkVersion = 3,
                    },
                    new State { Key = "a" },
                },
            }
        );

        var states = (await Sdk.Joybay.StateStorage.ListMyStates()).Value!;

        // The order b, a is kept rather than sorted, and missing fields become empty strings and
        // zeros, not null.
        Assert.Equal([new StateEntry("b", "text", "1", 2, 3), new StateEntry("a", "", "", 0, 0)], states);
    }

    /// <summary>
    /// A reason counts only together with its scope: 2 in scope 1 is a stale version, while an
    /// unknown reason (102) or another scope gives Unspecified.
    /// </summary>
    [Theory]
    [InlineData(1, 2, SaveMyStateExecution.StaleVersion)]
    [InlineData(1, 101, SaveMyStateExecution.Busy)]
    [InlineData(1, 102, SaveMyStateExecution.Unspecified)]
    [InlineData(2, 1, SaveMyStateExecution.Unspecified)]
    public async Task Saving_to_the_state_storage_returns_the_reason_if_the_save_is_refused(
        int scope,
        int reason,
        SaveMyStateExecution expected
    )
    {
        Platform.Fail("saveMyStateRawAsync", 2, 4, scope, reason);

        var outcome = await Sdk.Joybay.StateStorage.SaveMyState("key", "text");

        Assert.Equal(new(SdkErrorKind.Execution, expected), outcome.Status);
    }

    [Fact]
    public async Task State_storage_requests_without_a_user_or_key_are_not_sent()
    {
        Assert.Equal(SdkErrorKind.Input, (await Sdk.Joybay.StateStorage.GetUserState(" ", "key")).Status.Kind);
        Assert.Equal(SdkErrorKind.Input, (await Sdk.Joybay.StateStorage.RollbackMyState("")).Status.Kind);
        Assert.Empty(Platform.Calls);

        // RollbackMyState refuses only an empty key. A single space is accepted and reaches the
        // platform unchanged, unlike the blank user of GetUserState.
        Assert.True((await Sdk.Joybay.StateStorage.RollbackMyState(" ")).IsOk);
        Assert.Equal(" ", Platform.Calls[^1].Arguments[0]);
    }
}
