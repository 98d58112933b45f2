/*
 * Turns the command-line arguments into one of five commands and returns the exit code: 0 for
 * success, 1 for a failed check or a word file error, 2 for arguments that match no command.
 * Reporting, generating and making all go through Check, which builds the packs of the given
 * language folders, prints reports to the output and problems to the error stream, and returns the
 * packs only if they pass. Generate and Make write nothing unless they get these packs. Show skips
 * the checks and only prints levels.
 */
using System.Diagnostics;
using System.Globalization;
using Lexora.LevelCompiler;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Words;

const string Usage = """
    LevelCompiler [report [LANGUAGE ...]]             checks all levels and describes them
    LevelCompiler generate [LANGUAGE ...]             records the levels in levels.generated, where they stay until their words change
    LevelCompiler make CONTENT OUTPUT                 writes the levels of all languages whose words have changed, as the build does
    LevelCompiler boards LANGUAGE [KIND [FROM [TO]]]  prints boards without their solutions
    LevelCompiler solutions LANGUAGE [KIND [FROM [TO]]]
    LANGUAGE is a folder of content/words. KIND is levels, emoji_levels or a set of an event's levels, such as season_levels/harvest-1.
    """;
// Relative to the working directory, so all commands except make, which gets its content folder as
// an argument, must run where the content folder is.
const string Words = "content/words";

try
{
    switch (args)
    {
        case []:
            return Check("content", FindFolders([]), isDetailed: true) == null ? 1 : 0;
        case ["report", .. var languages]:
            return Check("content", FindFolders(languages), isDetailed: true) == null ? 1 : 0;
        case ["generate", .. var languages]:
            return Generate(FindFolders(languages)) ? 0 : 1;
        case ["make", var content, var folder]:
            return Make(content, new(folder)) ? 0 : 1;
        // The slice takes at most KIND, FROM and TO. A fourth value matches no case and ends at
        // the usage text.
        case ["boards" or "solutions", var language, .. { Length: <= 3 } range]:
            Show(args[0] == "boards", Path.Combine(Words, language), range);
            return 0;
        default:
            Console.Error.WriteLine(Usage);
            return 2;
    }
}
catch (WordFileException error)
{
    Console.Error.WriteLine(error.Message);
    return 1;
}

static IEnumerable<string> FindFolders(string[] languages) =>
    languages.Length == 0
        ? Directory.GetDirectories(Words)
        : languages.Select(language => Path.Combine(Words, language));

// Returns null if any level breaks a rule.
static List<Pack>? Check(
    string content,
    IEnumerable<string> languageFolders,
    bool isDetailed = false,
    bool isRepairing = false
)
{
    var watch = Stopwatch.StartNew();
    // Sorted by ordinal comparison, because the file system guarantees no order of folders and the
    // output should be the same on each machine.
    var packs = Pack.MakeAll(languageFolders.Order(StringComparer.Ordinal), isRepairing);
    var goals = Settings.Read(content, "DailyGoalsCollection");
    // The daily goals are checked only against the main collection. AsOrdered keeps the errors in
    // the order of the packs although they are found in parallel.
    var errors = packs
        .AsParallel()
        .AsOrdered()
        .SelectMany(pack =>
            pack.FindErrors()
                .Concat(
                    pack.Collection != Collection.Main
                        ? []
                        : GoalRules
                            .FindViolations(goals, pack.Levels, pack.Language.Requests.Main)
                            .Select(rule => $"{pack.Name}: error: {rule}")
                )
        )
        .ToList();
    foreach (
        var report in packs
            .AsParallel()
            .AsOrdered()
            .Select(pack =>
                isDetailed
                    ? $"{new Report(pack, packs.FindAll(other => other.Language == pack.Language))}"
                    : $"{pack.Name}: {pack.Size}"
            )
    )
    {
        Console.WriteLine(report);
    }

    var repetitions = FindRepetitions(content, packs, isRepairing);
    errors.Concat(repetitions).ToList().ForEach(Console.Error.WriteLine);
    // Warnings are only printed. They are not in the count below and don't affect the result.
    packs
        .GroupBy(pack => pack.Language)
        .AsParallel()
        .AsOrdered()
        .SelectMany(language =>
            Warnings.FindAll(language.Key, [.. language], Path.Combine(content, "words", language.Key.Code))
        )
        .ToList()
        .ForEach(Console.Error.WriteLine);
    // The count includes repetitions even when repairing, so generate can print a number above 0
    // and still succeed.
    Console.WriteLine($"{errors.Count + repetitions.Count} errors, {watch.Elapsed.TotalSeconds:0.0} s");

    // Record the levels even if some repetitions are left, so that the next run continues from there.
    return errors.Count == 0 && (isRepairing || repetitions.Count == 0) ? packs : null;
}

// Finds categories and words that levels repeat too soon, and what an editor has to add for more variety. By default,
// ignores languages whose levels have changed since they were recorded, because recording them again removes most
// repetitions.
static List<string> FindRepetitions(string content, List<Pack> packs, bool includesUnrecorded) =>
    [
        .. packs
            .GroupBy(pack => pack.Language)
            .Where(language =>
                includesUnrecorded
                || GeneratedLevels
                    .FindChanges(
                        Path.Combine(content, "words", language.Key.Code),
                        language.Select(pack => (pack.Collection, pack.Levels))
                    )
                    .Count == 0
            )
            .SelectMany(language =>
                language
                    .SelectMany(pack => pack.FindRepetitions())
                    .Concat(VarietyAims.FindMissing(language.Key, [.. language]))
            ),
    ];

static bool Generate(IEnumerable<string> languageFolders)
{
    // One error in any of the languages keeps all of them from being recorded.
    if (Check("content", languageFolders, isRepairing: true) is not { } packs)
    {
        return false;
    }

    foreach (var language in packs.GroupBy(pack => pack.Language.Code))
    {
        GeneratedLevels.Write(
            Path.Combine(Words, language.Key),
            language.Select(pack => (pack.Collection, pack.Levels))
        );
    }

    return true;
}

static bool Make(string content, Output output)
{
    var goals = Path.Combine(content, "settings", "DailyGoalsCollection.json");
    var languageFolders = Directory.GetDirectories(Path.Combine(content, "words"));
    // The goals file is compared too, because Check tests the levels against the goals: new goals
    // can break a rule although no word has changed.
    var changed = languageFolders.Where(folder => output.IsOlderThan(folder, goals));
    // If nothing has changed, an empty list passes, not null, so the cleanup and the settings
    // below still run.
    if (Check(content, changed) is not { } packs)
    {
        return false;
    }

    // Takes the folders of all languages, not just the changed ones. Otherwise the output of
    // unchanged languages would be missing from the list to keep.
    output.RemoveAllBut(languageFolders.Select(Path.GetFileName));
    // Languages are written at the same time, each by a single call with all its packs, so Write
    // must not depend on the order of languages.
    Parallel.ForEach(packs.GroupBy(pack => pack.Language), language => output.Write(language.Key, language));

    var gameLanguages = Directory
        .GetFiles(Path.Combine(content, "texts"), "*.json")
        .Select(file => Path.GetFileNameWithoutExtension(file));
    output.WriteSettings([.. gameLanguages.Order(StringComparer.Ordinal)]);
    return true;
}

static void Show(bool asBoards, string languageFolder, string[] range)
{
    var kind = range.ElementAtOrDefault(0) ?? "levels";
    var from = ReadNumber(1, defaultValue: 1);
    var to = ReadNumber(2, defaultValue: int.MaxValue);
    // KIND must equal the folder of a collection exactly, because First throws if there is no
    // match.
    var pack = Pack.MakeAll([languageFolder]).First(pack => pack.Collection.Folder == kind);
    var emojis = Output.FindEmojis(pack.Language);
    var categories = pack.Language.Categories.ToDictionary(category => category.Name);
    // Both ends are included: "levels 10 20" prints 11 level numbers, "levels 10" all from 10 on,
    // and "levels 20 10" none.
    foreach (var level in pack.Levels.Where(level => level.levelNumber >= from && level.levelNumber <= to))
    {
        Console.WriteLine(asBoards ? Print.Board(level, emojis) : Print.Solution(level, categories));
    }

    // Gives the default only for a missing argument. Text that isn't a whole number throws a
    // FormatException, which the catch above doesn't handle.
    int ReadNumber(int index, int defaultValue) =>
        range.ElementAtOrDefault(index) is { } text ? int.Parse(text, CultureInfo.InvariantCulture) : defaultValue;
}
