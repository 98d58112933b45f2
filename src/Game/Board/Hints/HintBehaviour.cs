namespace Lexora.Configs;

/// <summary>What becomes of a hint's marks when the next hint comes.</summary>
public enum HintBehaviour
{
    Persistent = 1,
    ResetOnNextHint,
}
