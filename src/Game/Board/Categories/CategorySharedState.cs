namespace Lexora.Managers;

/// <summary>State of the level that the reveal animations share.</summary>
public sealed class CategorySharedState
{
    /// <summary>
    /// One of the two tiles of the last swap. Both determine the direction of a reveal if the tile that completed the
    /// row is unknown.
    /// </summary>
    public WordItem? LastSwappedWord1 { get; set; }

    public WordItem? LastSwappedWord2 { get; set; }

    public (int rows, int columns) GridDimensions { get; set; }
}
