namespace Lexora.Gameplay.Domain;

/// <summary>A screwdriver on one word, which removes a plank from another word.</summary>
public sealed class ScrewdriverData
{
    /// <summary>Sequence index of the word whose tile has the screwdriver.</summary>
    public int sequenceIndex;

    public int targetBoardedWordIndex;

    /// <summary>Index in the level's list of screwdrivers, which also identifies the plank.</summary>
    public int screwdriverIndex;

    public bool isCollected;

    public ScrewdriverData Clone() => (ScrewdriverData)MemberwiseClone();
}
