using Lexora.Managers;

namespace Lexora.Gameplay;

/// <summary>The tile of one word on the board.</summary>
public partial class WordItem
{
    public WordItemData? wordData;

    public bool IsPictureCategory => wordData?.isPictureCategory ?? false;
}
