namespace Lexora.Managers;

/// <summary>The word on a tile, its category and its position.</summary>
public sealed class WordItemData(
    string word = "",
    string localizedWord = "",
    string category = "",
    string localizedCategory = "",
    int viewGridIndex = 0,
    bool isPictureCategory = false,
    bool isExtraCategory = false,
    int sequenceIndex = 0
)
{
    public string word = word;
    public string wLocalized = localizedWord;
    public string category = category;
    public string cLocalized = localizedCategory;
    public int viewGridIndex = viewGridIndex;
    public bool isRevealed;
    public bool isPictureCategory = isPictureCategory;
    public bool isExtraCategory = isExtraCategory;

    /// <summary>Index of the word in the level's list of words. Identifies the word and never changes.</summary>
    public int sequenceIndex = sequenceIndex;

    public string GetLocalizedWord() => wLocalized.Length == 0 ? word : wLocalized.InCapitals();

    public string GetLocalizedCategory() => cLocalized.Length == 0 ? category : cLocalized.InCapitals();
}
