/*
 * Reads, saves and rolls back stored strings through calls to the platform object. Each method
 * hands Request the platform method, its arguments, a function that converts the reply and one
 * that converts errors, and returns the resulting Outcome. The private converters at the end turn
 * protocol messages into the records that callers see. GetUserState and RollbackMyState also check
 * their input first and report bad input with the same error type as a failed request.
 */
using Skyloom.Protocol.Functional.StateStorage.V1;

namespace Skyloom.Joybay.StateStorage;

public sealed class StateStorageApi(PlatformObject stateStorage, ISkyloomRuntime runtime)
    : PlatformUnit(stateStorage),
        IStateStorageApi
{
    public async Task<Outcome<StateEntry, ApiError<GetMyStateExecution>>> GetMyState(string stateKey) =>
        await Request(
            PlatformMethods.GetMyState,
            [new GetMyStateRequest { Key = stateKey }],
            reply => ToEntry(reply.State),
            StateStorageErrors.GetMyState.ToError
        );

    public async Task<Outcome<IReadOnlyList<StateEntry>, ApiError<ListMyStatesExecution>>> ListMyStates() =>
        await Request(
            PlatformMethods.ListMyStates,
            [new ListMyStatesRequest()],
            reply => ToEntries(reply.States),
            StateStorageErrors.ListMyStates.ToError
        );

    /// <summary>
    /// Both texts are checked before the message is built, because a Protobuf string property
    /// throws on null, and the caller would then get an exception instead of an Outcome.
    /// </summary>
    public async Task<Outcome<StateEntry, ApiError<GetUserStateExecution>>> GetUserState(
        string userId,
        string stateKey
    ) =>
        string.IsNullOrWhiteSpace(userId) || string.IsNullOrWhiteSpace(stateKey)
            ? await RejectInvalidInput<StateEntry, ApiError<GetUserStateExecution>>(
                StateStorageErrors.GetUserState.ToError
            )
            : await Request(
                PlatformMethods.GetUserState,
                [new GetUserStateRequest { UserUid = userId, Key = stateKey }],
                reply => ToEntry(reply.State),
                StateStorageErrors.GetUserState.ToError
            );

    public async Task<Outcome<IReadOnlyList<StateEntry>, ApiError<ListUserStatesExecution>>> ListUserStates(
        string userId
    ) =>
        await Request(
            PlatformMethods.ListUserStates,
            [new ListUserStatesRequest { UserUid = userId }],
            reply => ToEntries(reply.States),
            StateStorageErrors.ListUserStates.ToError
        );

    public async Task<Outcome<StateResolution, ApiError<SaveMyStateExecution>>> SaveMyState(
        string key,
        string value,
        long bulkVersion = 0
    )
    {
        var state = new State
        {
            Key = key,
            StringValue = value,
            AppVersion = runtime.ApplicationVersion,
        };
        // Only a positive bulk version is sent. With the default 0 or a negative number the field
        // stays unset; with 7 the message carries 7.
        if (bulkVersion > 0)
        {
            state.BulkVersion = bulkVersion;
        }

        return await Request(
            PlatformMethods.SaveMyState,
            [new SaveMyStatesRequest { States = { state } }],
            ToResolution,
            StateStorageErrors.SaveMyState.ToError
        );
    }

    public async Task<Outcome<StateResolution, ApiError<RollbackMyStateExecution>>> RollbackMyState(string key)
    {
        if (string.IsNullOrEmpty(key))
        {
            SkyloomEngineLogging.Error("Key cannot be empty!");
            return await RejectInvalidInput<StateResolution, ApiError<RollbackMyStateExecution>>(
                StateStorageErrors.RollbackMyState.ToError
            );
        }

        try
        {
            // The key is passed as a plain string, without a request message around it. The await
            // is needed for the catch block to see a failure of the pending task.
            return await Request(
                PlatformMethods.RollbackMyState,
                [key],
                ToResolution,
                StateStorageErrors.RollbackMyState.ToError
            );
        }
        catch (Exception exception)
        {
            SkyloomEngineLogging.Exception(exception);
            return Outcome<StateResolution, ApiError<RollbackMyStateExecution>>.ErrorFrom(
                SdkErrorReport.CrossPlatformInternal(),
                StateStorageErrors.RollbackMyState.ToError
            );
        }
    }

    /// <summary>
    /// The arguments go by position and the last two are both long, so swapping StateVersion and
    /// BulkVersion would still compile.
    /// </summary>
    private static StateEntry ToEntry(State state) =>
        new(state.Key, state.StringValue, state.AppVersion, state.StateVersion, state.BulkVersion);

    /// <summary>
    /// The spread converts the states at once, so the result is a finished list that doesn't depend
    /// on the reply's collection.
    /// </summary>
    private static IReadOnlyList<StateEntry> ToEntries(IEnumerable<State> states) => [.. states.Select(ToEntry)];

    /// <summary>
    /// Replies to a save and to a rollback both have the type SaveMyStatesRequest, the message that
    /// a save sends. The states stay protocol messages, and an empty list makes
    /// ShouldVerifyStateValidity false.
    /// </summary>
    private static StateResolution ToResolution(SaveMyStatesRequest reply) => new(reply.States);
}
