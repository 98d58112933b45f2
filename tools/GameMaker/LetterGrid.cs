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

    /// <summary>The directions in which words are hidden, the easiest ones first.</summary>
    private static readonly (int X, int Y)[] Directions = [(1, 0), (0, 1), (1, 1), (1, -1)];

    private readonly string?[,] cells = new string?[Size, Size];

    private LetterGrid() { }

    public List<HiddenWord> Words { get; } = [];

    public string[][] Rows =>
        [
            .. Enumerable
                .Range(0, Size)
                .Select(row => Enumerable.Range(0, Size).Select(column => cells[column, row]!).ToArray()),
        ];

    /// <summary>Hides the words in a new grid. Returns null if they don't fit.</summary>
    /// <param name="directions">Number of directions to use. The more, the harder the grid.</param>
    /// <param name="letters">Letters for the remaining cells.</param>
    public static LetterGrid? Create(
        IReadOnlyList<string> words,
        int directions,
        IReadOnlyList<string> letters,
        Random random
    )
    {
        var split = words.Select(LevelFile.Split).OrderByDescending(static word => word.Count).ToList();
        for (var attempt = 0; attempt < MaxTries; attempt++)
        {
            var grid = new LetterGrid();
            if (!split.All(word => grid.Hide(word, directions, random)))
            {
                continue;
            }

            for (var cell = 0; cell < Size * Size; cell++)
            {
                grid.cells[cell % Size, cell / Size] ??= letters[random.Next(letters.Count)];
            }

            if (grid.FindAll(words))
            {
                return grid;
            }
        }

        return null;
    }

    /// <summary>Finds the words in a grid. Returns null unless each of them is there exactly once.</summary>
    public static LetterGrid? Find(IEnumerable<string> words, IReadOnlyList<IReadOnlyList<string>> rows)
    {
        var grid = new LetterGrid();
        for (var cell = 0; cell < Size * Size; cell++)
        {
            grid.cells[cell % Size, cell / Size] = rows[cell / Size][cell % Size];
        }

        return grid.FindAll(words) ? grid : null;
    }

    /// <summary>
    /// Returns the letters around each hidden word, in every length that fits into the grid, with the word itself. If
    /// one of these texts is a word too, players could mark it instead.
    /// </summary>
    public IEnumerable<IReadOnlyList<string>> LongerTexts()
    {
        foreach (var word in Words)
        {
            var length = Math.Max(Math.Abs(word.To.Column - word.From.Column), Math.Abs(word.To.Row - word.From.Row));
            var dx = Math.Sign(word.To.Column - word.From.Column);
            var dy = Math.Sign(word.To.Row - word.From.Row);
            for (var start = 0; IsInGrid(word.From, start); start--)
            {
                for (var end = length; IsInGrid(word.From, end); end++)
                {
                    if (end - start > length)
                    {
                        yield return [.. Enumerable.Range(start, end - start + 1).Select(step => At(word.From, step))];
                    }
                }
            }

            bool IsInGrid(Cell from, int step) =>
                from.Column + dx * step is >= 0 and < Size && from.Row + dy * step is >= 0 and < Size;

            string At(Cell from, int step) => cells[from.Column + dx * step, from.Row + dy * step]!;
        }
    }

    /// <summary>
    /// Places a word at a random position where each of its cells is empty or already contains the right letter.
    /// </summary>
    private bool Hide(IReadOnlyList<string> letters, int directions, Random random)
    {
        for (var attempt = 0; attempt < MaxTriesPerWord; attempt++)
        {
            var (dx, dy) = Directions[random.Next(directions)];
            var length = letters.Count - 1;
            var x = random.Next(Size - dx * length);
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
    /// Finds the positions of the words. Returns whether each of them occurs exactly once, even if players ignore
    /// accents.
    /// </summary>
    private bool FindAll(IEnumerable<string> words)
    {
        Words.Clear();
        foreach (var word in words)
        {
            var found = Occurrences(LevelFile.Split(LetterText.RemoveAccents(word))).Take(2).ToList();
            if (found.Count != 1)
            {
                return false;
            }

            Words.Add(new(word, found[0].From, found[0].To));
        }

        return true;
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
                && LetterText.RemoveAccents(cells[x, y]!) == letter.Item
            );
}

internal sealed record HiddenWord(string Text, Cell From, Cell To);

internal readonly record struct Cell(int Column, int Row);
