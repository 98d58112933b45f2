namespace Skyloom.Joybay.Auth;

/// <summary>The player who is signed in.</summary>
public readonly record struct User(
    string? InstallationId,
    string? UserUid,
    bool IsDeveloper,
    bool IsNewlyCreated,
    DateTime CreatedAt
)
{
    public override string ToString() =>
        $"User {{ InstallationId = \"{InstallationId}\", UserUid = \"{UserUid}\", IsDeveloper = {IsDeveloper}, "
        + $"IsNewlyCreated = {IsNewlyCreated}, CreatedAt = {CreatedAt:F} }}";
}

/// <summary>Asks to sign in as somebody who was here before.</summary>
public readonly record struct RestoreInquiry(string InstallationUid, string UserUid);
