namespace Lexora.Services;

/// <summary>Type of the available update. Players can skip a soft update, but not a hard one.</summary>
public enum UpdateType
{
    None,
    Soft,
    Hard,
}
