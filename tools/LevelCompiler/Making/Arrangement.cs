namespace Lexora.LevelCompiler.Making;

/// <summary>
/// A starting arrangement: the index of the word in each cell, the glued groups, and the boarded words with the words
/// that carry their screwdrivers.
/// </summary>
internal sealed record Arrangement(
    List<int> Cells,
    List<List<int>> Glued,
    List<(int Boarded, int Carrier)> Screwdrivers
);
