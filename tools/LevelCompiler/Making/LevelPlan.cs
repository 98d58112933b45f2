using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// The shapes of all levels in order. The game unlocks colour levels at 8, glue at 15 and planks at 20; hard levels and
/// picture categories begin at 8 too, but for the one picture with which level 1 teaches merging.
/// </summary>
internal static class LevelPlan
{
    private static readonly LevelShape[] FirstLevels =
    [
        // One drag down (from cell 15 to 11) completes a row, one up (3 to 7) merges the cake, and one more (7 to 15) puts
        // the cake among its own. The tutorial points at these cells.
        new(4)
        {
            Pictures = 1, Lesson = "BCBP PPPC AAAB CBCA",
        },
        new(4) { SwapsAway = 5 },
        new(4) { SwapsAway = 6 },
        new(5) { SwapsAway = 6 },
        new(5) { SwapsAway = 8 },
        new(5),
        new(5),
        new(4) { Type = "color" },
        new(5) { Pictures = 1 },
        new(5) { IsHard = true },
        new(5) { Pictures = 1 },
        new(6),
        new(5) { Type = "color", Pictures = 1 },
        new(6) { Pictures = 1 },
        new(5) { Glue = 2 },
        new(5) { IsHard = true, Pictures = 1 },
        new(6) { Glue = 2 },
        new(5) { Type = "color" },
        new(6) { Pictures = 1 },
        new(5) { Boards = 1 },
        new(6) { IsHard = true },
        new(6) { Boards = 2 },
    ];

    /// <summary>What repeats after the first levels: after every hard one comes something lighter.</summary>
    private static readonly LevelShape[] Round =
    [
        new(5) { Pictures = 1 },
        new(6) { Glue = 3 },
        new(6) { Pictures = 2 },
        new(6) { IsHard = true, Pictures = 1 },
        new(5),
        new(6) { Type = "color" },
        new(6) { Boards = 2 },
        new(6) { Pictures = 1 },
        new(6) { IsHard = true, Glue = 3 },
        new(5) { Type = "color", Pictures = 1 },
        new(6),
        new(6) { Pictures = 2 },
        new(6) { Glue = 2, Pictures = 1 },
        new(6) { IsHard = true, Boards = 3 },
        new(5) { Pictures = 1 },
        new(6) { Type = "color", Pictures = 1 },
        new(6) { Boards = 2, Pictures = 1 },
        new(6) { IsHard = true, Pictures = 2 },
        new(5),
        new(6),
    ];

    /// <summary>The main game.</summary>
    public static List<LevelShape> MainGame(LevelWishes wishes) =>
        [.. Rising(wishes.Main, 1, 2.2, FirstLevels, Round)
            .Select((shape, index) => shape with { Wanted = wishes.First.ElementAtOrDefault(index) ?? [] })];

    /// <summary>The daily challenge, whose levels come in any order and so are all alike but the first.</summary>
    public static List<LevelShape> DailyChallenge(LevelWishes wishes) =>
        [.. Enumerable.Range(0, wishes.Emoji).Select(index =>
            index == 0 ? new LevelShape(4) { Type = "emoji" } : new LevelShape(5) { Type = "emoji", Difficulty = 1.5 })];

    /// <summary>The levels of a season event, which players meet who know every kind.</summary>
    public static List<LevelShape> SeasonEvent(LevelWishes wishes) => Rising(wishes.Season, 1.2, 2, [], Round);

    private static List<LevelShape> Rising(
        int levels, double easiest, double hardest, LevelShape[] first, LevelShape[] round) =>
        [.. first.Concat(Enumerable.Repeat(round, levels).SelectMany(shapes => shapes)).Take(levels)
            .Select((shape, index) => shape with
            {
                Difficulty = easiest + (hardest - easiest) * index / levels + (shape.IsHard ? 0.5 : 0),
            })];
}
