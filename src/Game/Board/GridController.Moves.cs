namespace Lexora.Gameplay.Grid;

/// <content>How tiles come to their places.</content>
public sealed partial class GridController
{
    public void ResizeWord(WordItem word) => word.rectTransform.Size = CellSize;

    /// <summary>Brings a tile to a place, which becomes its grid index.</summary>
    public void PlaceWordAtIndex(
        WordItem? word, int slotIndex, bool playAnimation, WordMoveAnimationType moveAnimationType, TileSwapDirection swapDirection)
    {
    }

    /// <summary>Exchanges two tiles: the first was dropped, the second makes room.</summary>
    /// <param name="forcePlaceAnimation">The second was carried too and settles like the first.</param>
    public void SwapWords(WordItem? word1, WordItem? word2, bool forcePlaceAnimation = false)
    {
    }

    public TileSwapDirection GetSwapDirection(WordItem word1, WordItem word2) => default;

    /// <summary>Draws the top row first and the bottom row above all others.</summary>
    public void ResetRowOrderLayer()
    {
    }
}
