namespace Lexora.Gameplay.Domain;

/// <summary>What the board asks about the words that are held in their cells.</summary>
public interface IObstacles
{
    /// <summary>Whether the word belongs to a live glued group; it does not fall.</summary>
    bool IsSequenceIndexGlued(int sequenceIndex);

    /// <summary>Whether the word has a plank left; it does not fall, and its row does not complete.</summary>
    bool IsSequenceIndexBoarded(int sequenceIndex);
}
