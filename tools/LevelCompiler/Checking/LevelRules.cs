using Lexora.Gameplay.Domain;
using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Playing;

namespace Lexora.LevelCompiler.Checking;

/// <summary>What every shipped level must keep, checked on the record as the game reads and plays it.</summary>
public static class LevelRules
{
    /// <summary>The arrangement of the first attempt and those of the restarts, by the names that the game knows.</summary>
    public static readonly IReadOnlyList<string> Attempts = ["init", "#1", "#2", "#3"];

    /// <summary>
    /// The moves that a player gets for a good solution: fewer to spare from level to level, until level 300. On colour levels
    /// a move paints one word.
    /// </summary>
    public static int EnergyFor(Level level, int moves)
    {
        var climb = Math.Clamp((level.levelNumber - 6) / 294.0, 0, 1);
        return (int)Math.Ceiling(level switch
        {
            { type: "color" } => level.GetWords().Count * 1.25,
            { levelDifficulty: "hard" } => moves * (1.8 - 0.4 * climb),
            _ => moves * (2.5 - 0.8 * climb),
        });
    }

    /// <summary>The rules that a level breaks.</summary>
    public static IEnumerable<string> BrokenBy(Level level)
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
        if (icons.Count != pictures.Count || icons.Exists(icon => icon.Item.GetCategoryText() == icon.Item.GetWordText()))
        {
            yield return "a picture's name is a word of one other category";
        }

        if (!level.GetSequences().Select(sequence => sequence.name).SequenceEqual(Attempts))
        {
            yield return "there is an arrangement for every attempt";
        }

        if ((level.HasGluedGroups() && level.GetGluedGroups().Count != Attempts.Count)
            || (level.HasScrewdriverLayout() && level.GetScrewdriverLayouts().Count != Attempts.Count))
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
                yield return "the icon tiles wait hidden";
            }

            foreach (var rule in BrokenBy(new LevelPlay(level, attempt), visible))
            {
                yield return rule;
            }

            if (Solver.Moves(level, attempt) is not { } moves || Solver.HasDeadEnd(level, attempt))
            {
                yield return "an arrangement can always be played to the end";
            }
            else if (level.energy < EnergyFor(level, moves))
            {
                yield return "there is energy for a good solution and some mistakes";
            }
        }
    }

    private static IEnumerable<string> BrokenBy(LevelPlay play, HashSet<int> visible)
    {
        var glued = play.Groups.SelectMany(group => group.tiles).ToList();
        if (play.HasCompleteRow)
        {
            yield return "no arrangement begins with a complete row";
        }

        if (glued.Exists(tile => tile.directions.Count == 0 || !visible.Contains(tile.sequenceIndex))
            || glued.DistinctBy(tile => tile.sequenceIndex).Count() != glued.Count)
        {
            yield return "glue joins visible neighbours, each in one group";
        }

        if (play.Planks.screwdrivers.Exists(screwdriver =>
            !visible.Contains(screwdriver.sequenceIndex) || !visible.Contains(screwdriver.targetBoardedWordIndex)))
        {
            yield return "planks and screwdrivers are on visible words";
        }
    }
}
