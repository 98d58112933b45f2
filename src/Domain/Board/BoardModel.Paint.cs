namespace Lexora.Gameplay.Domain;

public sealed partial class BoardModel
{
    /// <summary>Paints a visible, unrevealed word with a marker's colour.</summary>
    public BoardDelta TryPaint(int gridIndex, int markerColorIndex) => throw new NotImplementedException();

    /// <summary>Takes the paint off a word.</summary>
    public BoardDelta TryUnpaint(int gridIndex) => throw new NotImplementedException();

    /// <summary>The colour painted on the word in a cell, or -1.</summary>
    public int GetPaintColor(int gridIndex) => throw new NotImplementedException();

    /// <summary>
    /// When a row's worth of words wear the colour: gathers them into one row if they are of one category, else clears
    /// their paint, but for the preserved words. The delta's paint completion says which.
    /// </summary>
    public BoardDelta TryCompletePaintedCategory(
        int markerColorIndex, IReadOnlyCollection<int>? preservedSequenceIndices) => throw new NotImplementedException();
}
