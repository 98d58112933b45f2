namespace Lexora.Managers;

/// <summary>The word behind a tile and where the tile stands.</summary>
public sealed class WordItemData
{
    public string word = "";
    public string wLocalized = "";
    public string category = "";
    public string cLocalized = "";
    public int viewGridIndex;
    public bool isRevealed;
    public bool isPictureCategory;
    public bool isExtraCategory;
    public int sequenceIndex;
}
