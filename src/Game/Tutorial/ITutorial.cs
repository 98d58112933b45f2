namespace Lexora.FTUE;

/// <summary>A tutorial popup that can be closed before the player has completed it.</summary>
public interface ITutorial
{
    /// <summary>Whether the player has completed the tutorial. Otherwise it is shown again later.</summary>
    bool IsCompleted { get; }
}
