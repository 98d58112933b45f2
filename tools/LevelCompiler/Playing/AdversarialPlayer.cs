using Lexora.Gameplay.Domain;

namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// Tries to play a level into a dead end. It first completes the categories that remove neither glue nor planks. With
/// odd seeds, it also postpones picture categories, because they would reveal hidden words. With half of all seeds, it
/// fills the rows with glued words last.
/// </summary>
internal sealed class AdversarialPlayer(int seed) : Player
{
    private readonly SeededRandom random = new(seed);

    /// <summary>Whether to stop playing. Once no glue or plank is left, every level can be won.</summary>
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
