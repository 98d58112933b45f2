/*
 * Gives each storage operation its own enum of failures and a table that leads there from the
 * platform's StateStorageReason. StateStorageApi passes the ToError method of the matching table
 * to Request. A new failure therefore needs both an enum member and a table entry. The tables are
 * static, so all calls share them.
 */
namespace Skyloom.Joybay.StateStorage;

public enum GetMyStateExecution
{
    Unspecified = 0,
    StateNotFound = 1,
}

public enum ListMyStatesExecution
{
    Unspecified = 0,
}

/// <summary>
/// The numbers hold for this enum alone: StateNotFound is 2 here but 1 in GetMyStateExecution, so a
/// cast between the two would change the meaning.
/// </summary>
public enum GetUserStateExecution
{
    Unspecified = 0,
    UserNotFound = 1,
    StateNotFound = 2,
    ValidationError = 3,
}

public enum ListUserStatesExecution
{
    Unspecified = 0,
    UserNotFound = 1,
    ValidationError = 2,
}

public enum SaveMyStateExecution
{
    Unspecified = 0,
    StaleVersion = 1,
    ValidationError = 2,
    Busy = 3,
}

public enum RollbackMyStateExecution
{
    Unspecified = 0,
}

/// <summary>Maps the failure reasons that the platform reports to the errors of each operation.</summary>
internal static class StateStorageErrors
{
    public static readonly ExecutionMap<StateStorageReason, GetMyStateExecution> GetMyState = new()
    {
        { StateStorageReason.StateNotFound, GetMyStateExecution.StateNotFound },
    };

    /// <summary>
    /// The table has no entries, as ListMyStatesExecution names no specific failure to map to.
    /// </summary>
    public static readonly ExecutionMap<StateStorageReason, ListMyStatesExecution> ListMyStates = [];

    public static readonly ExecutionMap<StateStorageReason, GetUserStateExecution> GetUserState = new()
    {
        { StateStorageReason.ValidationError, GetUserStateExecution.ValidationError },
        { StateStorageReason.UserNotFound, GetUserStateExecution.UserNotFound },
        { StateStorageReason.StateNotFound, GetUserStateExecution.StateNotFound },
    };

    public static readonly ExecutionMap<StateStorageReason, ListUserStatesExecution> ListUserStates = new()
    {
        { StateStorageReason.ValidationError, ListUserStatesExecution.ValidationError },
        { StateStorageReason.UserNotFound, ListUserStatesExecution.UserNotFound },
    };

    /// <summary>
    /// GuardBusy and KeyLocked both lead to Busy, so a caller can't tell the two apart by this
    /// value.
    /// </summary>
    public static readonly ExecutionMap<StateStorageReason, SaveMyStateExecution> SaveMyState = new()
    {
        { StateStorageReason.ValidationError, SaveMyStateExecution.ValidationError },
        { StateStorageReason.StaleVersion, SaveMyStateExecution.StaleVersion },
        { StateStorageReason.GuardBusy, SaveMyStateExecution.Busy },
        { StateStorageReason.KeyLocked, SaveMyStateExecution.Busy },
    };

    public static readonly ExecutionMap<StateStorageReason, RollbackMyStateExecution> RollbackMyState = [];
}
