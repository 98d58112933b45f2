namespace Lexora.GameMaker;

/// <summary>
/// A grid of letters that contains each hidden word exactly once. Columns are counted in reading direction, so column 0
/// is on the right in Arabic.
/// </summary>
internal sealed class LetterGrid
{
    public const int Size = 8;

    private const int MaxTries = 4000;
    private const int MaxTriesPerWord = 60;

    private const int MaxWordsPerDirection = 3;
    private const int ForwardDirections = 4;
    private const int MinBackwardWords = 2;

    /// <summary>The directions in which words are hidden, the easiest ones first.</summary>
    private static readonly (int X, int Y)[] Directions =
    [
        (1, 0),
        (0, 1),
        (1, 1),
        (1, -1),
        (-1, 0),
        (0, -1),
        (-1, -1),
        (-1, 1),
    ];

    /// <summary>The number of directions in each level. The last two levels also hide words backwards.</summary>
    private static readonly int[] DirectionsOfLevels = [2, 3, ForwardDirections, ForwardDirections, 8, 8];

    private readonly string?[,] cells = new string?[Size, Size];

    private LetterGrid() { }

    public List<HiddenWord> Words { get; } = [];

    /// <summary>The cells outside the hidden words that spell the last words of the list, in reading order.</summary>
    public List<Cell> LastLetters { get; } = [];

    public string[][] Rows =>
        [
            .. Enumerable
                .Range(0, Size)
                .Select(row => Enumerable.Range(0, Size).Select(column => cells[column, row]!).ToArray()),
        ];

    /// <summary>Hides the words in a new grid. Returns null if they don't fit.</summary>
    /// <param name="level">The number of the level. Later ones use more directions.</param>
    /// <param name="letters">Letters for the remaining cells.</param>
    public static LetterGrid? Create(WordList list, int level, IReadOnlyList<string> letters, Random random)
    {
        var split = list.Words.Select(Spelling.Split).OrderByDescending(static word => word.Count).ToList();
        for (var attempt = 0; attempt < MaxTries; attempt++)
        {
            var grid = new LetterGrid();
            if (!split.All(word => grid.Hide(word, DirectionsOfLevels[level - 1], random)))
            {
                continue;
            }

            var emptyCells = Enumerable
                .Range(0, Size * Size)
                .Where(cell => grid.cells[cell % Size, cell / Size] == null);
            var lastCells = emptyCells.ToArray();
            random.Shuffle(lastCells);
            foreach (var (cell, letter) in lastCells.Take(list.LastLetters.Count).Order().Zip(list.LastLetters))
            {
                grid.cells[cell % Size, cell / Size] = letter;
            }

            for (var cell = 0; cell < Size * Size; cell++)
            {
                grid.cells[cell % Size, cell / Size] ??= letters[random.Next(letters.Count)];
            }

            if (grid.FindAll(list) && grid.IsSuitableFor(level))
            {
                return grid;
            }
        }

        return null;
    }

    /// <summary>
    /// Finds the words in a grid. Returns null unless each of them is there exactly once, and the remaining letters spell
    /// the last words.
    /// </summary>
    public static LetterGrid? Find(WordList list, IReadOnlyList<IReadOnlyList<string>> rows)
    {
        var grid = new LetterGrid();
        for (var cell = 0; cell < Size * Size; cell++)
        {
            grid.cells[cell % Size, cell / Size] = rows[cell / Size][cell % Size];
        }

        return grid.FindAll(list) ? grid : null;
    }

    /// <summary>Whether the words point in different directions, and only in those of the level.</summary>
    public bool IsSuitableFor(int level)
    {
        var count = DirectionsOfLevels[level - 1];
        var directions = Words.Select(static word => Array.IndexOf(Directions, word.Direction)).ToList();
        return directions.TrueForAll(direction => direction < count)
            && directions
                .CountBy(static direction => direction)
                .All(static group => group.Value <= MaxWordsPerDirection)
            && (
                count <= ForwardDirections
                || directions.Count(static direction => direction >= ForwardDirections) >= MinBackwardWords
            );
    }

    /// <summary>
    /// Returns the cells that players could mark instead of a hidden word if they spell a word too: longer texts around it,
    /// and texts with the same length and first letter if the player doesn't see more of it.
    /// </summary>
    /// <param name="riddles">The hidden words of which the player sees only the first letter and the length.</param>
    public IEnumerable<IReadOnlyList<Cell>> FindOtherTexts(IReadOnlyCollection<string> riddles)
    {
        var words = Words.ConvertAll(static word => word.Cells.ToHashSet());
        return Words
            .SelectMany(word =>
                riddles.Contains(word.Text) ? FindLongerTexts(word).Concat(FindLines(word)) : FindLongerTexts(word)
            )
            .Where(cells => !words.Exists(word => word.SetEquals(cells)));
    }

    /// <summary>
    /// Returns the cells of offensive words in all eight directions. Parts of a hidden word only count if they are read
    /// backwards. Forwards, players read the whole word.
    /// </summary>
    public IEnumerable<IReadOnlyList<Cell>> FindOffensiveTexts(OffensiveWords offensiveWords)
    {
        var letters = Rows.Select(static row => Array.ConvertAll(row, OffensiveWords.Simplify)).ToArray();
        for (var index = 0; index < Size * Size; index++)
        {
            foreach (var direction in Directions)
            {
                var text = "";
                var cells = new List<Cell>();
                for (
                    var cell = new Cell(index % Size, index / Size);
                    IsInGrid(cell);
                    cell = new(cell.Column + direction.X, cell.Row + direction.Y)
                )
                {
                    text += letters[cell.Row][cell.Column];
                    cells.Add(cell);
                    if (offensiveWords.Contains(text) && !Words.Exists(IsPartOf))
                    {
                        yield return [.. cells];
                    }
                }

                bool IsPartOf(HiddenWord word) =>
                    word.Direction == direction
                    && word.Cells.Count() > cells.Count
                    && cells.TrueForAll(word.Cells.Contains);
            }
        }
    }

    public IReadOnlyList<string> Read(IEnumerable<Cell> text) =>
        [.. text.Select(cell => cells[cell.Column, cell.Row]!)];

    /// <summary>
    /// Returns a copy with another letter in one of the given cells, or null if all of them belong to hidden or last words.
    /// </summary>
    public LetterGrid? Change(IEnumerable<Cell> text, WordList list, IReadOnlyList<string> letters, Random random)
    {
        var fixedCells = Words.SelectMany(static word => word.Cells).Concat(LastLetters).ToHashSet();
        var free = text.Where(cell => !fixedCells.Contains(cell)).ToList();
        if (free.Count == 0)
        {
            return null;
        }

        var changed = free[random.Next(free.Count)];
        var rows = Rows;
        rows[changed.Row][changed.Column] = letters[random.Next(letters.Count)];

        // The new letter may complete a hidden word at a second position.
        return Find(list, rows) ?? this;
    }

    /// <summary>Returns the texts around a hidden word, in every length that fits into the grid.</summary>
    private static IEnumerable<IReadOnlyList<Cell>> FindLongerTexts(HiddenWord word)
    {
        var length = word.Cells.Count();
        for (var start = 0; IsInGrid(word.Step(start)); start--)
        {
            for (var end = length - 1; IsInGrid(word.Step(end)); end++)
            {
                yield return [.. Enumerable.Range(start, end - start + 1).Select(word.Step)];
            }
        }
    }

    /// <summary>Returns all texts in the grid with the length and first letter of a hidden word.</summary>
    private IEnumerable<IReadOnlyList<Cell>> FindLines(HiddenWord word)
    {
        var length = word.Cells.Count();
        var firstLetter = Spelling.RemoveAccents(cells[word.From.Column, word.From.Row]!);
        return from index in Enumerable.Range(0, Size * Size)
            let start = new Cell(index % Size, index / Size)
            where Spelling.RemoveAccents(cells[start.Column, start.Row]!) == firstLetter
            from direction in Directions
            let line = new HiddenWord(
                "",
                start,
                new(start.Column + direction.X * (length - 1), start.Row + direction.Y * (length - 1))
            )
            where IsInGrid(line.To)
            select line.Cells.ToList();
    }

    private static bool IsInGrid(Cell cell) => cell is { Column: >= 0 and < Size, Row: >= 0 and < Size };

    /// <summary>
    /// Places a word at a random position where each of its cells is empty or already contains the right letter.
    /// </summary>
    private bool Hide(IReadOnlyList<string> letters, int directions, Random random)
    {
        for (var attempt = 0; attempt < MaxTriesPerWord; attempt++)
        {
            var (dx, dy) = Directions[random.Next(directions)];
            var length = letters.Count - 1;
            var x = random.Next(Size - Math.Abs(dx) * length) + (dx < 0 ? length : 0);
            var y = random.Next(Size - Math.Abs(dy) * length) + (dy < 0 ? length : 0);
            if (
                letters
                    .Index()
                    .All(letter =>
                        cells[x + dx * letter.Index, y + dy * letter.Index] is var cell
                        && (cell == null || cell == letter.Item)
                    )
            )
            {
                foreach (var (index, letter) in letters.Index())
                {
                    cells[x + dx * index, y + dy * index] = letter;
                }

                return true;
            }
        }

        return false;
    }

    /// <summary>
    /// Finds the positions of the words and the last letters. Returns whether each word occurs exactly once, even if
    /// players ignore accents, and whether the last letters are complete.
    /// </summary>
    private bool FindAll(WordList list)
    {
        Words.Clear();
        foreach (var word in list.Words)
        {
            var found = Occurrences(Spelling.Split(Spelling.RemoveAccents(word))).Take(2).ToList();
            if (found.Count != 1)
            {
                return false;
            }

            Words.Add(new(word, found[0].From, found[0].To));
        }

        LastLetters.Clear();
        var usedCells = Words.SelectMany(static word => word.Cells).ToHashSet();
        for (var index = 0; index < Size * Size && LastLetters.Count < list.LastLetters.Count; index++)
        {
            var cell = new Cell(index % Size, index / Size);
            if (cells[cell.Column, cell.Row] == list.LastLetters[LastLetters.Count] && !usedCells.Contains(cell))
            {
                LastLetters.Add(cell);
            }
        }

        return LastLetters.Count == list.LastLetters.Count;
    }

    /// <summary>Returns the first and last cell of each place where a word can be read, in all eight directions.</summary>
    private IEnumerable<(Cell From, Cell To)> Occurrences(IReadOnlyList<string> letters)
    {
        var length = letters.Count - 1;

        // A palindrome is the same in the opposite direction, so only search it in half of them.
        var firstDirection = letters.SequenceEqual(letters.Reverse()) ? 5 : 0;
        for (var cell = 0; cell < Size * Size; cell++)
        {
            for (var direction = firstDirection; direction < 9; direction++)
            {
                var (x, y, dx, dy) = (cell % Size, cell / Size, direction % 3 - 1, direction / 3 - 1);
                if ((dx, dy) != (0, 0) && StartsAt(x, y, dx, dy, letters))
                {
                    yield return (new(x, y), new(x + dx * length, y + dy * length));
                }
            }
        }
    }

    private bool StartsAt(int column, int row, int dx, int dy, IReadOnlyList<string> letters) =>
        letters
            .Index()
            .All(letter =>
                column + dx * letter.Index is >= 0 and < Size and var x
                && row + dy * letter.Index is >= 0 and < Size and var y
                && Spelling.RemoveAccents(cells[x, y]!) == letter.Item
            );
}

internal sealed record HiddenWord(string Text, Cell From, Cell To)
{
    public (int X, int Y) Direction => (Math.Sign(To.Column - From.Column), Math.Sign(To.Row - From.Row));

    public IEnumerable<Cell> Cells =>
        Enumerable.Range(0, 1 + Math.Max(Math.Abs(To.Column - From.Column), Math.Abs(To.Row - From.Row))).Select(Step);

    /// <summary>Returns the cell after a number of steps in the direction of the word.</summary>
    public Cell Step(int steps) => new(From.Column + steps * Direction.X, From.Row + steps * Direction.Y);
}

internal readonly record struct Cell(int Column, int Row);
