/*
 * Verifies the translations as data, without opening a scene: completeness, placeholders, language
 * settings, use of keys, example categories, the width of shop tags and French spacing. Languages
 * lists the JSON files in content/texts, and the theories run once for each. The file checks turn
 * problems into lines of text for AssertNone, so one run shows all that a check found. For the use
 * of keys, the source and the settings are searched with regular expressions, and the keys left
 * over must equal UnusedKeys.
 */
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Localization;

/// <summary>Compares the translations in content/texts with each other and with the code.</summary>
public partial class TextsTests
{
    /// <summary>
    /// Initializers run from top to bottom. English calls Read, which uses Root and JsonOptions, so
    /// moving it above them would make the read fail.
    /// </summary>
    private static readonly string Root = FindRoot();
    /// <summary>
    /// Translators may leave comments in the files. A duplicate key throws while reading, as one of
    /// its two texts would otherwise vanish unnoticed.
    /// </summary>
    private static readonly JsonSerializerOptions JsonOptions = new()
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowDuplicateProperties = false,
    };
    internal static readonly Dictionary<string, string> English = Read("en");
    /// <summary>
    /// Uses the constants' values, which are what the JSON files contain, so a field may be named
    /// differently from its key. GetRawConstantValue throws for a field that isn't constant, so the
    /// public fields of LexoraKeys must all be constants.
    /// </summary>
    private static readonly string[] Keys =
    [
        .. LocallyKeys.AllKeys,
        .. typeof(LexoraKeys).GetFields().Select(static field => (string)field.GetRawConstantValue()!),
    ];

    /// <summary>Keys of the framework that this game doesn't show. They are translated nevertheless.</summary>
    private static readonly string[] UnusedKeys =
    [
        LocallyKeys.LANGUAGE_ID,
        LocallyKeys.LANGUAGE_UI,
        LocallyKeys.PRIVACY_POLICY,
        LocallyKeys.RECONNECT,
        LocallyKeys.WELL,
        LocallyKeys.DONE,
        LocallyKeys.HARD_LEVEL,
        LocallyKeys.RECONNECTING,
        LocallyKeys.OOPS,
        LocallyKeys.NO_AD_TIME_OVER,
        LocallyKeys.RESTORE_PURCHASE,
        LocallyKeys.YOU_WILL_LOSE,
        LocallyKeys.ATTENTION,
        LocallyKeys.OUT_OF_ENERGY_RESTART,
        LocallyKeys.DO_NOT_SELL_POPUP_IOS_TITLE,
        LocallyKeys.DO_NOT_SELL_POPUP_IOS_PRIVACY_TITLE,
        LocallyKeys.DO_NOT_SELL_POPUP_IOS_PRIVACY_DESCRIPTION,
        LocallyKeys.DO_NOT_SELL_POPUP_IOS_PERSONALIZED_ADS_TITLE,
        LocallyKeys.DO_NOT_SELL_POPUP_IOS_PERSONALIZED_ADS_DESCRIPTION,
        LocallyKeys.DO_NOT_SELL_POPUP_IOS_DO_NOT_SELL_OPTION_DESCRIPTION,
        LocallyKeys.DO_NOT_SELL_POPUP_DO_NOT_SELL_STATIC_LABEL,
        LocallyKeys.DO_NOT_SELL_POPUP_IOS_MANAGE_SETTINGS_TITLE,
        LocallyKeys.DO_NOT_SELL_POPUP_IOS_MANAGE_SETTINGS_DESCRIPTION_PART1,
        LocallyKeys.DO_NOT_SELL_POPUP_IOS_MANAGE_SETTINGS_DESCRIPTION_PART2,
        LocallyKeys.DO_NOT_SELL_POPUP_IOS_MANAGE_SETTINGS_DESCRIPTION_PART3,
        LocallyKeys.DO_NOT_SELL_SETTINGS_BUTTON_TITLE,
        LocallyKeys.PRIVACY_SETTINGS_TITLE,
        LocallyKeys.DAILY_CHALLENGES_TITLE,
        LocallyKeys.DAILY_CHALLENGE_LOBBY_FTUE_1,
        LocallyKeys.DAILY_CHALLENGE_LOBBY_UNLOCK,
        LocallyKeys.START_NEW_LEVEL,
    ];

    /// <summary>
    /// Read from the folder, so adding a file adds its test cases.
    /// </summary>
    public static TheoryData<string> Languages =>
        [
            .. Directory
                .GetFiles(Path.Combine(Root, "content/texts"), "*.json")
                .Select(file => Path.GetFileNameWithoutExtension(file)),
        ];

    [Theory]
    [MemberData(nameof(Languages))]
    public void Every_language_has_all_texts_with_the_same_placeholders(string language)
    {
        var texts = Read(language);

        // Ties the content to the file name: de.json has to contain "de" here.
        Assert.Equal(language, texts["LANGUAGE_ID"]);
        // Reports blank or missing texts, keys that the code doesn't know and placeholders that
        // differ from English. Order doesn't matter but number does: if English has {X} once, a
        // translation with {X} twice is reported. A key without an English text is measured
        // against its own placeholders and passes this part.
        AssertNone([
            .. Keys.Where(key => string.IsNullOrWhiteSpace(texts.GetValueOrDefault(key)))
                .Select(key => $"{key} is missing"),
            .. texts.Keys.Except(Keys).Select(key => $"{key} is unknown to the code"),
            .. from text in texts
            let expected = GetPlaceholders(English.GetValueOrDefault(text.Key, text.Value))
            where !GetPlaceholders(text.Value).SequenceEqual(expected)
            select $"{text.Key} should contain {(expected.Length > 0 ? string.Join(' ', expected) : "no placeholder")}: {text.Value}",
        ]);
    }

    /// <summary>
    /// Compares sorted lists, so a language missing on one side or listed twice fails.
    /// </summary>
    [Fact]
    public void Language_settings_list_exactly_the_languages_that_have_texts() =>
        Assert.Equal(
            Languages.Select(language => language.Data).Order(),
            ConfigController
                .GetEditorConfig<LanguagesReferenceConfig>()!
                .languages.Select(language => language.code)
                .Order()
        );

    [Fact]
    public void Every_translation_key_is_used_in_the_code_or_listed_as_unused()
    {
        // Placeholders in keys, such as "MONTH_{X}", match any word.
        var patterns = KeyReference()
            .Matches(ReadCodeAndSettings())
            .Select(match => Placeholder().Replace(match.Groups["key"].Value, "[A-Z0-9]+"))
            .Distinct();
        // The anchors demand a match of the whole key, so a mention of PLAY doesn't make PLAY_ON
        // count as used. The patterns need no escaping, because they consist of capitals, digits,
        // underscores and the inserted character class.
        var used = new Regex($"^({string.Join('|', patterns)})$");

        // The lists must be equal, so the test fails in both directions: a newly unused key has to
        // be added to UnusedKeys, and a listed one has to be removed once something uses it.
        Assert.Equal(UnusedKeys.Order(), Keys.Where(key => !used.IsMatch(key)).Order());
    }

    [Theory]
    [MemberData(nameof(Languages))]
    public void Example_category_in_the_instructions_shares_at_most_two_words_with_a_real_one(string language)
    {
        // Normalizing and capitals make the comparison independent of letter case and of how
        // accents are encoded. The text is split into its lines, the first of which is the
        // heading.
        var examples = new[] { "EXAMPLE_ROW", "EXAMPLE_ROW_LATER" }
            .Select(key => Read(language)[key].Normalize().ToUpperInvariant().Split('\n'))
            .ToList();

        Assert.All(examples, static example => Assert.Equal(5, example.Length));
        // The parts of a line are compared with the four example words. Given a line "A: B, C, D,
        // E" and an example with B, C and D, three are shared and the line is reported, while B
        // and C alone would pass. Lines that begin with "also fits" are left out.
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

    [Theory]
    [MemberData(nameof(Languages))]
    public void Shop_tags_are_narrower_than_their_cards(string language)
    {
        string[] tags =
        [
            LocallyKeys.POPULAR_SHOP_TAG,
            LocallyKeys.BEST_VALUE_SHOP_TAG,
            LocallyKeys.BEST_SIZE,
            LocallyKeys.SPECIAL_DEAL,
            LocallyKeys.WOW_OFFER_SHOP_TAG,
        ];
        var texts = Read(language);
        Assert.All(tags, key =>
        {
            // The tag starts with no width and no text. Arrange is called after the text is set,
            // so that the size measured below belongs to the translation.
            var label = Pill.Tag(Box.Sized(0, 48), "").Get<Label>()!;
            label.Text = texts[key].InCapitals();
            label.Get<Pill>()!.Arrange();
            // Both limits are allowed, so a label exactly as wide as the card still passes.
            Assert.InRange(label.Box.Size.X, 0, ShopItemView.Width);
        });
    }

    /// <summary>French requires a space before some punctuation marks, which has to be a non-breaking one.</summary>
    [Fact]
    public void French_punctuation_never_wraps_to_the_next_line() =>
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
                ) && BreakablePunctuation().IsMatch(line)
            select $"{file}: {line}",
        ]);

    /// <summary>
    /// Puts the errors into the failure message, one per line, so they can be corrected together.
    /// </summary>
    private static void AssertNone(List<string> errors) => Assert.True(errors.Count == 0, string.Join('\n', errors));

    /// <summary>
    /// Leaves out the tests, so naming a key in UnusedKeys or in a test doesn't make it used. Files
    /// under obj and bin are skipped, and a missing folder contributes nothing.
    /// </summary>
    private static string ReadCodeAndSettings() =>
        string.Concat(
            from folder in new[] { "src", "content/settings" }
            let path = Path.Combine(Root, folder)
            where Directory.Exists(path)
            from file in Directory.EnumerateFiles(path, "*.*", SearchOption.AllDirectories)
            where Path.GetExtension(file) is ".cs" or ".json" && !file.Contains("/obj/") && !file.Contains("/bin/")
            select File.ReadAllText(file)
        );

    /// <summary>
    /// Keeps repetitions and sorts the result, so two texts compare equal if they hold the same
    /// placeholders and tags in whatever order.
    /// </summary>
    private static string[] GetPlaceholders(string text) =>
        [.. PlaceholderOrTag().Matches(text).Select(match => match.Value).Order()];

    private static Dictionary<string, string> Read(string language) =>
        JsonSerializer.Deserialize<Dictionary<string, string>>(
            File.ReadAllText(Path.Combine(Root, $"content/texts/{language}.json")),
            JsonOptions
        )!;

    /// <summary>
    /// Walks up from the test output to the folder with the solution file, so the tests don't
    /// depend on the working directory. At the top GetDirectoryName gives null and the exception
    /// ends the loop.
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
    private static partial Regex PlaceholderOrTag();

    /// <summary>
    /// Finds an ordinary space after « or before one of the marks. A no-break space doesn't match,
    /// so "Oui !" is reported only with a breakable one.
    /// </summary>
    [GeneratedRegex("« | [:;?!»]")]
    private static partial Regex BreakablePunctuation();

    /// <summary>
    /// Finds names after LocallyKeys., LexoraKeys. or a quotation mark. Braces count as part of the
    /// key only right after an underscore: "MONTH_{X}" is taken whole, but "PLAY{X}" yields PLAY.
    /// They may hold a longer expression, as long as it has no quotation mark or closing brace.
    /// </summary>
    [GeneratedRegex("""(?:LocallyKeys\.|LexoraKeys\.|")(?<key>[A-Z][A-Z0-9_]*(?:(?<=_)\{[^}"]+\}[A-Z_]*)?)""")]
    private static partial Regex KeyReference();

    /// <summary>
    /// Becomes [A-Z0-9]+ in the search, which excludes underscores: MONTH_{X} covers MONTH_12 but
    /// no key with a further part after the number.
    /// </summary>
    [GeneratedRegex("""\{[^}]+\}""")]
    private static partial Regex Placeholder();
}
