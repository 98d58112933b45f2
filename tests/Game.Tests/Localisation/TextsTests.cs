/*
 * Checks the text files in content/texts against English, the key lists, the language settings,
 * the word lists and the source code. Languages turns each JSON file there into a case of the
 * theories, so a new file is tested without a change here. The checks read files below Root,
 * gather their faults as lines and give them to AssertNone, which shows them together. Whether a
 * key is in use is found by searching the source for its name, with AwaitedTexts excusing those
 * whose screens are to come.
 */
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Localisation;

/// <summary>What people edit in content/texts fits together, and fits the code.</summary>
public partial class TextsTests
{
    /// <summary>
    /// Static fields are set in the order they are written. Read needs Root and Reading, so both
    /// must stay above English.
    /// </summary>
    private static readonly string Root = FindRoot();
    /// <summary>
    /// Comments are allowed in the files, but a key given twice makes the read fail instead of
    /// letting the last one win.
    /// </summary>
    private static readonly JsonSerializerOptions Reading = new()
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowDuplicateProperties = false,
    };
    private static readonly Dictionary<string, string> English = Read("en");
    /// <summary>
    /// Takes the names of the public fields of LexoraKeys, not their values, so a text in JSON has
    /// to be called like its field.
    /// </summary>
    private static readonly string[] Keys =
    [
        .. LocallyKeys.AllKeys,
        .. typeof(LexoraKeys).GetFields().Select(field => field.Name),
    ];

    public static TheoryData<string> Languages =>
        [
            .. Directory
                .GetFiles(Path.Combine(Root, "content/texts"), "*.json")
                .Select(file => Path.GetFileNameWithoutExtension(file)),
        ];

    [Theory]
    [MemberData(nameof(Languages))]
    public void A_language_has_every_text_with_its_placeholders(string language)
    {
        var texts = Read(language);

        // The file has to name its own language, which catches one copied from another language
        // and left with the old code.
        Assert.Equal(language, texts["LANGUAGE_ID"]);
        // Collects missing or blank texts, unknown keys and differing placeholders. Marks are
        // sorted, so a translation may reorder them but not drop or repeat one. A key that English
        // lacks is compared with itself and so yields no placeholder fault.
        AssertNone([
            .. Keys.Where(key => string.IsNullOrWhiteSpace(texts.GetValueOrDefault(key)))
                .Select(key => $"{key} is missing"),
            .. texts.Keys.Except(Keys).Select(key => $"{key} is unknown to the code"),
            .. from text in texts
            let expected = Marks(English.GetValueOrDefault(text.Key, text.Value))
            where !Marks(text.Value).SequenceEqual(expected)
            select $"{text.Key} should hold {(expected.Length > 0 ? string.Join(' ', expected) : "no placeholder")}: {text.Value}",
        ]);
    }

    /// <summary>
    /// Both lists are sorted and compared as a whole, so a surplus, missing or repeated code fails
    /// on either side.
    /// </summary>
    [Fact]
    public void Players_can_choose_every_language_that_has_texts() =>
        Assert.Equal(
            Languages.Select(language => language.Data).Order(),
            ConfigController
                .GetEditorConfig<LanguagesReferenceConfig>()!
                .languages.Select(language => language.code)
                .Order()
        );

    [Fact]
    public void Every_text_is_asked_for()
    {
        // The source is read and searched once, and the resulting check is then applied to each
        // key.
        var asked = Keys.Where(IsAskedFor(CodeAndSettings())).ToHashSet();
        var awaited = AwaitedTexts.Table.ToDictionary(
            row => row.Screen,
            row => row.Keys.Split(' ').SelectMany(KeysLike).ToList()
        );

        // Fails in two directions: for a key that is neither asked for nor awaited, and for a row
        // whose keys are all asked for. One open key is enough to keep a row.
        AssertNone([
            .. Keys.Except(asked)
                .Except(awaited.Values.SelectMany(keys => keys))
                .Select(key => $"nothing asks for {key}"),
            .. awaited
                .Where(row => row.Value.All(asked.Contains))
                .Select(row => $"{row.Key} is built: take its row out of {nameof(AwaitedTexts)}"),
        ]);
    }

    [Theory]
    [MemberData(nameof(Languages))]
    public void The_examples_are_the_answers_of_no_level(string language)
    {
        // Both sides are brought to the same Unicode form and to capitals, so that accents stored
        // differently or small letters don't hide a match.
        var examples = new[] { "EXAMPLE_ROW", "EXAMPLE_ROW_LATER" }
            .Select(key => Read(language)[key].Normalize().ToUpperInvariant().Split('\n'))
            .ToList();

        // Five lines are a heading and four words. The comparison below skips the heading with
        // example[1..].
        Assert.All(examples, static example => Assert.Equal(5, example.Length));
        // Splits a line at colons and at Latin or Arabic commas. Sharing two of the four words
        // passes, while sharing three gives a count above 2 and reports the line.
        AssertNone([
            .. from example in examples
            from file in Directory.GetFiles(Path.Combine(Root, "content/words", language), "*.txt")
            from line in File.ReadLines(file)
            where !line.TrimStart().StartsWith("also fits", StringComparison.Ordinal)
            let words = line.Normalize().ToUpperInvariant().Split([':', ',', '،'], StringSplitOptions.TrimEntries)
            where words.Intersect(example[1..]).Count() > 2
            select line,
        ]);
    }

    /// <summary>The space before them is one at which no line breaks.</summary>
    [Fact]
    public void No_French_line_begins_with_a_sign() =>
        AssertNone([
            .. from file in Directory
                .GetFiles(Path.Combine(Root, "content/words/fr"), "*.txt")
                .Select(file => Path.GetRelativePath(Root, file))
                .Append("content/texts/fr.json")
                .Append("content/bonus-levels/games.json")
            from line in File.ReadLines(Path.Combine(Root, file))
            where
                (
                    file.EndsWith(".json", StringComparison.Ordinal)
                    || line.TrimStart().StartsWith("fact", StringComparison.Ordinal)
                ) && LooseSign().IsMatch(line)
            select $"{file}: {line}",
        ]);

    private static void AssertNone(List<string> faults) => Assert.True(faults.Count == 0, string.Join('\n', faults));

    /// <summary>
    /// An entry without * is returned unchecked, even if no such key exists.
    /// </summary>
    private static IEnumerable<string> KeysLike(string pattern) =>
        pattern.EndsWith('*') ? Keys.Where(key => key.StartsWith(pattern[..^1], StringComparison.Ordinal)) : [pattern];

    /// <summary>A key is asked for by its constant, by its name in quotes, or by a name in quotes that leaves the number open.</summary>
    private static Func<string, bool> IsAskedFor(string code)
    {
        // Names with an open number are stored with # in its place: "MONTH_{index}" becomes
        // MONTH_#.
        var names = Mention()
            .Matches(code)
            .Select(match => OpenNumber().Replace(match.Groups["key"].Value, "#"))
            .ToHashSet();
        // A key is tried as it is, then with its digits replaced: MONTH_12 becomes MONTH_# and so
        // meets the name above.
        return key => names.Contains(key) || names.Contains(Digits().Replace(key, "#"));
    }

    /// <summary>
    /// Reads src and the settings but not the tests, so a key mentioned only in a test doesn't
    /// count as asked for. Build output is skipped, as is a folder that doesn't exist.
    /// </summary>
    private static string CodeAndSettings() =>
        string.Concat(
            from folder in new[] { "src", "content/settings" }
            let path = Path.Combine(Root, folder)
            where Directory.Exists(path)
            from file in Directory.EnumerateFiles(path, "*.*", SearchOption.AllDirectories)
            where Path.GetExtension(file) is ".cs" or ".json" && !file.Contains("/obj/") && !file.Contains("/bin/")
            select File.ReadAllText(file)
        );

    /// <summary>
    /// Sorted, so that two texts can be compared regardless of word order. "&lt;b&gt;{X}&lt;/b&gt;"
    /// gives three marks: both tags and {X}.
    /// </summary>
    private static string[] Marks(string text) => [.. Mark().Matches(text).Select(match => match.Value).Order()];

    private static Dictionary<string, string> Read(string language) =>
        JsonSerializer.Deserialize<Dictionary<string, string>>(
            File.ReadAllText(Path.Combine(Root, $"content/texts/{language}.json")),
            Reading
        )!;

    /// <summary>
    /// Climbs from the folder of the built tests until one holds the solution file.
    /// GetDirectoryName returns null above the top folder, which ends the search with an exception
    /// instead of an endless loop.
    /// </summary>
    private static string FindRoot()
    {
        var folder = AppContext.BaseDirectory;
        while (!File.Exists(Path.Combine(folder, "Lexora.slnx")))
        {
            folder = Path.GetDirectoryName(folder)
                ?? throw new DirectoryNotFoundException("No Lexora.slnx above the tests");
        }

        return folder;
    }

    [GeneratedRegex("""\{[^}]*\}|<[^>]*>""")]
    private static partial Regex Mark();

    /// <summary>
    /// Matches plain spaces only. "Quoi ?" is found if its space is an ordinary one and passes with
    /// a no-break space.
    /// </summary>
    [GeneratedRegex("« | [:;?!»]")]
    private static partial Regex LooseSign();

    /// <summary>
    /// Takes a name after either class or after a quotation mark. It may hold one part in braces,
    /// made of word characters only, so "MONTH_{index}" is captured whole.
    /// </summary>
    [GeneratedRegex("""(?:LocallyKeys\.|LexoraKeys\.|")(?<key>[A-Z][A-Z0-9_]*(?:\{\w+\}[A-Z_]*)?)""")]
    private static partial Regex Mention();

    [GeneratedRegex("""\{\w+\}""")]
    private static partial Regex OpenNumber();

    /// <summary>
    /// Matches a run of digits as one, so 12 turns into a single #.
    /// </summary>
    [GeneratedRegex("""\d+""")]
    private static partial Regex Digits();
}
