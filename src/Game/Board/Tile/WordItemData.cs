namespace Lexora.Managers;

/// <summary>The word behind a tile and where the tile stands.</summary>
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

    /// <summary>The word's place in the level's list, which never changes.</summary>
    public int sequenceIndex = sequenceIndex;

    public string GetLocalizedWord() => wLocalized.Length == 0 ? word : wLocalized.InCapitals();

    public string GetLocalizedCategory() => cLocalized.Length == 0 ? category : cLocalized.InCapitals();
}
