namespace Lexora.Gameplay.Domain;

/// <summary>A word that is covered by planks, each of which is removed by its own screwdriver.</summary>
public sealed class BoardedWordData(int sequenceIndex = 0, IEnumerable<int>? screwdriverSequenceIndices = null)
{
    public int sequenceIndex = sequenceIndex;

    /// <summary>
    /// The screwdrivers whose planks still cover the word, as indexes into the level's list of screwdrivers.
    /// </summary>
    public List<int> screwdriverSequenceIndices = [.. screwdriverSequenceIndices ?? []];

    public int remainingPlanks => screwdriverSequenceIndices.Count;

    public bool IsLocked => remainingPlanks > 0;
}
