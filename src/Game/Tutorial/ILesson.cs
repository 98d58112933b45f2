namespace Lexora.FTUE;

/// <summary>A lesson that can be left before it is learnt.</summary>
public interface ILesson
{
    /// <summary>Whether the player need not be taught again.</summary>
    bool IsLearnt { get; }
}
