using System.Globalization;
using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Playing;

namespace Lexora.LevelCompiler.Checking;

/// <summary>
/// The rules for all generated levels. They are checked on the finished level records, partly by playing them on the
/// game's own board.
/// </summary>
public static class LevelRules
{
    /// <summary>
    /// The names of a level's starting arrangements: one for the first attempt, and one for each of three restarts. The
    /// game expects these names.
    /// </summary>
    public static readonly IReadOnlyList<string> Attempts = ["init", "#1", "#2", "#3"];

    /// <summary>
    /// The number of simulated plays that search a finished level for dead ends. A few are enough, because the
    /// generator has already searched with more plays.
    /// </summary>
    private const int AdversarialPlays = 3;

    /// <summary>
    /// Up to this level, a good player must complete every category with a move of their own. In later levels, one
    /// category may complete by itself, because words appear or fall into its row.
    /// </summary>
    private const int NoAutoCompletionUpTo = 30;

    /// <summary>The three drags of the tutorial in the first level, from cell to cell.</summary>
    private static readonly (int From, int To)[] TutorialDrags = [(7, 11), (3, 7), (7, 15)];

    /// <summary>
    /// The numbers of mistakes for which a color level has spare moves. A wrongly painted group has as many words as a
    /// row, and each painted word costs a move.
    /// </summary>
    private const int WrongGroups = 2,
        WrongWords = 2;

    /// <summary>
    /// Returns the minimum number of moves that a level must give. A good player has at least a tenth of them left.
    /// Color levels have spare moves for a few mistakes instead.
    /// </summary>
    /// <param name="moves">The moves that a good player needs.</param>
    public static int GetMinEnergy(Level level, int moves) =>
        level.type == "color"
            ? moves + WrongGroups * level.GetGridDimensions().cols + WrongWords
            : (int)Math.Ceiling(moves / 0.9);

    /// <summary>Finds the rules that a level breaks.</summary>
    public static IEnumerable<string> FindViolations(Level level)
    {
        var words = level.GetWords();
        var (rows, columns) = level.GetGridDimensions();
        var categories = words.GroupBy(word => word.GetCategoryText()).ToList();
        var pictures = level.GetPictureCategories();
        if (categories.Exists(category => category.Count() != columns))
        {
            yield return "every category has a word for each column";
        }

        if (categories.Count != rows + pictures.Count || categories.Count != level.themeCount)
        {
            yield return "there is a category for each row and picture";
        }

        if (words.DistinctBy(word => word.GetWordText()).Count() != words.Count)
        {
            yield return "every word is there once";
        }

        if (categories.Exists(category => category.DistinctBy(word => word.IsPictureCategory).Count() > 1))
        {
            yield return "a picture category has picture words only";
        }

        var icons = words.Index().Where(word => pictures.Contains(word.Item.GetWordText())).ToList();
        if (
            icons.Count != pictures.Count
            || icons.Exists(icon => icon.Item.GetCategoryText() == icon.Item.GetWordText())
        )
        {
            yield return "a picture's name is a word of one other category";
        }

        if (!level.GetSequences().Select(sequence => sequence.name).SequenceEqual(Attempts))
        {
            yield return "there is an arrangement for every attempt";
        }

        if (
            (level.HasGluedGroups() && level.GetGluedGroups().Count != Attempts.Count)
            || (level.HasScrewdriverLayout() && level.GetScrewdriverLayouts().Count != Attempts.Count)
        )
        {
            yield return "glue and planks are there for every arrangement";
        }

        if (level.GetScrewdriverLayouts().Exists(layout => layout.p.Count != layout.s.Count))
        {
            yield return "every plank has its screwdriver";
        }

        for (var attempt = 0; attempt < Attempts.Count; attempt++)
        {
            var (sequence, _) = StartingSequences.GetSequence(level, attempt);
            var visible = sequence.Take(rows * columns).ToHashSet();
            if (!sequence.Order().SequenceEqual(Enumerable.Range(0, words.Count)))
            {
                yield return "an arrangement has every word once";
                continue;
            }

            if (icons.Exists(icon => visible.Contains(icon.Index)))
            {
                yield return "the icon tiles are hidden at first";
            }

            foreach (var rule in FindViolations(new LevelPlay(level, attempt), visible))
            {
                yield return rule;
            }

            if (Solver.Solve(level, attempt) is not { } solution || Solver.HasDeadEnd(level, attempt, AdversarialPlays))
            {
                yield return "an arrangement can always be played to the end";
            }
            else if (solution.AutoCompletedCount > (level.levelNumber <= NoAutoCompletionUpTo ? 0 : 1))
            {
                yield return "a good player has to complete the categories";
            }
            else if (level.energy < GetMinEnergy(level, solution.Moves))
            {
                yield return "there is energy for a good solution and some mistakes";
            }
        }
    }

    /// <summary>
    /// Finds the rules that the first levels of the main game break. The game's tutorials depend on these levels.
    /// </summary>
    public static IEnumerable<string> FindTutorialViolations(IReadOnlyList<Level> levels)
    {
        if (!Attempts.Index().All(attempt => Teaches(new(levels[0], attempt.Index))))
        {
            yield return "the first level can be solved with the three drags of the tutorial";
        }

        if (
            levels
                .Take(5)
                .SelectMany(level => level.GetWords())
                .Any(word => !word.IsPictureCategory && IsLong(word.GetWordText()))
        )
        {
            yield return "the first five levels have no long words";
        }

        var firsts = new (string Kind, int Number, Func<Level, bool> IsOne)[]
        {
            ("color", 8, level => level.type == "color"),
            ("hard", 10, level => level.levelDifficulty == "hard"),
            ("glue", 15, level => level.HasGluedGroups()),
            ("plank", 20, level => level.HasScrewdriverLayout()),
        };
        foreach (var (kind, number, isOne) in firsts)
        {
            if (levels.Count >= number && levels.FirstOrDefault(isOne)?.levelNumber != number)
            {
                yield return $"the first {kind} level is the one with number {number}";
            }
        }
    }

    private static bool IsLong(string text) =>
        text.Split(' ', '-').Any(part => new StringInfo(part).LengthInTextElements > 9);

    /// <summary>
    /// Whether each of the tutorial's three drags completes a category. The second category must be a picture.
    /// </summary>
    private static bool Teaches(LevelPlay play) =>
        TutorialDrags
            .Index()
            .All(drag =>
                play.Drag(play.WordAt(drag.Item.From), play.WordAt(drag.Item.To))
                && play.Board.CompletedCategories.Count == drag.Index + 1
            ) && play.Board.AllPictureCategories.SequenceEqual(play.Board.CompletedCategories.Skip(1).Take(1));

    private static IEnumerable<string> FindViolations(LevelPlay play, HashSet<int> visible)
    {
        var glued = play.Groups.SelectMany(group => group.tiles).ToList();
        if (play.HasCompleteRow)
        {
            yield return "no arrangement starts with a complete row";
        }

        if (
            glued.Exists(tile => tile.directions.Count == 0 || !visible.Contains(tile.sequenceIndex))
            || glued.DistinctBy(tile => tile.sequenceIndex).Count() != glued.Count
        )
        {
            yield return "glue joins visible neighbours, each in one group";
        }

        if (
            play.Planks.screwdrivers.Exists(screwdriver =>
                !visible.Contains(screwdriver.sequenceIndex) || !visible.Contains(screwdriver.targetBoardedWordIndex)
            )
        )
        {
            yield return "planks and screwdrivers are on visible words";
        }
    }
}
