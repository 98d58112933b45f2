namespace Lexora.Gameplay.Domain;

/// <summary>The words with planks in a level, and the screwdrivers that release them.</summary>
public sealed class ScrewdriverLevelData
{
    public List<BoardedWordData> boardedWords = [];
    public List<ScrewdriverData> screwdrivers = [];

    public bool HasBoardedWords => boardedWords.Count > 0;

    public bool HasScrewdrivers => screwdrivers.Count > 0;

    public BoardedWordData? GetBoardedWord(int sequenceIndex)
    {
        // A loop instead of LINQ, because each move calls this for the words of all rows.
        foreach (var word in boardedWords)
        {
            if (word.sequenceIndex == sequenceIndex)
            {
                return word;
            }
        }

        return null;
    }

    public ScrewdriverData? GetScrewdriver(int sequenceIndex) =>
        screwdrivers.Find(screwdriver => screwdriver.sequenceIndex == sequenceIndex);

    public ScrewdriverLevelData Clone() =>
        new()
        {
            boardedWords = boardedWords.ConvertAll(word => new BoardedWordData(
                word.sequenceIndex,
                word.screwdriverSequenceIndices
            )),
            screwdrivers = screwdrivers.ConvertAll(screwdriver => screwdriver.Clone()),
        };
}
