namespace Lexora.GameMaker;

/// <summary>
/// Creates the puzzles of all mini-game levels in one language. The same files always result in the same puzzles.
/// </summary>
internal sealed class Puzzles(LevelFile levels)
{
    private const int WordSearchWords = 6;
    private const int Pairs = 10;
    private const int MissingLetterRounds = 8;
    private const int WrongLetters = 3;
    private const int AnagramWords = 4;
    private const int MinAnagramLetters = 3;
    private const int MaxAnagramLetters = 8;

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
            "word-search" => CreateWordSearch(WordList.Parse(level)),
            "pairs" => CreatePairs(LevelFile.SplitList(level)),
            "missing-letter" => CreateMissingLetter([.. Gap.ParseAll(level)], random),
            "anagram" => CreateAnagram(WordList.Parse(level), random),
            _ => throw new FormatException("There is no such mini-game"),
        };
    }

    private static void RequireCount(int expected, int actual, string things)
    {
        if (actual != expected)
        {
            throw new FormatException($"Expected {expected} {things}, but there are {actual}");
        }
    }

    private object CreateWordSearch(WordList list)
    {
        RequireCount(WordSearchWords, list.Words.Count, "words");
        var grid = grids.Find(list)
            ?? throw new FormatException(
                $"{list.Category} has no grid with its words. To create it, run: dotnet run --project tools/GameMaker prepare content"
            );
        return new
        {
            category = list.Category,
            grid = grid.Rows,
            words = grid.Words.Select(static word => new
            {
                text = word.Text,
                from = Position(word.From),
                to = Position(word.To),
            }),
        };

        static object Position(Cell cell) => new { column = cell.Column, row = cell.Row };
    }

    private static object CreatePairs(string[] pairs)
    {
        RequireCount(Pairs, pairs.Select(static pair => pair.Split(' ')[0]).Distinct().Count(), "different pictures");
        return new
        {
            pairs = pairs.Select(static pair =>
                pair.Split(' ', 2) is [var emoji, var text]
                    ? new { text, emoji }
                    : throw new FormatException($"The picture has no word: \"{pair}\"")
            ),
        };
    }

    private static object CreateMissingLetter(IReadOnlyList<Gap> gaps, Random random)
    {
        RequireCount(MissingLetterRounds, gaps.Count, "words");
        return new { rounds = gaps.Select(gap => CreateRound(gap, random)) };
    }

    private static object CreateRound(Gap gap, Random random)
    {
        string[] choices = [gap.Letters[gap.Index], .. gap.WrongLetters];
        RequireCount(WrongLetters + 1, choices.Distinct().Count(), $"different letters for {gap.Emoji}");
        random.Shuffle(choices);
        return new
        {
            emoji = gap.Emoji,
            letters = gap.Letters,
            gap = gap.Index,
            choices,
        };
    }

    private static object CreateAnagram(WordList list, Random random)
    {
        RequireCount(AnagramWords, list.Words.Count, "words");
        return new { category = list.Category, words = list.Words.Select(word => CreateWord(word, random)) };
    }

    private static object CreateWord(string word, Random random)
    {
        var letters = LevelFile.Split(word);
        if (letters.Count is < MinAnagramLetters or > MaxAnagramLetters || letters.Distinct().Count() == 1)
        {
            throw new FormatException($"{word} isn't suitable for an anagram");
        }

        return new
        {
            text = word,
            letters,
            scrambled = Scramble(letters, random),
        };
    }

    private static string[] Scramble(IReadOnlyList<string> letters, Random random)
    {
        var scrambled = letters.ToArray();
        do
        {
            random.Shuffle(scrambled);
        } while (scrambled.SequenceEqual(letters));
        return scrambled;
    }
}
