namespace Lexora.Configs;

/// <summary>Determines whether the tiles of a hint stay highlighted when the next hint is used.</summary>
public enum HintBehaviour
{
    Persistent = 1,
    ResetOnNextHint,
}
