namespace Lexora.Services;

/// <summary>How urgent an update is.</summary>
public enum UpdateType
{
    None,
    Soft,
    Hard,
}
