/*
 * Keeps the tiles of one glued group, found by their word index. The constructor copies the list
 * but not the tiles.
 */
namespace Lexora.Gameplay.Domain;

/// <summary>A group of glued words, which move together.</summary>
public sealed class GluedGroupData(IEnumerable<GluedTileData> tiles)
{
    public List<GluedTileData> tiles = [.. tiles];

    public List<int> SequenceIndices => tiles.ConvertAll(tile => tile.sequenceIndex);

    /// <summary>
    /// Sets the tile to null when it returns false.
    /// </summary>
    public bool TryGetTile(int sequenceIndex, out GluedTileData? tile) =>
        (tile = tiles.Find(candidate => candidate.sequenceIndex == sequenceIndex)) != null;

    /// <summary>
    /// Creates new tile objects, so assigning directions to a tile here leaves the clone's tile
    /// unchanged.
    /// </summary>
    public GluedGroupData Clone() => new(tiles.Select(tile => new GluedTileData(tile.sequenceIndex, tile.directions)));
}
