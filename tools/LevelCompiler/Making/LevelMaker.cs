using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Playing;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// Creates the record of one level. Tries random arrangements until players can't get stuck, and the number of moves is
/// close to the planned one.
/// </summary>
internal sealed class LevelMaker(int id, int number, LevelShape shape, LevelContent content)
{
    private const int MaxTries = 5000;

    /// <summary>
    /// How many solvable arrangements to generate for each one that the level needs. Those that best match the planned
    /// number of moves are used.
    /// </summary>
    private const int Choices = 3;

    /// <summary>The number of simulated plays to estimate a level's win rate.</summary>
    private const int Plays = 100;

    /// <summary>
    /// If the win rate of a hard level differs from the planned one by more than this, other arrangements are tried.
    /// </summary>
    private const double MaxDifference = 0.04;

    private const int MaxArrangementsForWinRate = 5;

    private static readonly JsonSerializerOptions Json = new(Level.Json)
    {
        IgnoreReadOnlyProperties = false,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver(),
    };

    private readonly string words = Serialize(
        content.Categories.SelectMany(
            part => part.Words,
            (part, word) =>
                new
                {
                    t = word.Text,
                    c = part.Category.Name,
                    iC = part.Category.IsPicture,
                }
        )
    );

    /// <summary>
    /// Whether a level can have this ID. The game derives the arrangements of emoji levels from their IDs, and no
    /// arrangement may start with a complete row.
    /// </summary>
    public static bool SuitsId(int id, LevelShape shape) =>
        shape.Type != "emoji"
        || Enumerable
            .Range(0, 2)
            .All(attempt =>
                StartingSequences
                    .GetSequence(
                        new()
                        {
                            levelId = id,
                            type = shape.Type,
                            gridSize = shape.Size,
                        },
                        attempt
                    )
                    .Sequence.Chunk(LevelShape.Columns)
                    .All(row => row.Any(word => word / LevelShape.Columns != row[0] / LevelShape.Columns))
            );

    public Level Make()
    {
        var empty = Build([]);
        var categories = content.Categories.ToDictionary(part => part.Category.Name, part => part.Category);
        var chances = new MistakeChances(empty, name => categories[name]);
        var maker = new ArrangementMaker(shape, empty.GetWords(), FindAmbiguousCategories(), new(id));
        var closest = (Level: empty, Difference: double.MaxValue);
        for (var tries = 0; tries < MaxArrangementsForWinRate || closest.Level == empty; tries++)
        {
            var arrangements = shape.Type == "emoji" ? GetDefaultArrangements(empty) : MakePlayable(maker);
            var level = Build(arrangements.Select(choice => choice.Arrangement));
            var moves = CasualPlayer.Play(level, chances, Plays);
            if (moves[^1] == CasualPlayer.Stuck)
            {
                continue;
            }

            var budget = MoveBudget.Choose(level, shape, moves, arrangements.ConvertAll(choice => choice.Moves));
            level.energy = budget.Moves;
            var difference = Math.Abs(budget.WinRate - shape.TargetWinRate);
            if (difference < closest.Difference)
            {
                closest = (level, difference);
            }

            if (!shape.IsHard || difference <= MaxDifference)
            {
                break;
            }
        }

        return closest.Level;
    }

    private HashSet<string> FindAmbiguousCategories()
    {
        var plain = content.Categories.Where(part => !part.Category.IsPicture).ToList();
        return
        [
            .. plain
                .SelectMany(
                    part => plain.Where(other => other != part && part.Words.Any(other.Category.Fits)),
                    (part, other) => (part, other)
                )
                .SelectMany(pair => new[] { pair.part.Category.Name, pair.other.Category.Name }),
        ];
    }

    private static List<(Arrangement Arrangement, int Moves)> GetDefaultArrangements(Level level) =>
        [
            .. LevelRules.Attempts.Select(
                (_, attempt) =>
                    (
                        new Arrangement(StartingSequences.GetSequence(level, attempt).Sequence, [], []),
                        Solver.Moves(level, attempt) ?? 0
                    )
            ),
        ];

    /// <summary>
    /// Finds an arrangement for each attempt that takes about as many moves as planned. The first attempt at a hard
    /// level gets the longest one, so that the level becomes a little easier after a restart.
    /// </summary>
    private List<(Arrangement Arrangement, int Moves)> MakePlayable(ArrangementMaker maker)
    {
        var chosen = new List<(Arrangement Arrangement, int Moves)>();
        var found = new List<(Arrangement Arrangement, Level Level, int Moves)>();
        for (var tries = 0; tries < MaxTries; tries++)
        {
            if (maker.Make() is not { } arrangement)
            {
                continue;
            }

            var level = Build([arrangement]);
            if (
                new LevelPlay(level, 0).HasCompleteRow
                || Solver.Solve(level, 0) is not { AutoCompletedCount: 0 } solution
                || solution.Moves < shape.Rows
            )
            {
                continue;
            }

            found.Add((arrangement, level, solution.Moves));
            if (found.Count < Choices * (LevelRules.Attempts.Count - chosen.Count))
            {
                continue;
            }

            // Check the best arrangements first and stop when there are enough, because the search for dead ends is
            // slow.
            chosen.AddRange(
                found
                    .OrderBy(choice => Math.Abs(choice.Moves - shape.Moves))
                    .Where(choice => !Solver.HasDeadEnd(choice.Level, 0))
                    .Select(choice => (choice.Arrangement, choice.Moves))
                    .Take(LevelRules.Attempts.Count - chosen.Count)
            );
            if (chosen.Count == LevelRules.Attempts.Count)
            {
                return shape.IsHard ? [.. chosen.OrderByDescending(choice => choice.Moves)] : chosen;
            }

            found.Clear();
        }

        throw new InvalidOperationException($"Level {number} finds no arrangement that plays well");
    }

    private Level Build(IEnumerable<Arrangement> arrangements)
    {
        var level = new Level
        {
            levelId = id,
            levelNumber = number,
            // Start with the level number and a hyphen. Analytics services would parse a GUID that consists of digits
            // and a single "e" as a number.
            guid = $"{number}-{LevelsIO.ComputeLevelWordsSHA(id + words)[..16]}",
            type = shape.Type,
            levelDifficulty = shape.IsHard ? "hard" : "normal",
            themeCount = content.Categories.Count,
            gridSize = shape.Size,
            wordsRaw = words,
            quoteRaw = content.Fact is { } fact ? Serialize(new LevelQuote(fact.Sentence, "")) : null,
        };
        var shift = StartingSequences.ComputeShiftKey(level);
        level.layoutsRaw = Serialize(
            arrangements.Zip(LevelRules.Attempts, (arrangement, name) => new { name, l = Shifted(arrangement.Cells) })
        );
        if (shape.Glue > 0)
        {
            level.gluedRaw = Serialize(
                arrangements.Select(arrangement => new
                {
                    l = arrangement.Glued.Select(group => new { g = Shifted(group) }),
                })
            );
        }

        if (shape.BoardedWords > 0)
        {
            level.screwdriverRaw = Serialize(
                arrangements.Select(arrangement => new
                {
                    p = Shifted(arrangement.Screwdrivers.Select(pair => pair.Boarded)),
                    s = Shifted(arrangement.Screwdrivers.Select(pair => pair.Carrier)),
                })
            );
        }

        return level;

        IEnumerable<int> Shifted(IEnumerable<int> indices) => indices.Select(index => index + shift);
    }

    private static string Serialize<T>(T value) => JsonSerializer.Serialize(value, Json);
}
