using Lexora.Gameplay.Domain;

namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// Completes first what breaks no glue, frees no word and, every other time, brings in no hidden ones, to find out whether a level can
/// be played into a dead end. Half the time it also leaves the rows with glue for the end, where they have the least room.
/// </summary>
internal sealed class AdversarialPlayer(int seed) : Player
{
    private readonly SeededRandom random = new(seed);

    /// <summary>Without glue and planks every level can be won.</summary>
    protected override bool IsFinished(LevelPlay play) => play.IsWon || !play.HasObstacles;

    protected override IEnumerable<Goal> Goals(LevelPlay play, Grid grid)
    {
        var open = OpenRows(grid).ToList();
        random.Shuffle(open);
        var helpful = play
            .Groups.SelectMany(group => group.SequenceIndices)
            .Concat(play.Planks.screwdrivers.Select(screwdriver => screwdriver.sequenceIndex))
            .ToHashSet();
        var helping = Enumerable
            .Range(0, grid.Cells)
            .Where(cell => helpful.Contains(grid.Word(cell)))
            .Select(grid.Category)
            .ToHashSet();
        if (seed % 2 > 0)
        {
            helping.UnionWith(play.Board.AllPictureCategories.Select(play.Board.GetCategoryIndex));
        }

        var glued = Enumerable
            .Range(0, grid.Cells)
            .Where(cell => seed % 4 > 1 && !grid.IsHeld(cell) && !grid.IsFree(cell))
            .Select(cell => cell / grid.Columns)
            .ToHashSet();
        return open.OrderBy(place => helping.Contains(place.Category))
            .ThenBy(place => glued.Contains(place.Row))
            .Select(place => new Goal(grid.Rows, (place.Category, place.Row)));
    }
}
