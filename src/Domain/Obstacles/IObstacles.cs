namespace Lexora.Gameplay.Domain;

/// <summary>Provides the words that are blocked by glue or planks.</summary>
public interface IObstacles
{
    /// <summary>Whether the word belongs to a glued group. Such a word doesn't fall.</summary>
    bool IsSequenceIndexGlued(int sequenceIndex);

    /// <summary>Whether the word still has a plank. Such a word doesn't fall, and its row can't be completed.</summary>
    bool IsSequenceIndexBoarded(int sequenceIndex);
}
