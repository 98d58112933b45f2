namespace Lexora.Managers;

/// <summary>Data about the current level that the reveal animations of all categories use.</summary>
public sealed class CategorySharedState
{
    /// <summary>
    /// One of the two tiles that were swapped last. Determines the side from which a row is revealed if the tile that
    /// completed the row is unknown.
    /// </summary>
    public WordItem? LastSwappedWord1 { get; set; }

    public WordItem? LastSwappedWord2 { get; set; }

    public (int rows, int columns) GridDimensions { get; set; }
}
