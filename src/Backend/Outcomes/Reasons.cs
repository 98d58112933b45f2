/*
 * Lists the reasons for which each platform service can refuse an operation. An ExecutionMap
 * translates the reasons of one enum into the errors of an operation, and the enum serves as its
 * type argument. A number has meaning only together with its enum: UserNotFound is 3, 1 or 2
 * depending on the service.
 */
namespace Skyloom;

// In all enums of this file, values below 100 are failures that the backend reports. Values of 100 and above are
// failures of the platform library.

public enum StateStorageReason
{
    Unspecified = 0,
    ValidationError = 1,
    StaleVersion = 2,
    UserNotFound = 3,
    StateNotFound = 4,
    /// <summary>
    /// Numbers from 100 are also reused between services: 100 is GuardBusy here but ItemLocked in
    /// EconomyReason.
    /// </summary>
    GuardBusy = 100,
    KeyLocked = 101,
    SyncFailed = 102,
}

public enum EconomyReason
{
    Unspecified = 0,
    SourceVersionMismatch = 1,
    ValidationError = 2,
    BundleNotFound = 3,
    VariationNotFound = 4,
    ItemLocked = 100,
}

public enum PersonalizationReason
{
    Unspecified = 0,
    RequestValidationFailed = 1,
    PermissionDenied = 2,
}

public enum TournamentReason
{
    Unspecified = 0,
    UserNotFound = 1,
    RequestValidationFailed = 2,
    EligibleTournamentNotFound = 3,
    AlreadyParticipating = 4,
    ParticipationNotFound = 5,
    ScoresNotAccepted = 6,
    RewardNotReady = 7,
    RewardAlreadyClaimed = 8,
}

public enum AccountReason
{
    Unspecified = 0,
    /// <summary>
    /// The numbering skips 1, so keep the explicit values.
    /// </summary>
    UserNotFound = 2,
    InstallationNotFound = 3,
    ValidationError = 4,
    DevDeviceNotFound = 5,
    DevAssignedConfigNotFound = 6,
    PermissionDenied = 7,
}

public enum AuthReason
{
    Unspecified = 0,
    ValidationError = 1,
    UserRemoved = 2,
    SessionNotFound = 3,
}

public enum ConfigStorageReason
{
    Unspecified = 0,
    ValidationError = 1,
    PermissionDenied = 2,
}

public enum NotificationReason
{
    Unspecified = 0,
    ValidationError = 1,
}

public enum CaptureReason
{
    Unspecified = 0,
    EventLocked = 1,
}
