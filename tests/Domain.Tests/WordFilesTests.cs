/*
 * Checks how word files become categories, how words are matched to categories, and which warnings
 * and errors a bad line causes. Read writes the text to a real file in a temporary folder and
 * parses the whole language folder. Files stay there until Dispose runs after the test, so a
 * second Read with another file name sees both files. Matching works on roots and emojis rather
 * than on exact text, which is why many tests compare different forms of a word.
 */
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Words;

namespace Lexora.Domain.Tests;

public sealed class WordFilesTests : IDisposable
{
    private static readonly Grammar English = Grammar.Of("en");

    /// <summary>
    /// Each test case has its own folder because xUnit creates a new instance for it, so files of
    /// parallel tests cannot mix.
    /// </summary>
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory();

    public void Dispose() => folder.Delete(recursive: true);

    /// <summary>
    /// The file name without its extension becomes the theme of the categories. A second call with
    /// the same language and file name replaces the earlier text.
    /// </summary>
    private List<Category> Read(string lines, string language = "en", string file = "music")
    {
        var words = folder.CreateSubdirectory(language).FullName;
        File.WriteAllText(Path.Combine(words, $"{file}.txt"), lines);
        return WordFiles.Read(words);
    }

    [Fact]
    public void Word_file_line_is_parsed_into_a_category_with_all_its_properties()
    {
        var categories = Read(
            """
            # a comment
            STRINGS 2 ~ GUITAR 🎸, Fruit: guitar, violin, cello, double bass, harp
              also fits: puppet, 🪁
              fact: A string under tension sings by itself in the wind.
              fact double bass: It is taller than most people who play it.
            GUITAR 🎸 3: string, fret, neck, pick, bridge

            Fruit 1: apple 🍎, pear 🍐, lemon 🍋, cherry 🍒, red grapes 🍇
            """
        );

        var strings = categories[0];
        var guitar = categories[1];
        var fruit = categories[2];
        Assert.Equal(("STRINGS", null, 2, "music"), (strings.Name, strings.Emoji, strings.Difficulty, strings.Theme));
        // A relation counts in both directions although only the line of STRINGS declares it. It
        // is not passed on: Fruit and GUITAR are both related to STRINGS but not to each other.
        Assert.True(strings.IsRelatedTo(guitar) && fruit.IsRelatedTo(strings) && !fruit.IsRelatedTo(guitar));
        Assert.Equal(("GUITAR", "🎸", true), (guitar.Name, guitar.Emoji, guitar.IsPicture));
        Assert.Equal(new Word("RED GRAPES", "🍇", English), fruit.Words[^1]);
        Assert.Equal([false, false, true], categories.Select(category => category.IsEmoji));
        // The entry "puppet" also claims THE PUPPETS because the roots are equal. The entry 🪁
        // claims a word with that emoji, whatever its text. A category claims its own words too.
        Assert.All([new("THE PUPPETS", null, English), new("KITE", "🪁", English), .. strings.Words], word =>
            Assert.True(strings.Claims(word))
        );
        Assert.False(strings.Claims(fruit.Words[0]) || fruit.Claims(strings.Words[0]));
        // A fact without a name belongs to the whole category and has no word. The other one is
        // linked to DOUBLE BASS, the fourth word.
        Assert.Equal([null, strings.Words[3]], strings.Facts.Select(fact => fact.Word));
        Assert.Equal("It is taller than most people who play it.", strings.Facts[1].Sentence);
    }

    [Fact]
    public void Emojis_with_two_names_are_left_out_of_wordplay_categories()
    {
        const string Snow = "cold 1: snow ❄️, ice 🧊, wind 🌬️, frost 🥶, storm 🌪️";
        // This first file names ❄️ "snowflake", while the wordplay file calls it "snow". The other
        // four emojis have the same name in both files.
        Read(Snow.Replace("cold", "winter").Replace("snow", "snowflake"));

        var cold = Read(Snow, file: "emoji-wordplay").Single(category => category.Theme == "emoji-wordplay");

        Assert.Equal(["ICE", "WIND", "FROST", "STORM"], cold.Words.Select(word => word.Text));
        // SNOW is no longer among the words but must still be claimed, so that it does not count
        // as foreign to the category.
        Assert.True(cold.Claims(new("SNOW", null, English)));
    }

    /// <summary>
    /// Removing a plural ending is not enough: PECES must meet PEZ, ÄPFEL must meet APFEL, and
    /// leading articles must go. Only the equality of two roots is checked, not their spelling.
    /// </summary>
    [Theory]
    [InlineData("en", "THE EGGS", "EGG")]
    [InlineData("en", "BERRIES", "BERRY")]
    [InlineData("en", "GLASSES", "GLASS")]
    [InlineData("es", "LOS PECES", "PEZ")]
    [InlineData("es", "NOCHES", "LA NOCHE")]
    [InlineData("de", "DIE ÄPFEL", "APFEL")]
    [InlineData("de", "FEDERN", "FEDER")]
    [InlineData("fr", "L'ANIMAL", "ANIMAUX")]
    [InlineData("fr", "POMMES DE TERRE", "POMME DE TERRE")]
    [InlineData("ar", "السيارات", "سيارة")]
    [InlineData("hi", "लड़कियाँ", "लड़की")]
    [InlineData("hi", "केले", "केला")]
    public void Inflected_forms_of_a_word_have_the_same_root(string language, string one, string other)
    {
        var grammar = Grammar.Of(language);

        Assert.Equal(grammar.RootOf(one), grammar.RootOf(other));
    }

    /// <summary>
    /// The main word stands last in the English phrase and first in the Spanish one. In SHOE SHOP
    /// and CAJA DE ZAPATOS the shoe only describes something else, so these do not fit.
    /// </summary>
    [Theory]
    [InlineData("en", "shoe", "NEW SHOES", "SHOE SHOP")]
    [InlineData("es", "zapato", "ZAPATOS NUEVOS", "CAJA DE ZAPATOS")]
    public void Phrase_counts_as_a_possible_fit_for_a_category_if_its_main_word_fits(
        string language,
        string alone,
        string together,
        string another
    )
    {
        var shine = Read($"THEY SHINE 1: gold, silver, snow, eyes, stars\n  also fits: {alone}", language)[0];
        var words = new[] { alone.ToUpperInvariant(), together, another }
            .Select(text => new Word(text, null, Grammar.Of(language)))
            .ToList();

        // The word itself is claimed and therefore not reported as a possible fit. The phrase with
        // the right main word is only a possible fit.
        Assert.Equal([true, false, false], words.Select(shine.Claims));
        Assert.Equal([false, true, false], words.Select(shine.MayFit));
    }

    [Fact]
    public void Word_length_is_measured_in_visible_letters()
    {
        // The Hindi word for university has 13 characters but fewer visible letters. A Latin word of 13 letters would
        // be too long for a line.
        var hindi = Read("इमारतें 1: घर, मंदिर, महल, अस्पताल, विश्वविद्यालय", "hi")[0];
        var german = Read("WETTER 1: Strauß, Regen, Schnee, Wind, Groß|wetter", "de")[0];

        // Read throws if a word does not fit, so reaching this line already shows that the Hindi
        // word was accepted.
        Assert.Equal(13, hindi.Words[^1].Text.Length);
        Assert.Equal("STRAUSS", german.Words[0].Text);
        // The bar in the file sets the break by hand. It is counted after the change to capitals:
        // Groß has 4 letters, but GROSS has 5.
        Assert.Equal(("GROSSWETTER", 5), (german.Words[^1].Text, german.Words[^1].Break));
    }

    [Fact]
    public void Word_that_starts_or_ends_like_all_words_of_a_category_also_fits_that_category()
    {
        var categories = Read(
            """
            START WITH CAR 2: carpet, carrot, caramel, cargo, carnival
            END IN AGE 2: garage, cabbage, village, bandage, marriage
            GYMNASTICS 2: cartwheel, vault, beam, floor, rings
            BIRDS 2: plumage, wing, beak, talon, crop
            """
        );

        // CARTWHEEL starts with CAR and PLUMAGE ends in AGE. They are claimed although the
        // wordplay categories do not list them, and the other eight words are not.
        Assert.Equal(
            [categories[2].Words[0], categories[3].Words[0]],
            categories[2]
                .Words.Concat(categories[3].Words)
                .Where(word => categories[0].Claims(word) || categories[1].Claims(word))
        );
    }

    /// <summary>
    /// Rows without a second argument expect no warning. A "looked at" line silences it for a
    /// checked word, and categories about rhymes or with a blank are expected to repeat a word
    /// part. BEE in BEETLE is not reported either.
    /// </summary>
    [Theory]
    [InlineData("DINOSAURS 1: raptor, T. rex, iguanodon, velociraptor, stegosaurus", "RAPTOR and VELOCIRAPTOR")]
    [InlineData("STRIPED 1: zebra, tiger, bee, zebra crossing, pyjamas", "ZEBRA and ZEBRA CROSSING")]
    [InlineData("STRIPED 1: zebra, tiger, bee, zebra crossing, pyjamas\n  looked at: zebra crossing")]
    [InlineData("RHYME WITH HOUSE 1: mouse, titmouse, grouse, blouse, mickey mouse")]
    [InlineData("BEACH ___ 1: ball, volleyball, towel, hut, house")]
    [InlineData("POLLEN 1: bee, beetle, moth, wind, bat")]
    public void Validation_warns_about_a_word_that_is_part_of_another_word_in_its_category(
        string line,
        string? received = null
    )
    {
        var warnings = Warnings.FindAll(new("en", Read(line), new()), [], "");

        Assert.Equal(
            received == null ? [] : [$"en/music.txt: warning: {line.Split(" 1:")[0]} has {received}"],
            warnings
        );
    }

    [Theory]
    [InlineData("FRUIT 4: a, b, c, d, e", "a line has the form NAME difficulty")]
    [InlineData("FRUIT 1: a, b, c, d", "FRUIT has 4 words")]
    [InlineData("FRUIT 1: a, b, c, d, A", "A is listed 2 times")]
    [InlineData("FRUIT 1: a, b, c, d, pomegranates and red pears", "POMEGRANATES AND RED PEARS does not fit")]
    [InlineData("FRUIT 1: a 🍎, b, c, d, e", "B has no emoji")]
    [InlineData("FRUIT 1: a 🍎, b 🍐, c 🍎, d 🍋, e 🍒", "🍎 is used for 2 words")]
    [InlineData("FRUIT 1: a, b, c, d, e\n  fact kiwi: It is a berry.", "there is a fact about KIWI")]
    [InlineData("FRUIT 1 ~ TREES: a, b, c, d, e", "there is no category TREES")]
    [InlineData("FRUIT 🍎 1: a, b, c, d, e", "no category has the picture FRUIT among its words")]
    [InlineData("FRUIT 1: a, b, c, d, e\nFRUIT 1: f, g, h, i, j", "FRUIT is already in")]
    [InlineData(
        "X 1: a 🍎, b 🍐, c 🍇, d 🍋, e 🍒\nY 1: a 🍏, f 🍍, g 🍉, h 🍌, i 🍓",
        "A is 🍏 here and 🍎 elsewhere"
    )]
    public void Invalid_word_file_line_is_reported_with_its_position(string lines, string reason)
    {
        var faults = Assert.Throws<WordFileException>(() => Read($"# fruit\n{lines}"));

        Assert.Contains(
            $"music.txt({lines.Split('\n').Count(line => line[0] != ' ') + 1}): error: {reason}",
            faults.Message
        );
    }
}
