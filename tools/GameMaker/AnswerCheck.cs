namespace Lexora.GameMaker;

/// <summary>Checks with a spelling dictionary that every step of a mini-game has only one answer.</summary>
internal static class AnswerCheck
{
    /// <summary>Number of grids to choose from for each word search.</summary>
    private const int GridsToTry = 200;

    /// <summary>Returns an error for each second answer.</summary>
    public static List<string> FindErrors(LevelFile levels, GridFile grids)
    {
        List<(LetterText Text, string Error)> texts =
        [
            .. from list in levels.Anagrams
            from word in list.Words
            select (new LetterText(LevelFile.Split(word), isAnyOrder: true), $"{word} has the same letters as"),
            .. from gap in levels.Gaps
            from letter in gap.WrongLetters
            select (new LetterText(gap.With(letter)), $"A wrong letter in {string.Concat(gap.Letters)} results in"),
            .. from list in levels.WordSearches
            from text in grids.Find(list)?.LongerTexts() ?? []
            select (new LetterText(text), $"The grid of {list.Category} has a longer word around a hidden one:"),
        ];
        SpellingDictionary.FindWords(levels.Language, texts.Select(static text => text.Text));
        return
        [
            .. from text in texts where text.Text.Word != null select $"{levels.Path}: {text.Error} {text.Text.Word}",
            .. from word in levels.Anagrams.SelectMany(static list => list.Words)
            where levels.WordSearches.Any(list => list.Words.Contains(word))
            select $"{levels.Path}: {word} is in an anagram and in a word search",
            .. from list in levels.WordSearches
            where grids.Find(list) == null
            select $"{levels.Path}: No grid fits {list.Category}. Try shorter words.",
            .. from gap in levels.Gaps
            from letter in gap.WrongLetters
            where LetterText.RemoveAccents(letter) == LetterText.RemoveAccents(gap.Letters[gap.Index])
            select $"{levels.Path}: The wrong letter {letter} in {string.Concat(gap.Letters)} differs only by its accent",
        ];
    }

    /// <summary>Returns the words that the dictionary doesn't contain. They may be misspelled.</summary>
    public static List<string> FindUnknownWords(LevelFile levels)
    {
        List<(string Word, LetterText Text)> words =
        [
            .. from letters in levels
                .WordSearches.Concat(levels.Anagrams)
                .SelectMany(static list => list.Words)
                .Select(LevelFile.Split)
                .Concat(levels.Gaps.Select(static gap => gap.Letters))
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
            // Later levels also hide words diagonally.
            var directions = 2 + index / 2;
            var random = new Random(index);
            return Enumerable
                .Range(0, GridsToTry)
                .Select(_ => LetterGrid.Create(list.Words, directions, letters, random))
                .TakeWhile(static grid => grid != null)
                .Prepend(grids.Find(list))
                .OfType<LetterGrid>()
                .Select(static grid => (grid, grid.LongerTexts().Select(static text => new LetterText(text)).ToList()));
        }
    }
}
