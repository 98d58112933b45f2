using System.Diagnostics;
using System.Globalization;
using Lexora.LevelCompiler;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Words;

const string Usage = """
    LevelCompiler                                     plays all levels and tells what they are like
    LevelCompiler keep                                writes down how all levels are dealt: only changed words will change them
    LevelCompiler make CONTENT OUTPUT                 writes the levels of the languages whose words have changed
    LevelCompiler boards LANGUAGE [KIND [FROM [TO]]]  prints levels without their solutions, for a second reader
    LevelCompiler solutions LANGUAGE [KIND [FROM [TO]]]
    LANGUAGE is a folder of content/words, KIND is levels, emoji_levels, or a set of an event's, as season_levels/harvest-1.
    """;

try
{
    switch (args)
    {
        case []:
            return Check("content", Directory.GetDirectories("content/words"), tells: true) == null ? 1 : 0;
        case ["keep"]:
            return Keep("content/words") ? 0 : 1;
        case ["make", var content, var folder]:
            return Make(content, new(folder)) ? 0 : 1;
        case ["boards" or "solutions", var language, .. { Length: <= 3 } which]:
            Show(args[0] == "boards", Path.Combine("content/words", language), which);
            return 0;
        default:
            Console.Error.WriteLine(Usage);
            return 2;
    }
}
catch (WordFileException faults)
{
    Console.Error.WriteLine(faults.Message);
    return 1;
}

// The levels of the languages, or none when some are refused.
static List<Pack>? Check(string content, IEnumerable<string> languageFolders, bool tells)
{
    var watch = Stopwatch.StartNew();
    var packs = Pack.MakeAll(languageFolders.Order(StringComparer.Ordinal));
    var goals = Settings.Read(content, "DailyGoalsCollection");
    var refused = packs
        .AsParallel()
        .AsOrdered()
        .SelectMany(pack =>
            pack.FindErrors()
                .Concat(
                    pack.Collection != Collection.Main
                        ? []
                        : GoalRules
                            .FindViolations(goals, pack.Levels, pack.Language.Wishes.Main)
                            .Select(rule => $"{pack.Name}: error: {rule}")
                )
        )
        .ToList();
    foreach (
        var report in packs
            .AsParallel()
            .AsOrdered()
            .Select(pack => tells ? $"{new Report(pack, packs)}" : $"{pack.Name}: {pack.Size}")
    )
    {
        Console.WriteLine(report);
    }

    refused.ForEach(Console.Error.WriteLine);
    packs
        .GroupBy(pack => pack.Language)
        .AsParallel()
        .AsOrdered()
        .SelectMany(language =>
            Warnings.FindAll(language.Key, [.. language], Path.Combine(content, "words", language.Key.Code))
        )
        .ToList()
        .ForEach(Console.Error.WriteLine);
    Console.WriteLine($"{refused.Count} refused, all arrangements played, {watch.Elapsed.TotalSeconds:0.0} s");
    return refused.Count == 0 ? packs : null;
}

static bool Keep(string words)
{
    if (Check("content", Directory.GetDirectories(words), tells: false) is not { } packs)
    {
        return false;
    }

    foreach (var language in packs.GroupBy(pack => pack.Language.Code))
    {
        GeneratedLevels.Write(
            Path.Combine(words, language.Key),
            language.Select(pack => (pack.Collection, pack.Levels))
        );
    }

    return true;
}

static bool Make(string content, Output output)
{
    var languageFolders = Directory.GetDirectories(Path.Combine(content, "words"));
    if (
        Check(
            content,
            languageFolders.Where(words =>
                output.IsOlderThan(words, Path.Combine(content, "settings", "DailyGoalsCollection.json"))
            ),
            tells: false
        )
        is not { } packs
    )
    {
        return false;
    }

    output.RemoveAllBut(languageFolders.Select(Path.GetFileName));
    Parallel.ForEach(packs.GroupBy(pack => pack.Language), language => output.Write(language.Key, language));

    var spoken = Directory
        .GetFiles(Path.Combine(content, "texts"), "*.json")
        .Select(file => Path.GetFileNameWithoutExtension(file));
    output.WriteSettings([.. spoken.Order(StringComparer.Ordinal)]);
    return true;
}

static void Show(bool asBoards, string languageFolder, string[] which)
{
    var kind = which.ElementAtOrDefault(0) ?? "levels";
    var from = Number(1, 1);
    var to = Number(2, int.MaxValue);
    var pack = Pack.MakeAll([languageFolder]).First(pack => pack.Collection.Folder == kind);
    var emojis = Output.Pictures(pack.Language);
    foreach (var level in pack.Levels.Where(level => level.levelNumber >= from && level.levelNumber <= to))
    {
        Console.WriteLine(asBoards ? Print.Board(level, emojis) : Print.Solution(level));
    }

    int Number(int place, int otherwise) =>
        which.ElementAtOrDefault(place) is { } text ? int.Parse(text, CultureInfo.InvariantCulture) : otherwise;
}
