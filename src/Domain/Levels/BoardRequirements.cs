namespace Lexora.Gameplay.Domain;

/// <summary>Checks whether a level has everything that is needed to create its board.</summary>
public static class BoardRequirements
{
    /// <exception cref="InvalidDataException">The level is invalid. The message names the problem.</exception>
    public static void Check(Level level)
    {
        var (rows, columns) = level.GetGridDimensions();
        var words = level.GetWords();
        if (rows < 1 || columns < 1 || words.Count < (long)rows * columns)
        {
            throw Invalid($"{words.Count} words for a grid of {level.GetSize()}");
        }

        if (
            words
                .GroupBy(cell => cell.GetCategoryText(), StringComparer.OrdinalIgnoreCase)
                .FirstOrDefault(category => category.Count() != columns) is
            { } incomplete
        )
        {
            throw Invalid($"{incomplete.Count()} words in the category {incomplete.Key} for {columns} columns");
        }

        // Only check stored layouts. Those of emoji levels are generated, and a level without any layout gets a
        // generated one.
        if (
            level.type != "emoji"
            && !level
                .GetSequences()
                .TrueForAll(sequence =>
                    StartingSequences
                        .DecryptLayoutData(level, sequence.l)
                        .Order()
                        .SequenceEqual(Enumerable.Range(0, words.Count))
                )
        )
        {
            throw Invalid("a layout with the wrong words");
        }

        // Allow -1, which means unlimited moves.
        if (level.energy < -1)
        {
            throw Invalid($"{level.energy} moves");
        }

        _ = (level.GetGluedGroups(), level.GetScrewdriverLayouts());

        InvalidDataException Invalid(string problem) =>
            new($"Level {level.levelNumber} ({level.levelId}) has {problem}");
    }
}
