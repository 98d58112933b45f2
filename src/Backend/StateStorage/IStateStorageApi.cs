using Skyloom.Joybay.StateStorage;

namespace Skyloom.Joybay;

/// <summary>Strings that the platform stores for each user, by key.</summary>
public interface IStateStorageApi
{
    Task<Outcome<StateEntry, ApiError<GetMyStateExecution>>> GetMyState(string stateKey);

    Task<Outcome<IReadOnlyList<StateEntry>, ApiError<ListMyStatesExecution>>> ListMyStates();

    Task<Outcome<StateEntry, ApiError<GetUserStateExecution>>> GetUserState(string userId, string stateKey);

    Task<Outcome<IReadOnlyList<StateEntry>, ApiError<ListUserStatesExecution>>> ListUserStates(string userId);

    Task<Outcome<StateResolution, ApiError<SaveMyStateExecution>>> SaveMyState(
        string key,
        string value,
        long bulkVersion = 0
    );

    /// <summary>Restores the value that was stored before the last save.</summary>
    Task<Outcome<StateResolution, ApiError<RollbackMyStateExecution>>> RollbackMyState(string key);
}
