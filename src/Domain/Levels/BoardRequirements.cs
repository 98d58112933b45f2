namespace Lexora.Gameplay.Domain;

/// <summary>What a level must have before a board can be set up for it.</summary>
public static class BoardRequirements
{
    /// <exception cref="InvalidDataException">The level lacks something; the message says what.</exception>
    public static void Check(Level level)
    {
        var (rows, columns) = level.GetGridDimensions();
        var words = level.GetWords();
        if (rows < 1 || columns < 1 || words.Count < (long)rows * columns)
        {
            throw Lacking($"{words.Count} words for a grid of {level.GetSize()}");
        }

        if (
            words
                .GroupBy(cell => cell.GetCategoryText(), StringComparer.OrdinalIgnoreCase)
                .FirstOrDefault(category => category.Count() != columns) is
            { } part
        )
        {
            throw Lacking($"{part.Count()} words in the category {part.Key} for {columns} columns");
        }

        // The arrangements of emoji levels are generated. A level without any gets one that is.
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
            throw Lacking("an arrangement of other words");
        }

        // -1 means as many as the player likes.
        if (level.energy < -1)
        {
            throw Lacking($"{level.energy} moves");
        }

        _ = (level.GetGluedGroups(), level.GetScrewdriverLayouts());

        InvalidDataException Lacking(string what) => new($"Level {level.levelNumber} ({level.levelId}) has {what}");
    }
}
