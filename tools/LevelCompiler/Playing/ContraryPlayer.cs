using Lexora.Gameplay.Domain;

namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// Completes first, in any row, what breaks no glue and frees no word, to find out whether a level can be played into a
/// dead end.
/// </summary>
internal sealed class ContraryPlayer(int seed) : Player
{
    private readonly SeededRandom random = new(seed);

    /// <summary>Without glue and planks every level can be won.</summary>
    protected override bool IsSureOf(LevelPlay play) => play.IsWon || !play.HasObstacles;

    protected override IEnumerable<Goal> Goals(LevelPlay play, Grid grid)
    {
        var open = OpenRows(grid).ToList();
        random.Shuffle(open);
        var helpful = play.Groups.SelectMany(group => group.SequenceIndices)
            .Concat(play.Planks.screwdrivers.Select(screwdriver => screwdriver.sequenceIndex)).ToHashSet();
        var helping = Enumerable.Range(0, grid.Cells).Where(cell => helpful.Contains(grid.Word(cell)))
            .Select(grid.Category).ToHashSet();
        return open.OrderBy(place => helping.Contains(place.Category))
            .Select(place => new Goal(grid.Rows, (place.Category, place.Row)));
    }
}
