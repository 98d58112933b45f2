using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler;

/// <summary>The levels of one collection in one language.</summary>
/// <param name="Lacks">What the language has too few words for.</param>
internal sealed record Pack(
    Collection Collection,
    Language Language,
    IReadOnlyList<Level> Levels,
    IReadOnlyList<string> Lacks
)
{
    public string Name => $"{Collection.Folder}/{Language.Code}";

    /// <summary>How many levels it has, and what is missing.</summary>
    public string Size => string.Join("; ", Lacks.Prepend($"{Levels.Count} levels"));

    /// <summary>Those that every copy of the game has. The rest is downloaded.</summary>
    public IEnumerable<Level> Shipped =>
        Levels.Take(Collection == Collection.Main ? Language.Wishes.Main : Levels.Count);

    /// <summary>The packs of the given folders of words, made side by side.</summary>
    public static List<Pack> MakeAll(IEnumerable<string> languageFolders)
    {
        try
        {
            return [.. languageFolders.AsParallel().AsOrdered().Select(Language.Read).SelectMany(MakeAll)];
        }
        catch (AggregateException several) when (several.InnerExceptions.All(fault => fault is WordFileException))
        {
            throw new WordFileException(several.InnerExceptions.Select(fault => fault.Message));
        }
    }

    /// <summary>What the levels are refused for; all their arrangements are played to find it out.</summary>
    public List<string> FindErrors()
    {
        new LevelCollectionSO { LevelCollectionData = new() { levels = [.. Levels] } }.ValidateCollection(
            out var errors
        );
        var broken = Levels
            .AsParallel()
            .AsOrdered()
            .SelectMany(level =>
                LevelRules.FindViolations(level).Select(rule => $"{level} breaks the rule that {rule}")
            );
        var beginning =
            Collection == Collection.Main && Levels.Count > 0
                ? LevelRules.FindTutorialViolations(Levels).Select(rule => $"the levels break the rule that {rule}")
                : [];
        return [.. errors.Concat(broken).Concat(beginning).Select(error => $"{Name}: error: {error}")];
    }

    private static List<Pack> MakeAll(Language language)
    {
        var taken = new HashSet<(int Number, string Category)>();
        CategoryPicker? events = null;
        var started = new List<(Collection Collection, List<Task<Level>> Levels, List<string> Lacks)>();
        foreach (var collection in Collection.All)
        {
            // Who plays all events of a year finds that they differ.
            var picker =
                collection.Event == null
                    ? collection.PickerFor(language, taken)
                    : events ??= collection.PickerFor(language, taken);
            var lacks = new List<string>();
            started.Add((collection, collection.Start(language, picker, taken, lacks), lacks));
        }

        return started.ConvertAll(pack => new Pack(
            pack.Collection,
            language,
            pack.Levels.ConvertAll(level => level.Result),
            pack.Lacks
        ));
    }
}
