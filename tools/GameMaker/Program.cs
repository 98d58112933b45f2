using Lexora.GameMaker;

// GameMaker CONTENT OUTPUT [SOUNDS]
// Creates the archives of all mini-games in content/bonus-levels for the content host, with their words. With a folder of
// SOUNDS, also keeps the unpacked pages, which run in an ordinary browser.
//
// GameMaker prepare CONTENT [LANGUAGE]
// Creates the grids of new word searches, and checks with spelling dictionaries that no level has a second answer. Replaces
// grids with words from the lists in OffensiveWords.
//
// GameMaker anagrams CONTENT LANGUAGE
// Lists the words of the game that have the same letters as other words, as ideas for new levels.
List<string> errors = [];
switch (args)
{
    case ["prepare", var content, .. var selected]:
        foreach (var levels in ReadLevels(content))
        {
            if (selected.Length > 0 && !selected.Contains(levels.Language))
            {
                continue;
            }

            if (!AnswerCheck.IsPossible(levels.Language))
            {
                errors.Add(
                    $"Can't check {levels.Path}: install the dictionaries for the check in tools/scripts/setup.sh"
                );
                continue;
            }

            var check = new AnswerCheck(levels, new(levels), WordFolder(content, levels.Language));
            check.CreateGrids();
            errors.AddRange(check.FindErrors());
            PrintAdvice("Not in the dictionary, check the spelling", check.FindUnknownWords());
            PrintAdvice("Easier than the level before", check.FindEasierLevels());
            PrintAdvice("Pictures that may show something else", check.FindUnclearPictures());

            void PrintAdvice(string advice, List<string> findings)
            {
                if (findings.Count > 0)
                {
                    Console.WriteLine($"{levels.Path}: {advice}: {string.Join(", ", findings)}");
                }
            }
        }

        break;

    case ["anagrams", var content, var language]:
        foreach (var (word, others) in new SpellingDictionary(language, WordFolder(content, language)).ListAnagrams())
        {
            Console.WriteLine($"{word}: {string.Join(", ", others)}");
        }

        break;

    case [var content, var output, .. { Length: <= 1 } sounds]:
        var plan = GamePlan.Read(Path.Combine(content, "bonus-levels", "games.json"));
        var puzzles = ReadLevels(content).Select(static levels => new Puzzles(levels)).ToList();
        var folder = new LevelFolder(plan, puzzles, Path.Combine(content, "bonus-levels"));
        errors.AddRange(folder.CreateAll(output, sounds.FirstOrDefault()));
        plan.WriteCollections(output);
        break;

    default:
        Console.Error.WriteLine(
            "Usage: GameMaker CONTENT OUTPUT [SOUNDS] | GameMaker prepare CONTENT [LANGUAGE] | GameMaker anagrams CONTENT LANGUAGE"
        );
        return 2;
}

errors.ForEach(Console.Error.WriteLine);
return errors.Count == 0 ? 0 : 1;

static string WordFolder(string content, string language) => Path.Combine(content, "words", language);

static IReadOnlyList<LevelFile> ReadLevels(string content) =>
    [
        .. Directory
            .GetFiles(Path.Combine(content, "bonus-levels", "levels"), "*.txt")
            .Order(StringComparer.Ordinal)
            .Select(static path => new LevelFile(path)),
    ];
