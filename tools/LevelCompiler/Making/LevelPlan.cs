using Lexora.Gameplay.Domain;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Plans the shapes of all levels. The first ones are fixed, because the game unlocks color levels at level 8, glue at
/// level 15 and planks at level 20. After them, the kinds of levels alternate, and the levels become harder up to the
/// last one that is shipped.
/// </summary>
internal static class LevelPlan
{
    /// <summary>The categories of levels 25, 50 and so on have a common theme.</summary>
    private const int ThemeEvery = 25;

    /// <summary>The minimum and maximum distance between two hard levels.</summary>
    private const int MinHardDistance = 5,
        MaxHardDistance = 7;

    /// <summary>Categories that are difficult, or known in a single country, are only used after this level.</summary>
    private const int DifficultAfter = 30;

    /// <summary>
    /// From this level on, at least every third level has a picture, because daily goals ask for pictures.
    /// </summary>
    private const int PicturesFrom = 10;

    /// <summary>Levels up to this one have no long words.</summary>
    private const int ShortWordsUpTo = 5;

    /// <summary>Levels up to this one only have easy categories and well-known words.</summary>
    private const int EasyUpTo = 10;

    /// <summary>
    /// From this level on, levels should contain categories with a clever rule, such as a gap to fill or a play on
    /// letters.
    /// </summary>
    private const int CleverFrom = 12;

    /// <summary>
    /// The planned number of rows with a clever rule in each level. With more of them, such rules would become
    /// repetitive.
    /// </summary>
    private const int CleverRows = 2;

    /// <summary>
    /// The difficulty of event levels, on a scale from 0 for the first levels of the main game to 1 for the last one
    /// that is shipped.
    /// </summary>
    private const double EventProgress = 0.25;

    /// <summary>Event levels give as many moves as this level of the main game.</summary>
    private const int EventLevel = 60;

    /// <summary>
    /// The planned share of players who win on the first try: on early ordinary and hard levels, in the daily challenge,
    /// and how much it decreases with each level.
    /// </summary>
    private const double OrdinaryWins = 0.92,
        HardWins = 0.73,
        DailyWins = 0.9,
        FewerWinsPerLevel = 0.0004;

    private const double DailyMovesPerMove = 1.55;

    /// <summary>The maximum number of misleading words in a level with a theme.</summary>
    private const int ThemeMisleadingWords = 2;

    /// <summary>
    /// After this level, the words get harder and harder, and hard levels have no rows that a child sorts at once.
    /// </summary>
    public const int HarderWordsAfter = 100;

    /// <summary>
    /// The minimum average difficulty of the categories after <see cref="HarderWordsAfter"/>, and in the last level that
    /// is shipped.
    /// </summary>
    private const double MinDifficultyAtFirst = 1.4,
        MinDifficultyAtLast = 1.9;

    /// <summary>Ordinary levels up to this one have at most one misleading word.</summary>
    public const int GentleUpTo = 15;

    /// <summary>The planned number of levels for each visit of an event.</summary>
    public const int LevelsPerVisit = 25;

    private static readonly LevelShape[] FirstLevels =
    [
        // Tutorial: a drag from cell 7 to 11 completes a row, one from 3 to 7 merges the picture, and one from 7 to 15
        // completes the row of its icon tile. All drags go up, because the tutorial's hand comes from below and must
        // not cover the row.
        new(4) { Pictures = 1, TutorialLayout = "BCBP PPPA AAAC CBCB" },
        new(4) { SwapsFromSolution = 5 },
        new(4) { SwapsFromSolution = 6 },
        new(5) { SwapsFromSolution = 6 },
        new(5) { SwapsFromSolution = 8, MisleadingWords = 1 },
        new(5) { MisleadingWords = 1 },
        new(5) { MisleadingWords = 1 },
        new(4) { Type = "color", MisleadingWords = 1 },
        new(5) { Pictures = 1, MisleadingWords = 1 },
        new(6) { IsHard = true, MisleadingWords = 3 },
        new(5) { Pictures = 1, MisleadingWords = 1 },
        new(6) { MisleadingWords = 1 },
        new(5)
        {
            Type = "color",
            Pictures = 1,
            MisleadingWords = 1,
        },
        new(6) { Pictures = 1, MisleadingWords = 1 },
        new(5) { Glue = 2, MisleadingWords = 1 },
        new(6)
        {
            IsHard = true,
            MisleadingWords = 3,
            Pictures = 1,
        },
        new(6) { Glue = 2, MisleadingWords = 1 },
        new(5) { Type = "color", MisleadingWords = 1 },
        new(6) { Pictures = 1, MisleadingWords = 1 },
        new(5) { BoardedWords = 1, MisleadingWords = 1 },
        new(6) { IsHard = true, MisleadingWords = 3 },
        new(6) { BoardedWords = 2, MisleadingWords = 1 },
    ];

    /// <summary>The levels of the daily challenge for seven days. The first and the last one are easy.</summary>
    private static readonly LevelShape[] Week =
    [
        new(4) { Difficulty = 1 },
        new(5) { Difficulty = 1.3, MisleadingWords = 1 },
        new(4) { Difficulty = 1.8, MisleadingWords = 1 },
        new(5) { Difficulty = 1.6, MisleadingWords = 1 },
        new(6) { Difficulty = 1.4, MisleadingWords = 1 },
        new(5) { Difficulty = 2.3, MisleadingWords = 2 },
        new(5) { Difficulty = 1 },
    ];

    /// <summary>Plans the main game, including the levels that are downloaded.</summary>
    public static List<LevelShape> MainGame(LevelsFile requests)
    {
        var length = requests.Main + requests.Later;
        var shapes = FirstLevels
            .Select(
                (shape, index) =>
                    shape with
                    {
                        Difficulty = 1 + index * 0.01 + (shape.IsHard ? 0.5 : 0),
                        Moves = MovesAt(0, shape.IsHard),
                        HasShortWords = index < ShortWordsUpTo,
                        HasBestKnownWords = index < EasyUpTo,
                        RequiredCategories = requests.First.ElementAtOrDefault(index) ?? [],
                    }
            )
            .Concat(
                Rounds(
                    FirstLevels.Length,
                    length,
                    lastHard: Array.FindLastIndex(FirstLevels, shape => shape.IsHard) + 1,
                    level => (double)(level - FirstLevels.Length) / Math.Max(1, requests.Main - FirstLevels.Length)
                )
            )
            .Take(length)
            .ToList();
        foreach (var (index, theme) in requests.Themes.Index())
        {
            var position = (index + 1) * ThemeEvery - 1;
            if (position < length)
            {
                shapes[position] = new(theme.Count)
                {
                    RequiredCategories = theme,
                    HasSingleTheme = true,
                    MisleadingWords = ThemeMisleadingWords,
                    Progress = shapes[position].Progress,
                    Moves = MovesAt(shapes[position].Progress, isHard: false),
                };
            }
        }

        for (var last = PicturesFrom + 1; last < length; last++)
        {
            if (!shapes.Skip(last - 2).Take(3).Any(shape => shape.Pictures > 0))
            {
                var position = shapes[last].HasSingleTheme ? last - 1 : last;
                shapes[position] = shapes[position] with { Pictures = 1 };
            }
        }

        return
        [
            .. shapes.Select(
                (shape, index) =>
                    WithMoves(
                        shape.IsHard
                            ? AsLargeAs(shapes[index - 1], shapes.ElementAtOrDefault(index + 1), shape)
                            : shape,
                        index + 1
                    ) with
                    {
                        MaxDifficulty =
                            index < EasyUpTo ? 1
                            : index < DifficultAfter ? 2
                            : 3,
                        CleverRows = index + 1 >= CleverFrom ? CleverRows : 0,
                        AvoidsObviousRows = shape.IsHard && index + 1 > HarderWordsAfter,
                        MinDifficulty = GetMinDifficulty(index + 1, requests.Main),
                        MinMisleadingWords =
                            shape.IsHard || shape.HasSingleTheme || index + 1 <= GentleUpTo ? shape.MisleadingWords : 0,
                    }
            ),
        ];
    }

    /// <summary>Plans the daily challenge.</summary>
    public static List<LevelShape> DailyChallenge(LevelsFile requests) =>
        [
            .. Enumerable
                .Range(0, requests.Emoji)
                .Select(index =>
                    Week[index % Week.Length] with
                    {
                        Type = "emoji",
                        CleverRows = CleverRows,
                        TargetWinRate = DailyWins,
                        MovesPerMove = DailyMovesPerMove,
                        ThemeCycle = (index % Week.Length, Week.Length),
                    }
                ),
        ];

    /// <summary>
    /// Plans one set of an event's levels. Event players already know every kind of level, so there are no introductory
    /// levels.
    /// </summary>
    public static List<LevelShape> Event(LevelsFile requests, string theme, int set) =>
        [
            .. Rounds(
                    0,
                    requests.Season.GetValueOrDefault(theme),
                    lastHard: -2,
                    _ => EventProgress,
                    seed: theme.Sum(letter => letter) + 1000 * (set - 1)
                )
                .Select(shape => WithMoves(shape, EventLevel) with { CleverRows = CleverRows }),
        ];

    /// <summary>
    /// Plans how many moves a level gives. The first levels are generous, and later ones gradually give fewer moves. In
    /// later levels, most of the difficulty comes from the words. Players win a little less often from level to level.
    /// </summary>
    private static LevelShape WithMoves(LevelShape shape, int level)
    {
        var start = Math.Exp(-level / 15.0);
        var later = Math.Exp(-level / 150.0);
        return shape with
        {
            TargetWinRate = (shape.IsHard ? HardWins : OrdinaryWins + 0.07 * start) - level * FewerWinsPerLevel,
            MovesPerMove =
                shape.Type == "color" ? 1.75
                : shape.IsHard ? 1.25 + 0.15 * later + 0.3 * start
                : 1.45 + 0.4 * later + 0.55 * start,
        };
    }

    private static double GetMinDifficulty(int level, int lastShipped) =>
        level <= HarderWordsAfter
            ? 1
            : double.Lerp(
                MinDifficultyAtFirst,
                MinDifficultyAtLast,
                Math.Min(1, (double)(level - HarderWordsAfter) / Math.Max(1, lastShipped - HarderWordsAfter))
            );

    /// <summary>How many moves a good player should need.</summary>
    private static double MovesAt(double progress, bool isHard) => 7.5 + 2 * progress + (isHard ? 1 : 0);

    /// <summary>Makes sure that a hard level has at least as many categories as the levels next to it.</summary>
    private static LevelShape AsLargeAs(LevelShape before, LevelShape? next, LevelShape hard)
    {
        var categories = Math.Max(before.Categories, next?.Categories ?? 0);
        return categories <= hard.Categories
            ? hard
            : hard with
            {
                Pictures = hard.Pictures + categories - hard.Categories,
            };
    }

    /// <summary>
    /// Plans a range of levels. The kinds of levels alternate, with a hard level every five to seven levels.
    /// </summary>
    /// <param name="lastHard">The number of the last hard level before the range.</param>
    /// <param name="progressOf">
    /// The difficulty of a level, from 0 for the first levels to 1 for the last one that is shipped.
    /// </param>
    private static IEnumerable<LevelShape> Rounds(
        int after,
        int last,
        int lastHard,
        Func<int, double> progressOf,
        int seed = 0
    )
    {
        var random = new SeededRandom(after + seed);
        var waiting = new List<Kind>();
        var nextHard = GetNextHardLevel(lastHard, random);
        Kind? before = null;
        for (var level = after + 1; level <= last; level++)
        {
            if (level == nextHard)
            {
                before = random.Next(2) == 0 ? Kind.Hard : Kind.HardObstacles;
                nextHard = GetNextHardLevel(level, random);
            }
            else
            {
                if (!waiting.Exists(kind => CanFollow(before, kind)))
                {
                    var kinds = Enum.GetValues<Kind>().Except([Kind.Hard, Kind.HardObstacles]).ToList();
                    random.Shuffle(kinds);
                    waiting.AddRange(kinds);
                }

                before = waiting.Find(kind => CanFollow(before, kind));
                waiting.Remove(before.Value);
            }

            yield return Shape(before.Value, Math.Min(progressOf(level), 1), random);
        }
    }

    private static int GetNextHardLevel(int before, SeededRandom random)
    {
        var next = before + MinHardDistance + random.Next(MaxHardDistance - MinHardDistance + 1);

        // Levels with a theme aren't hard, so use the level before or after them.
        return next % ThemeEvery != 0 ? next
            : next == before + MaxHardDistance ? next - 1
            : next + 1;
    }

    /// <summary>
    /// Whether a kind of level can follow another. A hard level is followed by an easier one, and levels with obstacles
    /// or colors never come twice in a row.
    /// </summary>
    private static bool CanFollow(Kind? before, Kind next) =>
        before switch
        {
            Kind.Hard or Kind.HardObstacles => next
                is Kind.Easy
                    or Kind.Colors
                    or Kind.ColoredPicture
                    or Kind.Words
                    or Kind.Pictures,
            Kind.Colors or Kind.ColoredPicture => next is not (Kind.Colors or Kind.ColoredPicture),
            Kind.Glue or Kind.Planks or Kind.GlueAndPlanks => next
                is not (Kind.Glue or Kind.Planks or Kind.GlueAndPlanks),
            null => true,
            _ => next != before,
        };

    /// <param name="progress">
    /// The level's position in the game, from 0 for the first levels to 1 for the last one that is shipped.
    /// </param>
    private static LevelShape Shape(Kind kind, double progress, SeededRandom random)
    {
        var shape = kind switch
        {
            Kind.Easy => new LevelShape(5) { SwapsFromSolution = 8, MisleadingWords = 1 },
            Kind.Words => new(6) { MisleadingWords = UpTo(2, 3) },
            Kind.Pictures => new(6) { MisleadingWords = UpTo(1, 2), Pictures = UpTo(1, 3) },
            Kind.Colors => new(random.Next(2) + 5) { Type = "color", MisleadingWords = 1 },
            Kind.ColoredPicture => new(random.Next(2) + 5)
            {
                Type = "color",
                MisleadingWords = 1,
                Pictures = 1,
            },
            Kind.Glue => new(6)
            {
                MisleadingWords = 2,
                Glue = UpTo(2, 4),
                HasGlueOfThree = random.Next(3) > 0,
                Pictures = UpTo(0, 2),
            },
            Kind.Planks => new(6)
            {
                MisleadingWords = 2,
                BoardedWords = UpTo(1, 3),
                Pictures = UpTo(0, 2),
            },
            Kind.GlueAndPlanks => new(6)
            {
                MisleadingWords = UpTo(1, 2),
                Glue = UpTo(1, 3),
                HasGlueOfThree = random.Next(3) == 0,
                BoardedWords = UpTo(1, 2),
            },
            Kind.Hard => new(6)
            {
                IsHard = true,
                MisleadingWords = 3,
                Pictures = UpTo(0, 2),
            },
            Kind.HardObstacles when random.Next(2) == 0 => new(6)
            {
                IsHard = true,
                MisleadingWords = 3,
                Pictures = UpTo(0, 1),
                Glue = UpTo(2, 3),
                HasGlueOfThree = true,
            },
            Kind.HardObstacles => new(6)
            {
                IsHard = true,
                MisleadingWords = 3,
                Pictures = UpTo(0, 1),
                BoardedWords = UpTo(2, 3),
            },
            _ => throw new ArgumentOutOfRangeException(nameof(kind)),
        };
        return kind == Kind.Easy
            ? shape with
            {
                Progress = progress,
            }
            : shape with
            {
                Difficulty = 1.2 + progress + (shape.IsHard ? 0.5 : 0),
                Moves = MovesAt(progress, shape.IsHard),
                Progress = progress,
            };

        // Returns a number in this range. It rises with the progress, and is slightly random.
        int UpTo(int lowest, int highest) =>
            Math.Min(highest, lowest + (int)((highest - lowest + 1) * (progress * 0.9 + random.Next(100) * 0.0015)));
    }

    private enum Kind
    {
        Easy,
        Words,
        Pictures,
        Colors,
        ColoredPicture,
        Glue,
        Planks,
        GlueAndPlanks,
        Hard,
        HardObstacles,
    }
}
