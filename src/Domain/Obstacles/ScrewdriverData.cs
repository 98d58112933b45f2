namespace Lexora.Gameplay.Domain;

/// <summary>A screwdriver on one word that holds one plank of another.</summary>
public sealed class ScrewdriverData
{
    /// <summary>The word that carries it.</summary>
    public int sequenceIndex;

    public int targetBoardedWordIndex;

    /// <summary>Its place in the level's list, which also names its plank.</summary>
    public int screwdriverIndex;

    public bool isCollected;

    public ScrewdriverData Clone() => (ScrewdriverData)MemberwiseClone();
}
