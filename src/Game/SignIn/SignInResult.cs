namespace Lexora.Services;

public enum SignInStatus
{
    Success,
    InternalError,
    Canceled,
}

/// <summary>Result of a sign-in to the platform's game service.</summary>
public readonly record struct SignInResult(SignInStatus Status, string UserId = "", string DisplayName = "");
