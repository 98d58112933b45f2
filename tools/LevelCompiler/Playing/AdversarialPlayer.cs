using Lexora.Gameplay.Domain;

namespace Lexora.LevelCompiler.Playing;

/// <summary>
/// Tries to play a level into a dead end. It first completes the categories that break no glue and free no boarded
/// words. With every second seed it avoids pictures too, which would reveal hidden words, and with half of all seeds it
/// leaves the rows with glue for the end.
/// </summary>
internal sealed class AdversarialPlayer(int seed) : Player
{
    private readonly SeededRandom random = new(seed);

    /// <summary>Once there is no glue or plank left, every level can be won.</summary>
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
