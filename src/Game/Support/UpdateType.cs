namespace Lexora.Services;

/// <summary>Whether an update is available, and whether it is mandatory.</summary>
public enum UpdateType
{
    None,
    Soft,
    Hard,
}
