namespace Lexora.Services;

/// <summary>How the wish for an advert ended.</summary>
public enum AdStatus
{
    Success,
    Failed,
    Skipped,
    Disabled,
    NotAvailable,
    NotRequired,
}
