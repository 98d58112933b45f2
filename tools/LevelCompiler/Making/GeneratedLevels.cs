using System.Globalization;
using System.Text.RegularExpressions;
using Lexora.Gameplay.Models;
using Lexora.LevelCompiler.Words;

namespace Lexora.LevelCompiler.Making;

/// <summary>
/// The file that records the generated levels of a language, so that a changed word only changes the levels that
/// contain it. A line has the form <c>levels 12: CATEGORY = WORD, WORD, WORD, WORD | CATEGORY = ...</c>
/// </summary>
internal static partial class GeneratedLevels
{
    private const string Name = "levels.generated";

    /// <summary>
    /// Reads the <c>levels.generated</c> of a language. Leaves out categories and words that don't exist anymore.
    /// </summary>
    public static Dictionary<(string Collection, int Number), LevelContent> Read(
        string folder,
        IEnumerable<Category> categories
    )
    {
        var file = Path.Combine(folder, Name);
        var byName = categories.ToDictionary(category => category.Name);
        var levels = new Dictionary<(string, int), LevelContent>();
        foreach (var (index, text) in File.Exists(file) ? File.ReadLines(file).Index() : [])
        {
            var line = Line.Match(text);
            if (
                !line.Success
                || !levels.TryAdd(
                    (
                        line.Groups["collection"].Value,
                        int.Parse(line.Groups["number"].Value, CultureInfo.InvariantCulture)
                    ),
                    new(
                        [
                            .. line.Groups["name"]
                                .Captures.Zip(line.Groups["words"].Captures)
                                .Where(row => byName.ContainsKey(row.First.Value))
                                .Select(row => Row(byName[row.First.Value], row.Second.Value)),
                        ],
                        null
                    )
                )
            )
            {
                throw new WordFileException([
                    $"{file}({index + 1}): error: a line has the form COLLECTION NUMBER: CATEGORY = WORD, WORD | ..., and each level has a single line",
                ]);
            }
        }

        return levels;

        static (Category, IReadOnlyList<Word>) Row(Category category, string words) =>
            (category, [.. words.Split(", ").Select(category.Find).OfType<Word>()]);
    }

    [GeneratedRegex(
        @"^(?<collection>\S+) (?<number>\d{1,6}):( (\| )?(?<name>[^|]+?) = (?<words>[^|=]+?)(?= \||$))+$",
        RegexOptions.ExplicitCapture
    )]
    private static partial Regex Line { get; }

    /// <summary>
    /// Returns the names of all levels that differ from the recorded ones, or an empty list if there is no file.
    /// </summary>
    public static List<string> FindChanges(
        string folder,
        IEnumerable<(Collection Collection, IReadOnlyList<Level> Levels)> packs
    ) =>
        Path.Combine(folder, Name) is var file && File.Exists(file)
            ? [.. Lines(packs).Except(File.ReadLines(file)).Select(line => line[..line.IndexOf(':')])]
            : [];

    /// <summary>Writes the generated levels of a language to the file.</summary>
    public static void Write(string folder, IEnumerable<(Collection Collection, IReadOnlyList<Level> Levels)> packs) =>
        File.WriteAllLines(Path.Combine(folder, Name), Lines(packs));

    private static IEnumerable<string> Lines(IEnumerable<(Collection Collection, IReadOnlyList<Level> Levels)> packs) =>
        packs.SelectMany(
            pack => pack.Levels,
            (pack, level) => $"{pack.Collection.Folder} {level.levelNumber}: {RowsOf(level)}"
        );

    /// <summary>Returns the categories of a level with their words as text.</summary>
    public static string RowsOf(Level level) =>
        string.Join(
            " | ",
            level
                .GetUniqueCategories()
                .Select(category =>
                    $"{category} = {string.Join(", ", level.GetCellsByCategory(category).Select(word => word.GetWordText()))}"
                )
        );
}
