/*
 * Answers requests to get, list, save and roll back states, with one stored message per key in the
 * player's "states" folder. Reads go through Find or All, while saving and rolling back both end
 * in Write, which sets the version and time. Requests that name a user must pass EnsureCurrentUser
 * before anything is read.
 */
using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.StateStorage.V1;

namespace Lexora.LocalBackend;

/// <summary>Stores the strings that the game saves for its player, by key.</summary>
internal sealed class StateStorage : PlatformUnit
{
    public StateStorage(LocalPlatform platform)
        : base(platform, "joybay.StateStorage")
    {
        On<GetMyStateRequest>("getMyStateRawAsync", request => new GetMyStateResponse { State = Find(request.Key) });
        On<ListMyStatesRequest>("listMyStatesRawAsync", _ => new ListMyStatesResponse { States = { All() } });
        On<GetUserStateRequest>("getUserStateRawAsync", request =>
        {
            EnsureCurrentUser(request.UserUid);
            return new GetUserStateResponse { UserUid = request.UserUid, State = Find(request.Key) };
        });
        On<ListUserStatesRequest>("listUserStatesRawAsync", request =>
        {
            EnsureCurrentUser(request.UserUid);
            return new ListUserStatesResponse { UserUid = request.UserUid, States = { All() } };
        });
        On<SaveMyStatesRequest>("saveMyStateRawAsync", Save);
        AddMethod("rollbackMyStateRawAsync", Sig.StringAndByteArrayCallback, arguments =>
            RollBack((string)arguments[0]!).ToByteArray()
        );
    }

    private Store States => Platform.Player.Files.OpenFolder("states");

    private State Find(string key) =>
        States.Read<State>(Store.NameFor(key)) ?? throw Refused(StateStorageErrorReason.StateNotFound);

    private IEnumerable<State> All()
    {
        var states = States;
        // Read returns null for a message whose copies are both damaged, and OfType drops it, so
        // one bad file doesn't make the list fail.
        return states.Names().Select(states.Read<State>).OfType<State>();
    }

    /// <summary>
    /// Saves the given states with a new version number and the current time. The response contains no states, because
    /// the client would use them instead of its own.
    /// </summary>
    private SaveMyStatesRequest Save(SaveMyStatesRequest request)
    {
        // Checks all states before the first write, so a blank key or value in one of them refuses
        // the request with nothing saved.
        if (request.States.SelectMany(state => (string[])[state.Key, state.StringValue]).Any(string.IsNullOrWhiteSpace))
        {
            throw Refused(StateStorageErrorReason.ValidationError);
        }

        foreach (var state in request.States)
        {
            Write(state);
        }

        return new();
    }

    private SaveMyStatesRequest RollBack(string key)
    {
        // Must be read before Write, which turns the current state into the previous one. If
        // version 1 is "A" and version 2 is "B", a rollback saves "A" as version 3, and a second
        // rollback brings "B" back as version 4.
        var state = States.ReadPrevious<State>(Store.NameFor(key))
            ?? throw Refused(StateStorageErrorReason.StateNotFound);
        Write(state);
        return new() { States = { state } };
    }

    private void Write(State state)
    {
        var name = Store.NameFor(state.Key);
        // Counts on from the stored state and ignores the version in the given one, so a rollback
        // also raises the number. A key without a stored state starts at 1.
        state.StateVersion = (States.Read<State>(name)?.StateVersion ?? 0) + 1;
        state.ServerSavedAt = Platform.Now.ToTimestamp();
        States.Write(name, state);
    }

    private void EnsureCurrentUser(string user)
    {
        if (user != Platform.Player.User.UserUid)
        {
            throw Refused(StateStorageErrorReason.UserNotFound);
        }
    }

    private static PlatformFailure Refused(StateStorageErrorReason reason) =>
        PlatformFailure.Execution(UnitScope.StateStorage, reason);
}
