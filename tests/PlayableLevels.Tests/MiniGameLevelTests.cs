using Lexora.GameMaker;

namespace Lexora.PlayableLevels.Tests;

/// <summary>Tests the words of the mini-games with the spelling dictionaries that ./check installs.</summary>
public sealed class MiniGameLevelTests : IDisposable
{
    /// <summary>The first two missing-letter levels. In later ones, every letter has to fit, and a riddle decides.</summary>
    private const string RiddleLevel = "[missing-letter]\n🦇 B[AXQZ]T\n🦇 B[AXQZ]T\n";

    private readonly string folder = Directory.CreateTempSubdirectory("lexora-levels").FullName;

    [Theory]
    [InlineData("ar")]
    [InlineData("de")]
    [InlineData("en")]
    [InlineData("es")]
    [InlineData("fr")]
    [InlineData("hi")]
    public void Mini_game_levels_have_no_second_answer(string language) =>
        Assert.Empty(FindErrors(Path.Combine(AppContext.BaseDirectory, "levels", $"{language}.txt")));

    [Theory]
    [InlineData("es", "[anagram]\nBODA: AMOR", "same letters")]
    [InlineData("es", "[anagram]\nPLAZA: TACON", "same letters")]
    [InlineData("hi", "[anagram]\nतालाब: कमल", "कलम")]
    [InlineData("en", "[missing-letter]\n🦇 B[AUXQ]T", "BUT")]
    [InlineData("fr", "[missing-letter]\n☕ CAF[ÉEXQ]", "accent")]
    [InlineData("en", "[word-search]\nSEA: TIDE\n[anagram]\nSEA: TIDE", "word search")]
    [InlineData("en", "[anagram]\nINSIDE: EARTH>HEART", "HATER")]
    [InlineData("hi", "[anagram]\nबाग़ में: बगुला>गुलाब, नमी>नीम", "same letters: मनी")]
    [InlineData("en", "[pairs]\n🧈+🪰 BUTTERFLY, 🍵+🥄 TEASPOON", "other pairs: 🧈+🍵 BUTTERCUP")]
    [InlineData("en", RiddleLevel + "PURRS: 🐈 [CBHR]AT, 🎩 H[AIOU]T, 👜 BA[TDGN]", "HAT")]
    [InlineData("en", RiddleLevel + "PURRS: 🐈 [CXQZ]AT", "no word: XAT")]
    public void Check_of_mini_game_levels_finds_second_answers(string language, string levels, string expected)
    {
        var path = Path.Combine(folder, $"{language}.txt");
        File.WriteAllText(path, levels);
        Assert.Contains(FindErrors(path), error => error.Contains(expected));
    }

    [Theory]
    [InlineData("en", "[anagram]\nROOMS: BOREDOM>BEDROOM")]
    [InlineData("en", "[anagram]\nINSIDE: EARTH>HEART\n  other words: HATER, HARTE")]
    [InlineData(
        "fr",
        "[anagram]\nÀ LA MAISON: CRÂNE>ÉCRAN\n  other words: ENCRA, ANCRE, CANER, CARNÉ, CRÉNA, NACRE, RANCE, CERNA"
    )]
    [InlineData("en", "[pairs]\n🧈+🪰 BUTTERFLY, 🍵+🥄 TEASPOON\n  other words: 🧈+🍵 BUTTERCUP")]
    public void Listed_other_words_are_no_second_answers(string language, string levels)
    {
        var path = Path.Combine(folder, $"{language}.txt");
        File.WriteAllText(path, levels);
        Assert.Empty(FindErrors(path));
    }

    [Theory]
    [InlineData("ar")]
    [InlineData("de")]
    [InlineData("en")]
    [InlineData("es")]
    [InlineData("fr")]
    [InlineData("hi")]
    public void Scrambled_letters_tell_little_about_the_word(string language)
    {
        var levels = new LevelFile(Path.Combine(AppContext.BaseDirectory, "levels", $"{language}.txt"));
        var words = levels.LevelsOf("anagram").SelectMany(static level => WordList.Parse(level.Text).Words);
        foreach (
            var letters in from anagram in words.Select(Anagram.Parse)
            where anagram.Shown == null
            select Spelling.SplitIntoTiles(anagram.Word, language)
        )
        {
            if (letters.Distinct().Count() < 3)
            {
                // Each order of "BÉBÉ" keeps some of its letters together.
                continue;
            }

            var scrambled = Puzzles.Scramble(letters, new(1));
            var inPlace = letters.Zip(scrambled).Count(static pair => pair.First == pair.Second);
            Assert.True(3 * inPlace <= letters.Count, $"{string.Concat(letters)}: {string.Concat(scrambled)}");
            Assert.DoesNotContain(
                letters.Zip(letters.Skip(1), letters.Skip(2)),
                scrambled.Zip(scrambled.Skip(1), scrambled.Skip(2)).Contains
            );
        }
    }

    [Fact]
    public void Word_search_gets_another_grid_if_most_words_have_the_same_direction()
    {
        var path = Path.Combine(folder, "en.txt");
        File.WriteAllText(path, "[word-search]\nSEA: TIDE, CORAL, ALGAE, SQUID");
        var grid =
            "T I D E X X X X\nC O R A L X X X\nA L G A E X X X\nS Q U I D X X X\n"
            + string.Concat(Enumerable.Repeat("X X X X X X X X\n", LetterGrid.Size - 4));
        File.WriteAllText(Path.ChangeExtension(path, ".grids"), $"SEA\n{grid}");
        Assert.Contains(FindErrors(path), static error => error.Contains("same direction"));

        CreateCheck(path).CreateGrids();
        Assert.Empty(FindErrors(path));
    }

    [Fact]
    public void Suitable_grid_of_a_word_search_stays_the_same()
    {
        var path = Path.Combine(folder, "en.txt");
        var gridPath = Path.ChangeExtension(path, ".grids");
        File.WriteAllText(path, "[word-search]\nSEA: TIDE");
        var grid =
            "SEA\nT I D E X X X X\n" + string.Concat(Enumerable.Repeat("X X X X X X X X\n", LetterGrid.Size - 1));
        File.WriteAllText(gridPath, grid);

        CreateCheck(path).CreateGrids();
        Assert.Equal(grid, File.ReadAllText(gridPath));
    }

    [Fact]
    public void Misspelled_word_in_mini_game_levels_is_reported()
    {
        var path = Path.Combine(folder, "de.txt");
        File.WriteAllText(path, "[missing-letter]\n🚲 FAH[RHAT]RRAD, 🧳 KO[FVPB]FER");
        Assert.Equal(["FAHRRRAD"], CreateCheck(path).FindUnknownWords());
    }

    [Theory]
    [InlineData("WHALE", "W H A L E S X X", "other words in its grid: WHALES")]
    [InlineData("TUB", "T U B U M X X X", "offensive word in its grid: BUM")]
    public void Word_search_with_an_unwanted_word_around_a_hidden_one_gets_another_grid(
        string word,
        string row,
        string expected
    )
    {
        var path = Path.Combine(folder, "en.txt");
        File.WriteAllText(path, $"[word-search]\nSEA: {word}");
        var grid = $"{row}\n" + string.Concat(Enumerable.Repeat("X X X X X X X X\n", LetterGrid.Size - 1));
        File.WriteAllText(Path.ChangeExtension(path, ".grids"), $"SEA\n{grid}");
        Assert.Contains(FindErrors(path), error => error.Contains(expected));

        CreateCheck(path).CreateGrids();
        Assert.Empty(FindErrors(path));
    }

    [Theory]
    [InlineData("ar")]
    [InlineData("de")]
    [InlineData("en")]
    [InlineData("es")]
    [InlineData("fr")]
    [InlineData("hi")]
    public void Word_search_grids_contain_no_offensive_word(string language)
    {
        var levels = new LevelFile(Path.Combine(AppContext.BaseDirectory, "levels", $"{language}.txt"));
        var grids = new GridFile(levels);
        foreach (var level in levels.LevelsOf("word-search"))
        {
            Assert.Empty(FindOffensiveWords(grids.Find(WordList.Parse(level.Text))!, language));
        }
    }

    [Theory]
    [InlineData("en", "TUB", "T U B", "")]
    [InlineData("en", "TUB", "T U B U M", "BUM")]
    [InlineData("en", "GLASSES", "G L A S S E S", "")]
    [InlineData("en", "PARCEL", "P A R C E L", "CRAP")]
    [InlineData("en", "SEX", "S E X", "SEX")]
    [InlineData("es", "TOS", "T O S Q A Ñ O", "")]
    [InlineData("es", "TOS", "T O S Q P Ú T A", "PÚTA")]
    [InlineData("ar", "ثوم", "ث و م أ ح م ق", "أحمق")]
    [InlineData("hi", "आलू", "आ लू न गाँ ड", "गाँड")]
    public void Offensive_words_are_found_unless_they_are_a_part_of_a_hidden_word(
        string language,
        string word,
        string letters,
        string expected
    )
    {
        string[] row = [.. letters.Split(' '), .. Enumerable.Repeat("-", LetterGrid.Size)];
        var rows = Enumerable.Repeat(Enumerable.Repeat("-", LetterGrid.Size).ToArray(), LetterGrid.Size).ToArray();
        rows[3] = row[..LetterGrid.Size];
        Assert.Equal(expected, string.Join(' ', FindOffensiveWords(LetterGrid.Find(new("", [word]), rows)!, language)));
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    private static IEnumerable<string> FindOffensiveWords(LetterGrid grid, string language) =>
        grid.FindOffensiveTexts(new(language)).Select(cells => string.Concat(grid.Read(cells)));

    private static List<string> FindErrors(string path) => CreateCheck(path).FindErrors();

    private static AnswerCheck CreateCheck(string path)
    {
        var levels = new LevelFile(path);
        Assert.SkipUnless(AnswerCheck.IsPossible(levels.Language), "The dictionaries for the check aren't installed.");
        return new(levels, new(levels), Path.Combine(AppContext.BaseDirectory, "words", levels.Language));
    }
}
