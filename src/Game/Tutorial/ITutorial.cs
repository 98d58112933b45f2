namespace Lexora.FTUE;

/// <summary>A lesson that can be left before it is learnt.</summary>
public interface ITutorial
{
    /// <summary>Whether the player need not be taught again.</summary>
    bool IsCompleted { get; }
}
