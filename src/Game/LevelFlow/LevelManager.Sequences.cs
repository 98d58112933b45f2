namespace Lexora.Managers;

/// <content>Starting layouts of levels.</content>
public sealed partial class LevelManager
{
    /// <summary>Returns the starting layout of an attempt.</summary>
    /// <param name="currentSequenceIndex">Number of the attempt, starting at 0.</param>
    /// <param name="chosenSequenceIndex">Index of the layout in the level, or -1 if it was generated.</param>
    public List<int> GetSequence(Level level, int currentSequenceIndex, out int chosenSequenceIndex)
    {
        var words = level.GetWords();
        try
        {
            (var sequence, chosenSequenceIndex) = StartingSequences.GetSequence(level, currentSequenceIndex);
            if (sequence.Count > 0 && sequence.Order().SequenceEqual(Enumerable.Range(0, words.Count)))
            {
                return sequence;
            }
        }
        catch (InvalidDataException exception)
        {
            LogService.LogWarning($"[LevelManager] {exception.Message}");
        }

        LogService.LogWarning($"[LevelManager] Level {level.levelNumber} has no valid layout; generating one");
        chosenSequenceIndex = -1;
        return MakeSequence(level, level.levelId + currentSequenceIndex);
    }

    /// <summary>
    /// Generates a random layout. The first words are visible and the others hidden. Categories that can only be
    /// completed with the icon of a merged picture come last, so that they start hidden.
    /// </summary>
    private List<int> MakeSequence(Level level, int seed)
    {
        var grid = GetGridDimensions(level);
        var pictures = level.GetPictureCategories().ToHashSet(StringComparer.OrdinalIgnoreCase);
        var words = level
            .GetWords()
            .Index()
            .GroupBy(static word => word.Item.GetCategoryText(), static word => word)
            .OrderBy(category => category.Any(word => pictures.Contains(word.Item.GetWordText())))
            .SelectMany(static category => category.Select(static word => word.Index))
            .ToList();
        return
        [
            .. StartingSequences.GenerateEmojiRandomSequence(seed, grid).Select(index => words[index]),
            .. words.Skip(grid.rows * grid.columns),
        ];
    }
}
