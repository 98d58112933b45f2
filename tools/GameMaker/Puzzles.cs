namespace Lexora.GameMaker;

/// <summary>
/// Creates the puzzles of all mini-game levels in one language. The same words always result in the same puzzles.
/// </summary>
internal sealed class Puzzles(WordPool pool, int variants)
{
    private const int WordSearchWords = 6;
    private const int Pairs = 10;
    private const int MissingLetterRounds = 8;
    private const int Choices = 4;
    private const int AnagramWords = 4;

    /// <summary>
    /// Creates the data of a level for its page. Returns null if the language has too few suitable words.
    /// </summary>
    public object? Create(string game, int number) =>
        game switch
        {
            "word-search" => CreateWordSearch(number),
            "pairs" => CreatePairs(number),
            "missing-letter" => CreateMissingLetter(number),
            "anagram" => CreateAnagram(number),
            _ => throw new ArgumentException($"There is no mini-game called '{game}'"),
        };

    private static Random CreateRandom(string game, int number) => new(game.Length * 1000 + number);

    private static List<GameWord> WordsOfLength(WordGroup group, int min, int max) =>
        [.. group.Words.Where(word => word.Letters.Count >= min && word.Letters.Count <= max)];

    /// <summary>
    /// Returns every second category that has enough words of the given length. Word searches and anagrams use
    /// different halves of the categories, to reduce repetition.
    /// </summary>
    private List<WordGroup> GetGroups(int words, int min, int max, int start) =>
        [
            .. pool
                .Categories.Where(group => WordsOfLength(group, min, max).Count >= words)
                .Where((_, index) => index % 2 == start),
        ];

    private object? CreateWordSearch(int number)
    {
        var random = CreateRandom("word-search", number);
        var groups = GetGroups(WordSearchWords, 2, 7, start: 0);
        foreach (var group in groups.Where((_, index) => index % variants == number - 1))
        {
            // Avoid words of two letters if there are enough others.
            var words = WordsOfLength(group, 2, 7)
                .OrderByDescending(static word => word.Letters.Count > 2)
                .Take(WordSearchWords)
                .ToList();
            if (LetterGrid.Create(words, pool, random) is { } grid)
            {
                return new
                {
                    category = group.Name,
                    grid = grid.Rows,
                    words = grid.Words.Select(static word => new
                    {
                        text = word.Text,
                        from = Position(word.From),
                        to = Position(word.To),
                    }),
                };
            }
        }

        return null;

        static object Position(Cell cell) => new { column = cell.Column, row = cell.Row };
    }

    private object? CreatePairs(int number)
    {
        var words = BestKnownWords(2, 10).Where((_, index) => index % variants == number - 1).Take(Pairs).ToList();
        return words.Count < Pairs
            ? null
            : new { pairs = words.Select(static word => new { text = word.Text, emoji = word.Emoji }) };
    }

    private object? CreateMissingLetter(int number)
    {
        var random = CreateRandom("missing-letter", number);
        var words = BestKnownWords(3, 9)
            .Where((_, index) => index % variants == variants - number)
            .Take(3 * MissingLetterRounds)
            .OrderBy(static word => word.Letters.Count)
            .ToList();
        if (words.Count < MissingLetterRounds)
        {
            return null;
        }

        // Use longer words in later rounds.
        return new
        {
            rounds = Enumerable
                .Range(0, MissingLetterRounds)
                .Select(round => CreateRound(words[round * words.Count / MissingLetterRounds], random)),
        };
    }

    /// <summary>
    /// Creates a round in which players choose the missing letter of a word. None of the wrong letters results in
    /// another word.
    /// </summary>
    private object CreateRound(GameWord word, Random random)
    {
        var gap = 1 + random.Next(word.Letters.Count - 1);
        var choices = new List<string> { word.Letters[gap] };
        while (choices.Count < Choices)
        {
            var other = pool.GetRandomLetter(random);
            if (
                !choices.Contains(other)
                && !pool.IsWord(string.Concat(word.Letters.Select((letter, index) => index == gap ? other : letter)))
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

    private object? CreateAnagram(int number)
    {
        var groups = GetGroups(AnagramWords, 3, 8, start: 1);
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
                .Take(AnagramWords)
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
        var scrambled = letters.ToArray();
        do
        {
            random.Shuffle(scrambled);
        } while (scrambled.SequenceEqual(letters) && letters.Distinct().Count() > 1);
        return scrambled;
    }

    /// <summary>
    /// Words with different emoji, sorted by how well known they are: first the best known word of each category, then
    /// the second one, and so on.
    /// </summary>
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
