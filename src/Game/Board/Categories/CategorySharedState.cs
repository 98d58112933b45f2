namespace Lexora.Managers;

/// <summary>What every reveal of the level needs to know.</summary>
public sealed class CategorySharedState
{
    /// <summary>The tiles that a reveal takes its side from when nobody says which tile completed the row.</summary>
    public WordItem? LastSwappedWord1 { get; set; }

    public WordItem? LastSwappedWord2 { get; set; }

    public (int rows, int columns) GridDimensions { get; set; }
}
