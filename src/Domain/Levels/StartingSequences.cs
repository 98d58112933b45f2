namespace Lexora.Gameplay.Domain;

/// <summary>
/// Provides the starting layouts of levels. Most levels store their layouts, with a shift key added to each index. The
/// layouts of emoji levels are generated randomly from the level's ID, except for the first one of level 1, which is
/// easy.
/// </summary>
public static class StartingSequences
{
    private const int EmojiSeed = 1000;

    /// <summary>
    /// Returns the starting layout for an attempt, and the index of this layout. The first attempt has the number 0.
    /// </summary>
    public static (List<int> Sequence, int Chosen) GetSequence(Level level, int currentSequenceIndex)
    {
        if (level.type == "emoji")
        {
            var (rows, columns) = level.GetGridDimensions();
            var chosen = currentSequenceIndex % 2;
            return chosen == 0 && level.levelNumber == 1
                ? (GenerateEasyEmojiSequence((rows, columns)), chosen)
                : (
                    GenerateEmojiRandomSequence(level.levelId + EmojiSeed + Math.Max(chosen, 0), (rows, columns)),
                    chosen
                );
        }

        var stored = level.GetSequences();
        if (stored.Count == 0)
        {
            throw new InvalidDataException($"Level {level.levelNumber} ({level.levelId}) has no layout");
        }

        var index = Math.Max(currentSequenceIndex, 0) % stored.Count;
        return (DecryptLayoutData(level, stored[index].l), index);
    }

    /// <summary>Returns the shift key, which is added to every stored index of the level.</summary>
    public static int ComputeShiftKey(Level level)
    {
        var words = level.GetWords().Count;
        return words == 0 ? 0 : (level.guid ?? "").Where(char.IsAsciiDigit).Sum(digit => digit - '0') % words;
    }

    public static List<int> DecryptLayoutData(Level level, List<int> layoutData)
    {
        var shiftKey = ComputeShiftKey(level);
        return layoutData.ConvertAll(index => index - shiftKey);
    }

    /// <summary>
    /// Generates an easy layout for an emoji level. In each row, all words but the last belong to the same category,
    /// and the last one belongs to the next row's category.
    /// </summary>
    public static List<int> GenerateEasyEmojiSequence((int rows, int columns) grid)
    {
        if (grid.rows < 1 || grid.columns < 1)
        {
            return [];
        }

        var cells = grid.rows * grid.columns;
        return
        [
            .. Enumerable
                .Range(0, cells)
                .Select(cell => cell % grid.columns < grid.columns - 1 ? cell : (cell + grid.columns) % cells),
        ];
    }

    /// <summary>
    /// Generates a random layout for an emoji level. As far as possible, no row contains more than two words of the
    /// same category.
    /// </summary>
    public static List<int> GenerateEmojiRandomSequence(int seed, (int rows, int columns) grid)
    {
        if (grid.rows < 1 || grid.columns < 1)
        {
            return [];
        }

        var random = new SeededRandom(seed);
        var pool = Enumerable.Range(0, grid.rows * grid.columns).ToList();
        var sequence = new List<int>(pool.Count);
        while (pool.Count > 0)
        {
            var row = sequence.Skip(sequence.Count / grid.columns * grid.columns).ToList();
            var shuffled = pool.ToList();
            random.Shuffle(shuffled);
            var next = shuffled.FindIndex(cell => row.Count(other => other / grid.columns == cell / grid.columns) < 2);
            var picked = next < 0 ? pool[0] : shuffled[next];
            sequence.Add(picked);
            pool.Remove(picked);
        }

        return sequence;
    }
}
