namespace Lexora.LevelCompiler.Making;

/// <summary>One starting arrangement: the word in each cell, the glued groups, and each screwdriver with its boarded word.</summary>
internal sealed record Arrangement(
    List<int> Cells,
    List<List<int>> Glued,
    List<(int Boarded, int Carrier)> Screwdrivers
);
