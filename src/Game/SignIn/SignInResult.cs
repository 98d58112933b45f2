namespace Lexora.Services;

public enum SignInStatus
{
    Success,
    InternalError,
    Canceled,
}

/// <summary>What a platform answers when it is asked who plays.</summary>
public readonly record struct SignInResult(SignInStatus Status, string UserId = "", string DisplayName = "");
