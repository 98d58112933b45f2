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

    private static readonly (int X, int Y)[] Directions = [(1, 0), (0, 1), (1, 1)];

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
    public static LetterGrid? Create(IReadOnlyList<GameWord> words, WordPool pool, Random random)
    {
        for (var attempt = 0; attempt < MaxTries; attempt++)
        {
            var grid = new LetterGrid();
            if (
                words.OrderByDescending(static word => word.Letters.Count).All(word => grid.Hide(word, random))
                && grid.Fill(words, pool, random)
            )
            {
                return grid;
            }
        }

        return null;
    }

    /// <summary>
    /// Places a word at a random position where each of its cells is empty or already contains the right letter.
    /// </summary>
    private bool Hide(GameWord word, Random random)
    {
        for (var attempt = 0; attempt < MaxTriesPerWord; attempt++)
        {
            var (dx, dy) = Directions[random.Next(Directions.Length)];
            var length = word.Letters.Count - 1;
            var x = random.Next(Size - dx * length);
            var y = random.Next(Size - dy * length);
            if (
                word
                    .Letters.Index()
                    .All(letter =>
                        cells[x + dx * letter.Index, y + dy * letter.Index] is var cell
                        && (cell == null || cell == letter.Item)
                    )
            )
            {
                foreach (var (index, letter) in word.Letters.Index())
                {
                    cells[x + dx * index, y + dy * index] = letter;
                }

                Words.Add(new(word.Text, new(x, y), new(x + dx * length, y + dy * length)));
                return true;
            }
        }

        return false;
    }

    /// <summary>Fills the empty cells with random letters. Returns whether each word still occurs only once.</summary>
    private bool Fill(IReadOnlyList<GameWord> words, WordPool pool, Random random)
    {
        for (var cell = 0; cell < Size * Size; cell++)
        {
            cells[cell % Size, cell / Size] ??= pool.GetRandomLetter(random);
        }

        return words.All(word => Count(word.Letters) == 1);
    }

    /// <summary>Counts how often a word occurs in any of the eight directions.</summary>
    private int Count(IReadOnlyList<string> letters)
    {
        var count = 0;
        for (var cell = 0; cell < Size * Size; cell++)
        {
            for (var dx = -1; dx <= 1; dx++)
            {
                for (var dy = -1; dy <= 1; dy++)
                {
                    if ((dx, dy) != (0, 0) && StartsAt(cell % Size, cell / Size, dx, dy, letters))
                    {
                        count++;
                    }
                }
            }
        }

        return count;
    }

    private bool StartsAt(int column, int row, int dx, int dy, IReadOnlyList<string> letters) =>
        letters
            .Index()
            .All(letter =>
                column + dx * letter.Index is >= 0 and < Size and var x
                && row + dy * letter.Index is >= 0 and < Size and var y
                && cells[x, y] == letter.Item
            );
}

internal sealed record HiddenWord(string Text, Cell From, Cell To);

internal readonly record struct Cell(int Column, int Row);
