namespace Lexora.Services;

/// <summary>Result of an ad request.</summary>
public enum AdStatus
{
    Success,
    Failed,
    Skipped,
    Disabled,
    NotAvailable,
    NotRequired,
}
