using Lexora.Gameplay.Domain;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// The shapes of all levels in order. The game unlocks colour levels at 8, glue at 15 and planks at 20; hard levels and
/// picture categories begin at 8 too, but for the one picture with which level 1 teaches merging. After the first levels
/// come rounds of ten, each in an order of its own, that grow harder up to level 300.
/// </summary>
internal static class LevelPlan
{
    /// <summary>Where the climb ends. What comes later stays as hard.</summary>
    private const int Summit = 300;

    private static readonly LevelShape[] FirstLevels =
    [
        // One drag down (from cell 15 to 11) completes a row, one up (3 to 7) merges the picture, and one more (7 to 15)
        // puts it among its own. The tutorial points at these cells.
        new(4) { Pictures = 1, Lesson = "BCBP PPPC AAAB CBCA" },
        new(4) { SwapsAway = 5 },
        new(4) { SwapsAway = 6 },
        new(5) { SwapsAway = 6 },
        new(5) { SwapsAway = 8 },
        new(5),
        new(5),
        new(4) { Type = "color" },
        new(5) { Pictures = 1 },
        new(5) { IsHard = true, Traps = 1 },
        new(5) { Pictures = 1 },
        new(6),
        new(5) { Type = "color", Pictures = 1 },
        new(6) { Pictures = 1 },
        new(5) { Glue = 2 },
        new(5) { IsHard = true, Traps = 1, Pictures = 1 },
        new(6) { Glue = 2 },
        new(5) { Type = "color" },
        new(6) { Pictures = 1 },
        new(5) { Boards = 1 },
        new(6) { IsHard = true, Traps = 1 },
        new(6) { Boards = 2 },
    ];

    /// <summary>Seven days of the daily challenge, from an easy start to a day of rest.</summary>
    private static readonly LevelShape[] Week =
    [
        new(4) { Difficulty = 1 },
        new(5) { Difficulty = 1.3 },
        new(4) { Difficulty = 1.8 },
        new(5) { Difficulty = 1.6 },
        new(6) { Difficulty = 1.4 },
        new(5) { Difficulty = 2.3, Traps = 1 },
        new(5) { Difficulty = 1 },
    ];

    /// <summary>The main game, with the levels that are downloaded.</summary>
    public static List<LevelShape> MainGame(LevelWishes wishes) =>
    [
        .. FirstLevels.Select((shape, index) => shape with
        {
            Difficulty = 1 + index * 0.01 + (shape.IsHard ? 0.5 : 0),
            Wanted = wishes.First.ElementAtOrDefault(index) ?? [],
        }).Concat(Rounds(FirstLevels.Length, wishes.Main + wishes.Later)).Take(wishes.Main + wishes.Later),
    ];

    /// <summary>The daily challenge.</summary>
    public static List<LevelShape> DailyChallenge(LevelWishes wishes) =>
    [
        .. Enumerable.Range(0, wishes.Emoji).Select(index =>
            Week[index % Week.Length] with { Type = "emoji", Rhythm = (index % Week.Length, Week.Length) }),
    ];

    /// <summary>The levels of a season event, which players meet who know every kind.</summary>
    public static List<LevelShape> SeasonEvent(LevelWishes wishes) => [.. Rounds(60, 60 + wishes.Season)];

    /// <summary>The levels after one number, up to another.</summary>
    private static IEnumerable<LevelShape> Rounds(int after, int last)
    {
        var random = new SeededRandom(after);
        Kind? before = null;
        while (after < last)
        {
            var kinds = Enum.GetValues<Kind>();
            do
            {
                random.Shuffle(kinds);
            }
            while (before is { } end && !Suits(end, kinds[0]) || kinds.Zip(kinds.Skip(1)).Any(pair => !Suits(pair.First, pair.Second)));

            foreach (var kind in kinds.Take(last - after))
            {
                after++;
                yield return Shape(kind, (double)(after - FirstLevels.Length) / (Summit - FirstLevels.Length), random);
            }

            before = kinds[^1];
        }
    }

    /// <summary>After a hard level comes something lighter, and nothing comes twice in a row.</summary>
    private static bool Suits(Kind before, Kind next) => before switch
    {
        Kind.Hard or Kind.HardObstacles => next is Kind.Easy or Kind.Colours or Kind.ColouredPicture or Kind.Words or Kind.Pictures,
        Kind.Colours or Kind.ColouredPicture => next is not (Kind.Colours or Kind.ColouredPicture),
        Kind.Glue or Kind.Planks or Kind.GlueAndPlanks => next is not (Kind.Glue or Kind.Planks or Kind.GlueAndPlanks),
        _ => true,
    };

    /// <param name="climb">How far up the level is, from 0 to 1 at the summit.</param>
    private static LevelShape Shape(Kind kind, double climb, SeededRandom random)
    {
        climb = Math.Min(climb, 1);
        var shape = kind switch
        {
            Kind.Easy => new LevelShape(5) { SwapsAway = 8 },
            Kind.Words => new(6) { Traps = Upto(0, 2) },
            Kind.Pictures => new(6) { Pictures = Upto(1, 3) },
            Kind.Colours => new(random.Next(2) + 5) { Type = "color" },
            Kind.ColouredPicture => new(random.Next(2) + 5) { Type = "color", Pictures = 1 },
            Kind.Glue => new(6) { Glue = Upto(2, 4), HasGlueOfThree = random.Next(3) > 0, Pictures = Upto(0, 2) },
            Kind.Planks => new(6) { Boards = Upto(1, 3), Pictures = Upto(0, 2) },
            Kind.GlueAndPlanks => new(6) { Glue = Upto(1, 3), HasGlueOfThree = random.Next(3) == 0, Boards = Upto(1, 2) },
            Kind.Hard => new(6) { IsHard = true, Traps = Upto(1, 3), Pictures = Upto(0, 2) },
            Kind.HardObstacles when random.Next(2) == 0 =>
                new(6) { IsHard = true, Traps = Upto(1, 2), Pictures = Upto(0, 1), Glue = Upto(2, 3), HasGlueOfThree = true },
            Kind.HardObstacles => new(6) { IsHard = true, Traps = Upto(1, 2), Pictures = Upto(0, 1), Boards = Upto(2, 3) },
            _ => throw new ArgumentOutOfRangeException(nameof(kind)),
        };
        return kind == Kind.Easy ? shape : shape with
        {
            Difficulty = 1.2 + climb + (shape.IsHard ? 0.5 : 0),
            Choices = 1 + (int)(4 * climb),
        };

        // Rises from one number to the other on the way up, here a little earlier, there a little later.
        int Upto(int lowest, int highest) =>
            Math.Min(highest, lowest + (int)((highest - lowest + 1) * (climb * 0.9 + random.Next(100) * 0.0015)));
    }

    private enum Kind
    {
        Easy,
        Words,
        Pictures,
        Colours,
        ColouredPicture,
        Glue,
        Planks,
        GlueAndPlanks,
        Hard,
        HardObstacles,
    }
}
