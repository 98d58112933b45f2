namespace Lexora.GameMaker;

/// <summary>Checks with a spelling dictionary that every step of a mini-game has only one answer.</summary>
internal static class AnswerCheck
{
    /// <summary>Number of grids to choose from for each word search.</summary>
    private const int GridsToTry = 200;

    /// <summary>Returns an error for each second answer.</summary>
    public static List<string> FindErrors(LevelFile levels, GridFile grids)
    {
        var gaps = levels
            .GapLists.Where(static list => !list.NeedsRiddle)
            .SelectMany(static list => list.Gaps)
            .ToList();
        var choices = (
            from gap in levels.GapLists.Where(static list => list.NeedsRiddle).SelectMany(static list => list.Gaps)
            from letter in gap.WrongLetters
            select (Text: new LetterText(gap.With(letter)), Word: string.Concat(gap.With(letter)))
        ).ToList();
        List<(LetterText Text, string Error)> texts =
        [
            .. from anagram in levels.Anagrams
            let letters = LevelFile.Split(anagram.Word)
            select (
                new LetterText(letters, isAnyOrder: true, anagram.Shown),
                $"{anagram.Word} has the same letters as"
            ),
            .. from gap in gaps
            from letter in gap.WrongLetters
            select (new LetterText(gap.With(letter)), $"A wrong letter in {string.Concat(gap.Letters)} results in"),
            .. from list in levels.GapLists
            where list.NeedsRiddle
            from answer in FindAnswers(list).Where(answer => !answer.SequenceEqual(list.Answer))
            select (new LetterText([.. answer]), $"{list.Riddle} has another answer:"),
            .. from list in levels.WordSearches
            from text in grids.Find(list)?.LongerTexts() ?? []
            select (new LetterText(text), $"The grid of {list.Category} has a longer word around a hidden one:"),
        ];
        SpellingDictionary.FindWords(
            levels.Language,
            texts.Select(static text => text.Text).Concat(choices.Select(static choice => choice.Text))
        );
        return
        [
            .. from choice in choices where choice.Text.Word == null select $"{levels.Path}: {choice.Word} is no word",
            .. from text in texts where text.Text.Word != null select $"{levels.Path}: {text.Error} {text.Text.Word}",
            .. from anagram in levels.Anagrams
            where levels.WordSearches.Any(list => list.Words.Contains(anagram.Word))
            select $"{levels.Path}: {anagram.Word} is in an anagram and in a word search",
            .. from search in levels.WordSearches.Index()
            where grids.Find(search.Item)?.IsSuitableFor(search.Index + 1) != true
            select $"{levels.Path}: No grid fits {search.Item.Category}. Try shorter words.",
            .. from gap in gaps
            from letter in gap.WrongLetters
            where LetterText.RemoveAccents(letter) == LetterText.RemoveAccents(gap.Letters[gap.Index])
            select $"{levels.Path}: The wrong letter {letter} in {string.Concat(gap.Letters)} differs only by its accent",
        ];
    }

    /// <summary>Returns all combinations of letters that the player can choose in a missing-letter level.</summary>
    private static IEnumerable<IEnumerable<string>> FindAnswers(GapList list) =>
        list.Gaps.Aggregate(
            (IEnumerable<IEnumerable<string>>)
                [
                    [],
                ],
            static (answers, gap) =>
                from answer in answers
                from letter in gap.WrongLetters.Prepend(gap.Letters[gap.Index])
                select answer.Append(letter)
        );

    /// <summary>Returns the words that the dictionary doesn't contain. They may be misspelled.</summary>
    public static List<string> FindUnknownWords(LevelFile levels)
    {
        List<(string Word, LetterText Text)> words =
        [
            .. from letters in levels
                .WordSearches.SelectMany(static list => list.Words)
                .Concat(levels.Anagrams.Select(static anagram => anagram.Word))
                .Concat(levels.Anagrams.Select(static anagram => anagram.Shown).OfType<string>())
                .Select(LevelFile.Split)
                .Concat(levels.GapLists.Where(static list => list.Riddle != null).Select(static list => list.Answer))
                .Concat(levels.GapLists.SelectMany(static list => list.Gaps).Select(static gap => gap.Letters))
            select (string.Concat(letters), new LetterText(letters)),
        ];
        SpellingDictionary.FindWords(levels.Language, words.Select(static word => word.Text));
        return [.. from word in words where word.Text.Word == null select word.Word];
    }

    /// <summary>
    /// Creates the grids of new and changed word searches, and replaces grids with a longer word around a hidden one.
    /// </summary>
    public static void CreateGrids(LevelFile levels, GridFile grids)
    {
        string[] letters = [.. levels.WordSearches.SelectMany(static list => list.Words).SelectMany(LevelFile.Split)];
        var searches = levels
            .WordSearches.Select((list, index) => (list.Category, Candidates: CreateCandidates(list, index).ToList()))
            .ToList();
        SpellingDictionary.FindWords(
            levels.Language,
            searches.SelectMany(static search => search.Candidates).SelectMany(static candidate => candidate.Texts)
        );
        grids.Save(
            from search in searches
            let chosen = search.Candidates.Find(static candidate =>
                candidate.Texts.TrueForAll(text => text.Word == null)
            )
            where chosen.Grid != null
            select (search.Category, chosen.Grid)
        );

        // Returns the present grid first, so that it only changes if it has to.
        IEnumerable<(LetterGrid Grid, List<LetterText> Texts)> CreateCandidates(WordList list, int index)
        {
            var random = new Random(index);
            return Enumerable
                .Range(0, GridsToTry)
                .Select(_ => LetterGrid.Create(list, level: index + 1, letters, random))
                .TakeWhile(static grid => grid != null)
                .Prepend(grids.Find(list))
                .OfType<LetterGrid>()
                .Where(grid => grid.IsSuitableFor(index + 1))
                .Select(static grid => (grid, grid.LongerTexts().Select(static text => new LetterText(text)).ToList()));
        }
    }
}
