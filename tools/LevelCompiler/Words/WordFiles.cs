using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;

namespace Lexora.LevelCompiler.Words;

/// <summary>
/// Reads the categories of a language from its text files, which are explained in content/words/README.md. A line has
/// the form <c>NAME [emoji] difficulty [~ NEIGHBOR, ...]: word [emoji], ...</c>. It may be followed by <c>also fits:
/// word, ...</c>, <c>looked at: word, ...</c> and <c>fact: A sentence.</c> or <c>fact word: A sentence.</c>
/// </summary>
internal sealed partial class WordFiles
{
    private const int MaxLineLength = 12;
    private const int MaxNameLength = 20;
    private const int MaxFactLength = 120;

    /// <summary>
    /// Marks a key word in the word files: whenever a level uses the category, it includes this word.
    /// </summary>
    private const char Key = '!';

    /// <summary>
    /// The file whose categories are about the names of emojis, which players have to guess. BEFORE BALL, for example,
    /// contains a foot and an eye, for FOOTBALL and EYEBALL.
    /// </summary>
    public const string NamedPictures = "emoji-wordplay";

    private readonly List<(Category Category, string Place)> categories = [];
    private readonly List<string> errors = [];

    private readonly Grammar grammar;
    private readonly IReadOnlyList<string> clever;

    private WordFiles(string folder, IReadOnlyList<string> clever)
    {
        this.clever = clever;
        grammar = Grammar.Of(Path.GetFileName(folder));
        foreach (var file in Directory.GetFiles(folder, "*.txt").Order(StringComparer.Ordinal))
        {
            var lines = File.ReadAllLines(file).Select(line => line.Trim()).ToList();
            foreach (var (number, line) in lines.Index())
            {
                if (line.Length > 0 && line[0] != '#' && !Addition.IsMatch(line))
                {
                    var additions = lines
                        .Skip(number + 1)
                        .Select(next => Addition.Match(next))
                        .TakeWhile(next => next.Success);
                    Read(line, [.. additions], Path.GetFileNameWithoutExtension(file), $"{file}({number + 1})");
                }
            }
        }

        CheckAcrossFiles();
    }

    /// <summary>Reads all files of a folder, in the order of their names.</summary>
    /// <param name="clever">
    /// Names of the files whose categories have a clever rule, see <see cref="Category.IsClever"/>.
    /// </param>
    public static List<Category> Read(string folder, IReadOnlyList<string>? clever = null)
    {
        var files = new WordFiles(folder, clever ?? []);
        return files.errors.Count == 0 ? files.WithClearNames() : throw new WordFileException(files.errors);
    }

    /// <summary>
    /// Returns the categories without ambiguous emojis. Some categories have a rule about the names of emojis, so
    /// players must know these names. An emoji that has different names in the word files is left out of these
    /// categories.
    /// </summary>
    private List<Category> WithClearNames()
    {
        var names = categories
            .SelectMany(entry => entry.Category.Words)
            .Where(word => word.Emoji != null)
            .ToLookup(word => word.Emoji!, word => word.Text);
        return categories.ConvertAll(entry =>
            entry.Category.Theme != NamedPictures
                ? entry.Category
                : entry.Category.With([
                    .. entry.Category.Words.Where(word =>
                        word.Emoji == null || names[word.Emoji].Distinct().Count() == 1
                    ),
                ])
        );
    }

    [GeneratedRegex(@"^(?<name>[^:~]+?)\s+(?<difficulty>[1-3])(\s*~(?<neighbors>[^:]*))?\s*:(?<words>.*)$")]
    private static partial Regex Line { get; }

    /// <summary>Matches a line with additional information about the category above it.</summary>
    [GeneratedRegex(@"^(?<kind>also fits|looked at|fact)(\s+(?<word>[^:]+))?:\s*(?<text>.*)$")]
    private static partial Regex Addition { get; }

    private void Read(string text, List<Match> additions, string theme, string location)
    {
        var line = Line.Match(text);
        if (!line.Success)
        {
            AddError(location, "a line has the form NAME difficulty: word, word, ...");
            return;
        }

        var name = ReadWord(line.Groups["name"].Value);
        var words = Split(line.Groups["words"].Value).ConvertAll(ReadWord);
        var neighbors = Split(line.Groups["neighbors"].Value).ConvertAll(neighbor => ReadWord(neighbor).Text);
        var difficulty = int.Parse(line.Groups["difficulty"].Value, CultureInfo.InvariantCulture);
        var facts = Texts("fact").Select(fact => ReadFact(fact, words, location)).ToList();
        categories.Add(
            (
                new(
                    name,
                    difficulty,
                    theme,
                    neighbors.ToHashSet(),
                    words,
                    Others("also fits"),
                    facts,
                    Others("looked at")
                )
                {
                    IsClever = clever.Contains(theme) || name.Text.Contains(Category.GapMark, StringComparison.Ordinal),
                },
                location
            )
        );

        if (words.Count is < 5 or > 10)
        {
            AddError(location, $"{name.Text} has {words.Count} words, not 5 to 10");
        }

        if (Letters.Count(name.Text) > MaxNameLength)
        {
            AddError(location, $"{name.Text} is longer than {MaxNameLength} letters");
        }

        foreach (var word in words.Where(word => !FitsTile(word)))
        {
            AddError(location, $"{word.Text} does not fit on two lines of {MaxLineLength} letters");
        }

        foreach (var word in words.CountBy(word => word.Text).Where(word => word.Value > 1))
        {
            AddError(location, $"{word.Key} is listed {word.Value} times");
        }

        foreach (
            var emoji in words
                .Select(word => word.Emoji)
                .OfType<string>()
                .CountBy(emoji => emoji)
                .Where(emoji => emoji.Value > 1)
        )
        {
            AddError(location, $"{emoji.Key} is used for {emoji.Value} words");
        }

        if (words.Exists(word => word.Emoji != null) && words.Find(word => word.Emoji == null) is { } plain)
        {
            AddError(location, $"{plain.Text} has no emoji, but other words have");
        }

        List<Word> Others(string kind) =>
            [.. Texts(kind).SelectMany(addition => Split(addition.Groups["text"].Value)).Select(ReadWord)];

        IEnumerable<Match> Texts(string kind) => additions.Where(addition => addition.Groups["kind"].Value == kind);
    }

    private Fact ReadFact(Match line, List<Word> words, string location)
    {
        var about = Capitals(line.Groups["word"].Value.Replace("|", ""));
        var sentence = line.Groups["text"].Value;
        var word = words.Find(word => word.Text == about);
        if (about.Length > 0 && word == null)
        {
            AddError(location, $"there is a fact about {about}, which isn't a word of the category");
        }

        if (Letters.Count(sentence) is 0 or > MaxFactLength)
        {
            AddError(location, $"a fact has up to {MaxFactLength} letters, not {Letters.Count(sentence)}");
        }

        return new(word, sentence);
    }

    /// <summary>Checks names and emojis across all files.</summary>
    private void CheckAcrossFiles()
    {
        var names = new Dictionary<string, string>();
        var emojis = new Dictionary<string, string>();
        foreach (var (category, location) in categories)
        {
            if (!names.TryAdd(category.Name, location))
            {
                AddError(location, $"{category.Name} is already in {names[category.Name]}");
            }

            foreach (var (text, emoji) in category.Emojis)
            {
                if (!emojis.TryAdd(text, emoji) && emojis[text] != emoji)
                {
                    AddError(location, $"{text} is {emoji} here and {emojis[text]} elsewhere");
                }
            }
        }

        foreach (var (category, location) in categories)
        {
            foreach (var neighbor in category.RelatedCategories.Where(neighbor => !names.ContainsKey(neighbor)))
            {
                AddError(location, $"there is no category {neighbor}");
            }

            if (
                category.IsPicture
                && !categories.Exists(other => !other.Category.IsPicture && other.Category.Find(category.Name) != null)
            )
            {
                AddError(location, $"no category has the picture {category.Name} among its words");
            }
        }
    }

    private void AddError(string location, string reason) => errors.Add($"{location}: error: {reason}");

    private static List<string> Split(string list) =>
        [.. list.Split([',', '،'], StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)];

    /// <summary>Reads a word, with the emoji after it if there is one.</summary>
    private Word ReadWord(string text)
    {
        var isKey = text.TrimStart().StartsWith(Key);
        text = text.Trim().TrimStart(Key);
        var last = text.LastIndexOf(' ');
        var hasEmoji = last > 0 && text[(last + 1)..].EnumerateRunes().Any(IsEmoji);
        var word = Capitals(hasEmoji ? text[..last] : text);
        return new(word.Replace("|", ""), hasEmoji ? text[(last + 1)..] : null, grammar)
        {
            Break = word.IndexOf('|') is > 0 and var index ? index : null,
            IsKey = isKey,
        };
    }

    private static bool IsEmoji(Rune rune) =>
        Rune.GetUnicodeCategory(rune) == UnicodeCategory.OtherSymbol || rune.Value is 0xFE0F or 0x20E3;

    private static string Capitals(string text) =>
        text.Trim().Normalize().ToUpperInvariant().Replace("ß", "SS", StringComparison.Ordinal);

    private static bool FitsTile(Word word) =>
        Letters.Count(word.Text) <= MaxLineLength
        || word.Text.Index()
            .Where(letter => letter.Item is ' ' or '-')
            .Select(letter => (End: letter.Index, Start: letter.Index + 1))
            .Append((End: word.Break ?? 0, Start: word.Break ?? 0))
            .Any(line =>
                Letters.Count(word.Text[..line.End]) <= MaxLineLength
                && Letters.Count(word.Text[line.Start..]) <= MaxLineLength
            );
}
