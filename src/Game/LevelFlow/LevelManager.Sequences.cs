namespace Lexora.Managers;

/// <content>How the words lie when a level opens.</content>
public sealed partial class LevelManager
{
    /// <summary>The arrangement for an attempt, counted from 0, and which one of the level's it is: -1 for one made here.</summary>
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

        LogService.LogWarning(
            $"[LevelManager] Level {level.levelNumber} has no arrangement that fits its words, so it gets one"
        );
        chosenSequenceIndex = -1;
        return MakeSequence(level, level.levelId + currentSequenceIndex);
    }

    /// <summary>Mixes the visible words. Those into which pictures merge wait hidden, with their whole categories.</summary>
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
            .. StartingSequences.GenerateEmojiRandomSequence(seed, grid).Select(place => words[place]),
            .. words.Skip(grid.rows * grid.columns),
        ];
    }
}
