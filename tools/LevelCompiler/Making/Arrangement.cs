namespace Lexora.LevelCompiler.Making;

/// <summary>
/// A starting layout of a level: the index of the word in each cell, the glued groups, and the words with planks, each
/// with the word that carries its screwdriver.
/// </summary>
internal sealed record Arrangement(
    List<int> Cells,
    List<List<int>> Glued,
    List<(int Boarded, int Carrier)> Screwdrivers
);
