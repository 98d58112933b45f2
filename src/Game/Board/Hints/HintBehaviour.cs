namespace Lexora.Configs;

/// <summary>Whether the marks of a hint stay when the next hint is used.</summary>
public enum HintBehaviour
{
    Persistent = 1,
    ResetOnNextHint,
}
