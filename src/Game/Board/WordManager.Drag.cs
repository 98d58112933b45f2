using Lexora.Gameplay;

namespace Lexora.Managers;

/// <content>What a carried tile finds below it.</content>
public sealed partial class WordManager
{
    /// <summary>The tile that a carried one lies over most, if it lies over any.</summary>
    public WordItem? FindWordUnderDraggedPosition(WordItem tile) => null;

    public void OnBeginDrag(WordItem tile)
    {
    }

    public void OnEndDrag(WordItem tile)
    {
    }
}
