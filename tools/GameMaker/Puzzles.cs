namespace Lexora.GameMaker;

/// <summary>Chooses the words of each level, in one language. The same words always give the same levels.</summary>
internal sealed class Puzzles(WordPool pool, int variants)
{
    private const int HiddenWords = 6;
    private const int Pairs = 10;
    private const int Rounds = 8;
    private const int Choices = 4;
    private const int ScrambledWords = 4;

    /// <summary>What belongs to a level of a game; none when the language has too few words for it.</summary>
    public object? Make(string game, int number) =>
        game switch
        {
            "word-search" => Search(number),
            "pairs" => MakePairs(number),
            "missing-letter" => Missing(number),
            "anagram" => Anagram(number),
            _ => throw new ArgumentException($"Nobody knows the game {game}"),
        };

    private static Random CreateRandom(string game, int number) => new(game.Length * 1000 + number);

    private static List<GameWord> WordsOfLength(WordGroup group, int min, int max) =>
        [.. group.Words.Where(word => word.Letters.Count >= min && word.Letters.Count <= max)];

    /// <summary>The categories that have enough words of a length, dealt out so that no two games ask for the same one.</summary>
    private List<WordGroup> Groups(int words, int min, int max, int share) =>
        [
            .. pool
                .Categories.Where(group => WordsOfLength(group, min, max).Count >= words)
                .Where((_, place) => place % 2 == share),
        ];

    private object? Search(int number)
    {
        var random = CreateRandom("word-search", number);
        foreach (var group in Groups(HiddenWords, 2, 7, share: 0).Where((_, place) => place % variants == number - 1))
        {
            var words = WordsOfLength(group, 2, 7)
                .OrderByDescending(static word => word.Letters.Count > 2)
                .Take(HiddenWords)
                .ToList();
            if (LetterGrid.Make(words, pool, random) is { } grid)
            {
                return new
                {
                    category = group.Name,
                    grid = grid.Rows,
                    words = grid.Words.Select(static word => new
                    {
                        text = word.Text,
                        from = Place(word.From),
                        to = Place(word.To),
                    }),
                };
            }
        }

        return null;

        static object Place(Cell cell) => new { column = cell.Column, row = cell.Row };
    }

    private object? MakePairs(int number)
    {
        var words = BestKnownWords(2, 10).Where((_, place) => place % variants == number - 1).Take(Pairs).ToList();
        return words.Count < Pairs
            ? null
            : new { pairs = words.Select(static word => new { text = word.Text, emoji = word.Emoji }) };
    }

    private object? Missing(int number)
    {
        var random = CreateRandom("missing-letter", number);
        var words = BestKnownWords(3, 9)
            .Where((_, place) => place % variants == variants - number)
            .Take(3 * Rounds)
            .OrderBy(static word => word.Letters.Count)
            .ToList();

        // The words grow from round to round.
        return words.Count < Rounds
            ? null
            : new
            {
                rounds = Enumerable.Range(0, Rounds).Select(round => Gap(words[round * words.Count / Rounds], random)),
            };
    }

    /// <summary>Takes a letter out of a word, and offers it among others that make no word there.</summary>
    private object Gap(GameWord word, Random random)
    {
        var gap = 1 + random.Next(word.Letters.Count - 1);
        var choices = new List<string> { word.Letters[gap] };
        while (choices.Count < Choices)
        {
            var other = pool.AnyLetter(random);
            if (
                !choices.Contains(other)
                && !pool.IsWord(string.Concat(word.Letters.Select((letter, place) => place == gap ? other : letter)))
            )
            {
                choices.Add(other);
            }
        }

        var shuffled = choices.ToArray();
        random.Shuffle(shuffled);
        return new
        {
            emoji = word.Emoji,
            letters = word.Letters,
            gap,
            choices = shuffled,
        };
    }

    private object? Anagram(int number)
    {
        var groups = Groups(ScrambledWords, 3, 8, share: 1);
        if (groups.Count < variants)
        {
            return null;
        }

        var random = CreateRandom("anagram", number);
        var group = groups[(number - 1) * (groups.Count / variants)];
        return new
        {
            category = group.Name,
            words = WordsOfLength(group, 3, 8)
                .OrderBy(static word => word.Letters.Count < 4)
                .Take(ScrambledWords)
                .OrderBy(static word => word.Letters.Count)
                .Select(word => new
                {
                    text = word.Text,
                    letters = word.Letters,
                    scrambled = Scramble(word.Letters, random),
                }),
        };
    }

    private static string[] Scramble(IReadOnlyList<string> letters, Random random)
    {
        var muddled = letters.ToArray();
        do
        {
            random.Shuffle(muddled);
        } while (muddled.SequenceEqual(letters) && letters.Distinct().Count() > 1);
        return muddled;
    }

    /// <summary>The best known words, one of each category after the other, no picture twice.</summary>
    private IEnumerable<GameWord> BestKnownWords(int min, int max) =>
        pool
            .Categories.SelectMany(group =>
                WordsOfLength(group, min, max).Select(static (word, rank) => (Word: word, Rank: rank))
            )
            .OrderBy(static word => word.Rank)
            .Select(static word => word.Word)
            .DistinctBy(static word => word.Emoji)
            .DistinctBy(static word => word.Text);
}
