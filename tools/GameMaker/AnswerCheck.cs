namespace Lexora.GameMaker;

/// <summary>Checks with the words that players may know that every step of a mini-game has only one answer.</summary>
internal sealed class AnswerCheck(LevelFile levels, GridFile grids, string wordFolder)
{
    /// <summary>Number of grids to try for each word search.</summary>
    private const int GridsToTry = 200;

    /// <summary>Number of letters to replace in a grid that contains unwanted words.</summary>
    private const int MaxChanges = 200;

    /// <summary>
    /// The weight of an offensive word. Other unwanted words have a weight of 1, so a grid without offensive words is
    /// always preferred.
    /// </summary>
    private const int OffensiveWordWeight = 1000;

    private readonly SpellingDictionary dictionary = new(levels.Language, wordFolder);
    private readonly PictureNames names = new(levels.Language);
    private readonly OffensiveWords offensiveWords = new(levels.Language);

    /// <summary>Whether the system has the dictionary of a language and the names of pictures.</summary>
    public static bool IsPossible(string language) =>
        SpellingDictionary.IsInstalled(language) && PictureNames.AreInstalled;

    /// <summary>Returns an error for each second answer.</summary>
    public List<string> FindErrors() =>
        [
            .. from error in levels
                .LevelsOf("word-search")
                .SelectMany(CheckWordSearch)
                .Concat(levels.LevelsOf("pairs").SelectMany(CheckPairs))
                .Concat(levels.LevelsOf("missing-letter").SelectMany(CheckGaps))
                .Concat(levels.LevelsOf("anagram").SelectMany(CheckAnagrams))
            select $"{levels.Path}: {error}",
        ];

    /// <summary>Returns the words that the dictionary doesn't contain. They may be misspelled.</summary>
    public List<string> FindUnknownWords()
    {
        var gapLists = levels.LevelsOf("missing-letter").Select(GapList.Parse).ToList();
        return
        [
            .. from letters in levels
                .LevelsOf("word-search")
                .SelectMany(static level => WordList.Parse(level.Text).Words)
                .Concat(
                    ParseAnagrams()
                        .SelectMany(static anagram => (string?[])[anagram.Shown, anagram.Word])
                        .OfType<string>()
                )
                .Select(Spelling.Split)
                .Concat(gapLists.Where(static list => list.Riddle != null).Select(static list => list.Answer))
                .Concat(gapLists.SelectMany(static list => list.Gaps).Select(static gap => gap.Letters))
            where !dictionary.Find(letters).Any()
            select string.Concat(letters),
        ];
    }

    /// <summary>Returns the pictures of missing-letter levels that may show something else than their word.</summary>
    public List<string> FindUnclearPictures() =>
        [
            .. from gap in levels.LevelsOf("missing-letter").SelectMany(static level => GapList.Parse(level).Gaps)
            let word = string.Concat(gap.Letters)
            let others = names.NamesOf(gap.Emoji).ToList()
            where others.Count > 0 && !others.Exists(name => name.Contains(word, StringComparison.Ordinal))
            select $"{gap.Emoji} {word} ({string.Join(", ", others.Take(3))})",
        ];

    /// <summary>Returns the levels with fewer pairs or letters than the level before.</summary>
    public List<string> FindEasierLevels()
    {
        return
        [
            .. FindIn("pairs", static word => 1),
            .. FindIn("anagram", word => Split(Anagram.Parse(word).Word).Count),
        ];

        IEnumerable<string> FindIn(string game, Func<string, int> getSize)
        {
            var sizes = levels
                .LevelsOf(game)
                .Select(level => (Level: level, Size: LevelFile.SplitList(level.Text.Split(": ")[^1]).Sum(getSize)));
            return from pair in sizes.Zip(sizes.Skip(1))
                where pair.Second.Size < pair.First.Size
                select pair.Second.Level.Name;
        }
    }

    /// <summary>
    /// Creates the grids of new and changed word searches, and replaces grids that contain offensive or other words.
    /// </summary>
    public void CreateGrids()
    {
        string[] letters =
        [
            .. levels
                .LevelsOf("word-search")
                .SelectMany(static level => WordList.Parse(level.Text).Words)
                .SelectMany(Spelling.Split),
        ];
        grids.Save([
            .. from level in levels.LevelsOf("word-search")
            let grid = CreateGrid(level, letters)
            where grid != null
            select (WordList.Parse(level.Text).Category, grid),
        ]);
    }

    /// <summary>
    /// Returns the present grid if it is still suitable, so that it only changes if it has to. If each grid contains
    /// unwanted words, returns one with the fewest of them.
    /// </summary>
    private LetterGrid? CreateGrid(Level level, string[] letters)
    {
        var list = WordList.Parse(level.Text);
        var random = new Random(level.Number);
        var best = (Grid: (LetterGrid?)null, Faults: int.MaxValue);
        var candidates = Enumerable
            .Range(0, GridsToTry)
            .Select(_ => LetterGrid.Create(list, level.Number, letters, random))
            .Prepend(grids.Find(list))
            .OfType<LetterGrid>()
            .Where(grid => grid.IsSuitableFor(level.Number));
        foreach (var candidate in candidates)
        {
            var grid = RemoveUnwantedWords(candidate);
            if (grid.Faults < best.Faults)
            {
                best = grid;
            }

            if (best.Faults == 0)
            {
                break;
            }
        }

        return best.Grid;

        // Changes a letter of an unwanted word as long as this doesn't result in more of them.
        (LetterGrid Grid, int Faults) RemoveUnwantedWords(LetterGrid grid)
        {
            var unwanted = FindUnwantedWords(grid);
            for (var change = 0; change < MaxChanges && unwanted.Count > 0; change++)
            {
                if (grid.Change(unwanted[random.Next(unwanted.Count)].Cells, list, letters, random) is { } changed)
                {
                    var remaining = FindUnwantedWords(changed);
                    if (CountFaults(remaining) <= CountFaults(unwanted))
                    {
                        grid = changed;
                        unwanted = remaining;
                    }
                }
            }

            return (grid, CountFaults(unwanted));
        }

        List<(IReadOnlyList<Cell> Cells, int Weight)> FindUnwantedWords(LetterGrid grid) =>
            [
                .. grid.FindOffensiveTexts(offensiveWords).Select(static cells => (cells, OffensiveWordWeight)),
                .. FindOtherWords(grid, level).Select(static other => (other.Cells, 1)),
            ];

        static int CountFaults(List<(IReadOnlyList<Cell> Cells, int Weight)> unwanted) =>
            unwanted.Sum(static word => word.Weight);
    }

    private IEnumerable<(IReadOnlyList<Cell> Cells, string Word)> FindOtherWords(LetterGrid grid, Level level) =>
        from cells in grid.FindOtherTexts([.. WordList.Parse(level.Text).GetRiddles(level.Number)])
        from word in dictionary.Find(grid.Read(cells)).Take(1)
        where !IsListed(level, word)
        select (cells, word);

    private IEnumerable<string> CheckWordSearch(Level level) =>
        grids.Find(WordList.Parse(level.Text)) is { } grid && grid.IsSuitableFor(level.Number)
            ?
            [
                .. ListWords(
                    level,
                    "has other words in its grid",
                    FindOtherWords(grid, level).Select(static other => other.Word)
                ),
                .. from cells in grid.FindOffensiveTexts(offensiveWords)
                select $"{level.Name} has an offensive word in its grid: {string.Concat(grid.Read(cells))}",
            ]
            : [$"{level.Name} needs shorter words, or fewer of them in the same direction"];

    private IEnumerable<string> CheckPairs(Level level)
    {
        var pairs = LevelFile.SplitList(level.Text).Select(PicturePair.Parse).ToList();
        var pictures = pairs.SelectMany(static pair => pair.Pictures).ToList();
        return ListWords(
            level,
            "has other pairs",
            from first in pictures
            from second in pictures
            where
                first != second
                && !pairs.Exists(pair => pair.Pictures.Contains(first) && pair.Pictures.Contains(second))
            from parts in names.Combine(first, second)
            from word in dictionary.FindCompound(parts)
            select $"{first}+{second} {word}"
        );
    }

    private IEnumerable<string> CheckGaps(Level level)
    {
        var list = GapList.Parse(level);
        var choices = (
            from gap in list.Gaps
            from letter in gap.WrongLetters
            select (Gap: gap, Letter: letter, Letters: gap.With(letter))
        ).ToList();
        if (list.NeedsRiddle)
        {
            return
            [
                .. ListWords(
                    level,
                    "has letters that result in no word",
                    from choice in choices
                    where !dictionary.Find(choice.Letters).Any()
                    select string.Concat(choice.Letters)
                ),
                .. ListWords(
                    level,
                    "has other answers",
                    FindAnswers(list).Where(answer => !answer.SequenceEqual(list.Answer)).SelectMany(dictionary.Find)
                ),
            ];
        }

        return
        [
            .. ListWords(
                level,
                "has wrong letters that result in a word",
                choices.SelectMany(choice => dictionary.Find(choice.Letters))
            ),
            .. from choice in choices
            where Spelling.RemoveAccents(choice.Letter) == Spelling.RemoveAccents(choice.Gap.Letters[choice.Gap.Index])
            select $"The wrong letter {choice.Letter} in {string.Concat(choice.Gap.Letters)} differs only by its accent",
        ];
    }

    private IEnumerable<string> CheckAnagrams(Level level)
    {
        var list = WordList.Parse(level.Text);
        var searched = levels
            .LevelsOf("word-search")
            .SelectMany(static other => WordList.Parse(other.Text).Words)
            .ToHashSet();
        return
        [
            .. ListWords(
                level,
                "has other words with the same letters",
                list.Words.Select(Anagram.Parse).SelectMany(FindOthers)
            ),
            .. from anagram in list.Words.Select(Anagram.Parse)
            where searched.Contains(anagram.Word)
            select $"{anagram.Word} is in an anagram and in a word search",
        ];

        IEnumerable<string> FindOthers(Anagram anagram) =>
            from word in dictionary.FindAnagrams(anagram.Word)
            let tiles = Split(word)
            where !tiles.SequenceEqual(Split(anagram.Word)) && !tiles.SequenceEqual(Split(anagram.Shown ?? ""))
            select word;
    }

    /// <summary>Returns an error with all words that the level doesn't list as other words.</summary>
    private static IEnumerable<string> ListWords(Level level, string problem, IEnumerable<string> words)
    {
        var unlisted = words.Where(word => !IsListed(level, word)).DistinctBy(Spelling.RemoveAccents).ToList();
        return unlisted.Count == 0 ? [] : [$"{level.Name} {problem}: {string.Join(", ", unlisted)}"];
    }

    /// <summary>
    /// Whether a level lists a word as one of its other words, with or without its pictures. Accents don't matter, so that a
    /// word also stands for its other forms.
    /// </summary>
    private static bool IsListed(Level level, string word)
    {
        var plain = Spelling.RemoveAccents(word);
        return level
            .OtherWords.Select(Spelling.RemoveAccents)
            .Any(other => other == plain || plain.EndsWith($" {other}", StringComparison.Ordinal));
    }

    private IReadOnlyList<string> Split(string word) => Spelling.SplitIntoTiles(word, levels.Language);

    private IEnumerable<Anagram> ParseAnagrams() =>
        levels.LevelsOf("anagram").SelectMany(static level => WordList.Parse(level.Text).Words).Select(Anagram.Parse);

    /// <summary>Returns all combinations of letters that the player can choose in a missing-letter level.</summary>
    private static IEnumerable<string[]> FindAnswers(GapList list) =>
        list.Gaps.Aggregate(
            (IEnumerable<string[]>)
                [
                    [],
                ],
            static (answers, gap) =>
                from answer in answers
                from letter in gap.WrongLetters.Prepend(gap.Letters[gap.Index])
                select (string[])[.. answer, letter]
        );
}
