/*
 * Value types that identify a player, either as already authenticated or as the one to restore.
 */
namespace Skyloom.Joybay.Auth;

/// <summary>The authenticated player.</summary>
public readonly record struct User(
    string? InstallationId,
    string? UserUid,
    bool IsDeveloper,
    bool IsNewlyCreated,
    DateTime CreatedAt
)
{
    /// <summary>
    /// Null identifiers print as empty quotes, and F formats the date by the current culture.
    /// </summary>
    public override string ToString() =>
        $"User {{ InstallationId = \"{InstallationId}\", UserUid = \"{UserUid}\", IsDeveloper = {IsDeveloper}, "
        + $"IsNewlyCreated = {IsNewlyCreated}, CreatedAt = {CreatedAt:F} }}";
}

/// <summary>Requests authentication as an existing player.</summary>
public readonly record struct RestoreInquiry(string InstallationUid, string UserUid);
