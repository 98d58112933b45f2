/*
 * Gives each tournament operation its own enum of failures and a table that leads there from the
 * platform's TournamentReason. TournamentApi passes the ToError method of the matching table to
 * Request, so callers see only the failures that belong to the operation they called. Each named
 * failure except Unspecified has an entry in its table; a new one needs both the enum member and
 * the entry.
 */
namespace Skyloom.Joybay.Tournament;

public enum ListTournamentsExecution
{
    Unspecified = 0,
    EligibleTournamentNotFound = 1,
    UserNotFound = 2,
    ValidationError = 3,
}

/// <summary>
/// The numbers differ between these enums: UserNotFound is 3 here, 2 in ListTournamentsExecution
/// and 4 in ClaimTournamentRewardExecution. Compare by name within one enum and don't cast between
/// them.
/// </summary>
public enum JoinTournamentExecution
{
    Unspecified = 0,
    EligibleTournamentNotFound = 1,
    AlreadyParticipating = 2,
    UserNotFound = 3,
    ValidationError = 4,
}

/// <summary>
/// Both Track overloads report with this enum, as the one for a single score calls the one for a
/// list.
/// </summary>
public enum AddTournamentScoreExecution
{
    Unspecified = 0,
    ParticipationNotFound = 1,
    ScoresNotAccepted = 2,
    UserNotFound = 3,
    ValidationError = 4,
}

public enum GetTournamentStateExecution
{
    Unspecified = 0,
    ParticipationNotFound = 1,
    UserNotFound = 2,
    ValidationError = 3,
}

public enum ClaimTournamentRewardExecution
{
    Unspecified = 0,
    ParticipationNotFound = 1,
    RewardNotReady = 2,
    RewardAlreadyClaimed = 3,
    UserNotFound = 4,
    ValidationError = 5,
}

/// <summary>Maps the failure reasons that the platform reports to the errors of each operation.</summary>
internal static class TournamentErrors
{
    /// <summary>
    /// RequestValidationFailed becomes ValidationError here and in the tables below; the platform's
    /// name and the caller's name differ, so a search for one doesn't find the other.
    /// </summary>
    public static readonly ExecutionMap<TournamentReason, ListTournamentsExecution> List = new()
    {
        { TournamentReason.UserNotFound, ListTournamentsExecution.UserNotFound },
        { TournamentReason.RequestValidationFailed, ListTournamentsExecution.ValidationError },
        { TournamentReason.EligibleTournamentNotFound, ListTournamentsExecution.EligibleTournamentNotFound },
    };

    /// <summary>
    /// The only table with AlreadyParticipating. It shares EligibleTournamentNotFound with List,
    /// since both operations work without a participation ID.
    /// </summary>
    public static readonly ExecutionMap<TournamentReason, JoinTournamentExecution> Join = new()
    {
        { TournamentReason.UserNotFound, JoinTournamentExecution.UserNotFound },
        { TournamentReason.RequestValidationFailed, JoinTournamentExecution.ValidationError },
        { TournamentReason.EligibleTournamentNotFound, JoinTournamentExecution.EligibleTournamentNotFound },
        { TournamentReason.AlreadyParticipating, JoinTournamentExecution.AlreadyParticipating },
    };

    /// <summary>
    /// From here on the operations start from a participation ID, so ParticipationNotFound takes
    /// the place of EligibleTournamentNotFound.
    /// </summary>
    public static readonly ExecutionMap<TournamentReason, AddTournamentScoreExecution> AddScore = new()
    {
        { TournamentReason.UserNotFound, AddTournamentScoreExecution.UserNotFound },
        { TournamentReason.RequestValidationFailed, AddTournamentScoreExecution.ValidationError },
        { TournamentReason.ParticipationNotFound, AddTournamentScoreExecution.ParticipationNotFound },
        { TournamentReason.ScoresNotAccepted, AddTournamentScoreExecution.ScoresNotAccepted },
    };

    public static readonly ExecutionMap<TournamentReason, GetTournamentStateExecution> GetState = new()
    {
        { TournamentReason.UserNotFound, GetTournamentStateExecution.UserNotFound },
        { TournamentReason.RequestValidationFailed, GetTournamentStateExecution.ValidationError },
        { TournamentReason.ParticipationNotFound, GetTournamentStateExecution.ParticipationNotFound },
    };

    /// <summary>
    /// RewardNotReady and RewardAlreadyClaimed are kept apart, as they describe the time before and
    /// after a successful claim.
    /// </summary>
    public static readonly ExecutionMap<TournamentReason, ClaimTournamentRewardExecution> ClaimReward = new()
    {
        { TournamentReason.UserNotFound, ClaimTournamentRewardExecution.UserNotFound },
        { TournamentReason.RequestValidationFailed, ClaimTournamentRewardExecution.ValidationError },
        { TournamentReason.ParticipationNotFound, ClaimTournamentRewardExecution.ParticipationNotFound },
        { TournamentReason.RewardNotReady, ClaimTournamentRewardExecution.RewardNotReady },
        { TournamentReason.RewardAlreadyClaimed, ClaimTournamentRewardExecution.RewardAlreadyClaimed },
    };
}
