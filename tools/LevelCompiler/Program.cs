using System.Diagnostics;
using Lexora.LevelCompiler;
using Lexora.LevelCompiler.Words;

// Compiles the words of every language into the game's level collections. Without an output folder it only tells what it
// would write; with one it makes the languages whose words have changed.
var (contentFolder, outputFolder) = (args.ElementAtOrDefault(0) ?? "content", args.ElementAtOrDefault(1));
var (wordsFolder, textsFolder) = (Path.Combine(contentFolder, "words"), Path.Combine(contentFolder, "texts"));
if (!Directory.Exists(wordsFolder))
{
    Console.Error.WriteLine($"There is no folder {wordsFolder}. Usage: LevelCompiler [content folder] [output folder]");
    return 2;
}

try
{
    var watch = Stopwatch.StartNew();
    var output = outputFolder == null ? null : new Output(outputFolder);
    var packs = Pack.MakeAll(Directory.GetDirectories(wordsFolder).Where(folder => output?.IsOlderThan(folder) != false).Order(StringComparer.Ordinal));
    var refused = packs.SelectMany(pack => pack.Refusals()).ToList();
    packs.ForEach(pack => Console.WriteLine(pack.Describe()));
    refused.ForEach(Console.Error.WriteLine);
    Console.WriteLine($"{refused.Count} refused, all arrangements played, {watch.Elapsed.TotalSeconds:0.0} s");
    if (refused.Count > 0)
    {
        return 1;
    }

    foreach (var language in packs.GroupBy(pack => pack.Language))
    {
        output?.Write(language.Key, language);
    }

    output?.WriteSettings([.. Directory.GetFiles(textsFolder, "*.json").Order(StringComparer.Ordinal).Select(file => Path.GetFileNameWithoutExtension(file))]);
    return 0;
}
catch (WordFileException faults)
{
    Console.Error.WriteLine(faults.Message);
    return 1;
}
