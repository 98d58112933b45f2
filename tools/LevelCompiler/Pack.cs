using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler;

/// <summary>The levels of one collection in one language.</summary>
/// <param name="Shortages">Descriptions of everything for which the language has too few words.</param>
internal sealed record Pack(
    Collection Collection,
    Language Language,
    IReadOnlyList<Level> Levels,
    IReadOnlyList<string> Shortages
)
{
    public string Name => $"{Collection.Folder}/{Language.Code}";

    /// <summary>
    /// Summary for the report: the number of levels, and everything for which the language has too few words.
    /// </summary>
    public string Size => string.Join("; ", Shortages.Prepend($"{Levels.Count} levels"));

    /// <summary>The levels that are shipped with the game. Players download the others.</summary>
    public IEnumerable<Level> Shipped =>
        Levels.Take(Collection == Collection.Main ? Language.Requests.Main : Levels.Count);

    /// <summary>Generates the levels of several languages in parallel.</summary>
    /// <param name="isRepairing">Whether to replace recorded rows that players would find repetitive.</param>
    public static List<Pack> MakeAll(IEnumerable<string> languageFolders, bool isRepairing = false)
    {
        try
        {
            return
            [
                .. languageFolders
                    .AsParallel()
                    .AsOrdered()
                    .Select(Language.Read)
                    .SelectMany(language => MakeAll(language, isRepairing)),
            ];
        }
        catch (AggregateException several) when (several.InnerExceptions.All(error => error is WordFileException))
        {
            throw new WordFileException(several.InnerExceptions.Select(error => error.Message));
        }
    }

    /// <summary>Plays all arrangements of the levels, and returns the rules that they break.</summary>
    public List<string> FindErrors()
    {
        new LevelCollectionSO { LevelCollectionData = new() { levels = [.. Levels] } }.ValidateCollection(
            out var errors
        );
        var levelErrors = Levels
            .AsParallel()
            .AsOrdered()
            .SelectMany(level =>
                LevelRules.FindViolations(level).Select(rule => $"{level} breaks the rule that {rule}")
            );
        var tutorialErrors =
            Collection == Collection.Main && Levels.Count > 0
                ? LevelRules.FindTutorialViolations(Levels).Select(rule => $"the levels break the rule that {rule}")
                : [];
        return [.. errors.Concat(levelErrors).Concat(tutorialErrors).Select(error => $"{Name}: error: {error}")];
    }

    /// <summary>
    /// Finds rows and misleading words that players would recognize from earlier levels. Generating the levels again
    /// replaces them if the language has enough words.
    /// </summary>
    public List<string> FindRepetitions() =>
        [.. new Repetitions(this).FindViolations().Select(repetition => $"{Name}: error: {repetition}")];

    /// <summary>Generates all levels of one language.</summary>
    public static List<Pack> MakeAll(Language language, bool isRepairing = false)
    {
        var taken = new HashSet<(int Number, string Category)>();
        CategoryPicker? events = null;
        var started = new List<(Collection Collection, List<Task<Level>> Levels, List<string> Shortages)>();
        foreach (
            var collection in Collection.All.Where(collection => collection.Event == null).Concat(Collection.Calendar)
        )
        {
            // Use the same picker for all events, so that their levels differ from each other.
            var picker =
                collection.Event == null
                    ? collection.CreatePicker(language, taken)
                    : events ??= collection.CreatePicker(language, taken);
            var shortages = new List<string>();
            started.Add((collection, collection.Start(language, picker, taken, shortages, isRepairing), shortages));
        }

        return
        [
            .. Collection
                .All.Join(started, collection => collection, pack => pack.Collection, (_, pack) => pack)
                .Select(pack => new Pack(
                    pack.Collection,
                    language,
                    [.. pack.Levels.Select(level => level.Result)],
                    pack.Shortages
                )),
        ];
    }
}
