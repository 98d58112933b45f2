namespace Lexora.GameMaker;

/// <summary>
/// Creates the puzzles of all mini-game levels in one language. The same files always result in the same puzzles.
/// </summary>
internal sealed class Puzzles(LevelFile levels)
{
    private const int WordSearchWords = 6;
    private const int MinPairs = 6;
    private const int MaxPairs = 10;
    private const int MinMissingLetters = 4;
    private const int MaxMissingLetters = 8;
    private const int WrongLetters = 3;
    private const int AnagramWords = 4;
    private const int MinAnagramLetters = 3;
    private const int MaxAnagramLetters = 8;

    /// <summary>Number of orders to choose from for the letters of an anagram.</summary>
    private const int OrdersToTry = 200;

    private readonly GridFile grids = new(levels);

    public LevelFile Levels => levels;

    /// <summary>Creates the data of a level for its page.</summary>
    /// <exception cref="FormatException">The level is missing or can't be played.</exception>
    public object Create(string game, int number)
    {
        if (levels.LevelsOf(game).ElementAtOrDefault(number - 1) is not { } level)
        {
            throw new FormatException("The level is missing");
        }

        var random = new Random(game.Length * 1000 + number);
        return game switch
        {
            "word-search" => CreateWordSearch(WordList.Parse(level.Text), number),
            "pairs" => CreatePairs(level),
            "missing-letter" => CreateMissingLetter(GapList.Parse(level), random),
            "anagram" => CreateAnagram(level, random),
            _ => throw new FormatException("There is no such mini-game"),
        };
    }

    private static void RequireCount(int expected, int actual, string things) =>
        RequireCount(expected, expected, actual, things);

    private static void RequireCount(int min, int max, int actual, string things)
    {
        if (actual < min || actual > max)
        {
            throw new FormatException(
                $"Expected {(min == max ? $"{min}" : $"{min} to {max}")} {things}, but there are {actual}"
            );
        }
    }

    private object CreateWordSearch(WordList list, int number)
    {
        RequireCount(WordSearchWords, list.Words.Count, "words");
        var grid = grids.Find(list)
            ?? throw new FormatException(
                $"{list.Category} has no grid with its words. To create it, run: dotnet run --project tools/GameMaker prepare content"
            );
        var riddles = list.GetRiddles(number).ToList();
        return new
        {
            category = list.Category,
            grid = grid.Rows,
            words = grid.Words.Select(word => new
            {
                text = word.Text,
                isRiddle = riddles.Contains(word.Text),
                from = Position(word.From),
                to = Position(word.To),
            }),
            lastWords = list.LastWords,
            lastLetters = grid.LastLetters.Select(Position),
        };

        static object Position(Cell cell) => new { column = cell.Column, row = cell.Row };
    }

    private static object CreatePairs(Level level)
    {
        var pairs = LevelFile.SplitList(level.Text).Select(PicturePair.Parse).ToList();
        var pictures = pairs.SelectMany(static pair => pair.Pictures).ToList();
        RequireCount(MinPairs, MaxPairs, pairs.Count, "pairs");
        RequireCount(pictures.Count, pictures.Distinct().Count(), "different pictures");

        return new
        {
            pairs = pairs.Select(static pair => new
            {
                text = pair.Word,
                firstLetter = Spelling.Split(pair.Word)[0],
                pictures = pair.Pictures,
            }),
            others = level
                .OtherWords.Where(static word => word.Contains('+', StringComparison.Ordinal))
                .Select(PicturePair.Parse)
                .Select(static pair => new { text = pair.Word, pictures = pair.Pictures }),
        };
    }

    private static object CreateMissingLetter(GapList list, Random random)
    {
        RequireCount(MinMissingLetters, MaxMissingLetters, list.Gaps.Count, "words");
        return new
        {
            riddle = list.Riddle,
            answer = list.Answer,
            list.NeedsRiddle,
            list.ShowsPictures,
            rounds = list
                .Gaps.Select((gap, place) => CreateRound(gap, place, random))
                // Every second letter of the answer comes first, so that it takes longer to guess.
                .OrderBy(round => list.Riddle == null ? 0 : round.Place % 2),
        };
    }

    private static MissingLetterRound CreateRound(Gap gap, int place, Random random)
    {
        string[] choices = [gap.Letters[gap.Index], .. gap.WrongLetters];
        RequireCount(WrongLetters + 1, choices.Distinct().Count(), $"different letters for {gap.Emoji}");
        random.Shuffle(choices);
        return new(gap.Emoji, gap.Letters, gap.Index, place, choices);
    }

    private object CreateAnagram(Level level, Random random)
    {
        var list = WordList.Parse(level.Text);
        RequireCount(AnagramWords, list.Words.Count, "words");
        return new
        {
            category = list.Category,
            words = list.Words.Select(Anagram.Parse).Select(anagram => CreateWord(anagram, random)),
            others = level.OtherWords.Select(word => new { text = word, letters = Split(word) }),
        };
    }

    private object CreateWord(Anagram anagram, Random random)
    {
        var (word, shown) = anagram;
        var letters = Split(word);
        if (letters.Count is < MinAnagramLetters or > MaxAnagramLetters || letters.Distinct().Count() == 1)
        {
            throw new FormatException($"{word} isn't suitable for an anagram");
        }

        var scrambled = shown == null ? Scramble(letters, random) : Split(shown);
        if (!scrambled.Order().SequenceEqual(letters.Order()) || scrambled.SequenceEqual(letters))
        {
            throw new FormatException($"{shown} doesn't have the letters of {word} in another order");
        }

        return new
        {
            text = word,
            shown,
            letters,
            scrambled,
        };
    }

    private IReadOnlyList<string> Split(string word) => Spelling.SplitIntoTiles(word, levels.Language);

    /// <summary>Returns the letters in the order that tells the least about the word.</summary>
    internal static string[] Scramble(IReadOnlyList<string> letters, Random random)
    {
        return Enumerable
            .Range(0, OrdersToTry)
            .Select(_ =>
            {
                var order = letters.ToArray();
                random.Shuffle(order);
                return order;
            })
            .MinBy(CountClues)!;

        // Counts the letters that are in their place or still follow the same letter.
        int CountClues(string[] order) =>
            order.Zip(letters).Count(static pair => pair.First == pair.Second)
            + order.Zip(order.Skip(1)).Intersect(letters.Zip(letters.Skip(1))).Count();
    }
}

/// <summary>A word of a missing-letter level.</summary>
/// <param name="Gap">The position of the missing letter in the word.</param>
/// <param name="Place">The position of the missing letter in the answer to the level's riddle.</param>
internal sealed record MissingLetterRound(
    string Emoji,
    IReadOnlyList<string> Letters,
    int Gap,
    int Place,
    IReadOnlyList<string> Choices
);
