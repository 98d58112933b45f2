namespace Lexora.GameMaker;

/// <summary>A square of letters with words in it, each just once. Columns count from where the language begins to read.</summary>
internal sealed class LetterGrid
{
    public const int Size = 8;

    private const int MaxTries = 4000;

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

    /// <summary>None when they don't fit.</summary>
    public static LetterGrid? Make(IReadOnlyList<GameWord> words, WordPool pool, Random random)
    {
        for (var tries = 0; tries < MaxTries; tries++)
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

    private bool Hide(GameWord word, Random random)
    {
        for (var tries = 0; tries < 60; tries++)
        {
            var way = Directions[random.Next(Directions.Length)];
            var reach = word.Letters.Count - 1;
            var (x, y) = (random.Next(Size - way.X * reach), random.Next(Size - way.Y * reach));
            if (
                word
                    .Letters.Index()
                    .All(letter =>
                        cells[x + way.X * letter.Index, y + way.Y * letter.Index] is var cell
                        && (cell == null || cell == letter.Item)
                    )
            )
            {
                foreach (var (place, letter) in word.Letters.Index())
                {
                    cells[x + way.X * place, y + way.Y * place] = letter;
                }

                Words.Add(new(word.Text, new(x, y), new(x + way.X * reach, y + way.Y * reach)));
                return true;
            }
        }

        return false;
    }

    private bool Fill(IReadOnlyList<GameWord> words, WordPool pool, Random random)
    {
        for (var cell = 0; cell < Size * Size; cell++)
        {
            cells[cell % Size, cell / Size] ??= pool.AnyLetter(random);
        }

        return words.All(word => Count(word.Letters) == 1);
    }

    /// <summary>How often a word stands there, in any direction.</summary>
    private int Count(IReadOnlyList<string> letters)
    {
        var count = 0;
        for (var cell = 0; cell < Size * Size; cell++)
        {
            for (var way = 0; way < 9; way++)
            {
                var (dx, dy) = (way % 3 - 1, way / 3 - 1);
                count +=
                    (dx, dy) != (0, 0)
                    && letters
                        .Index()
                        .All(letter =>
                            cell % Size + dx * letter.Index is >= 0 and < Size and var x
                            && cell / Size + dy * letter.Index is >= 0 and < Size and var y
                            && cells[x, y] == letter.Item
                        )
                        ? 1
                        : 0;
            }
        }

        return count;
    }
}

internal sealed record HiddenWord(string Text, Cell From, Cell To);

internal readonly record struct Cell(int Column, int Row);
