/*
 * Generates levels from made-up categories and checks the rules they keep, from the distance
 * between repeated categories to the win rate of simulated players. Most tests read the shared
 * list Levels, which is generated once, so a test that changes a level must work on a copy. Tests
 * with special needs build their own Language and call Make, or Start if they also need the
 * shortages or want recorded levels repaired. Tests of recorded or published levels write to a
 * temporary folder and delete it at the end.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.RegularExpressions;
using Lexora.LevelCompiler;
using Lexora.LevelCompiler.Checking;
using Lexora.LevelCompiler.Making;
using Lexora.LevelCompiler.Playing;
using Lexora.LevelCompiler.Words;

namespace Lexora.Domain.Tests;

public class LevelCompilerTests
{
    /// <summary>
    /// Several tests pick levels by position, such as Levels[39] for level 40, so a much smaller
    /// number would break them. Tests about late levels generate 130 of their own, because those
    /// rules apply after level 100.
    /// </summary>
    private const int Count = 60;

    /// <summary>Levels of every type, generated from made-up words.</summary>
    private static readonly List<Level> Levels = Make();

    private static Collection Main => Collection.Main;

    /// <summary>
    /// Each call generates everything anew, which lets a test compare two runs. The empty list
    /// stands where the event tests pass the levels of the main collection, whose categories they
    /// must avoid.
    /// </summary>
    private static List<Level> Make() => Main.Make(Words(new() { Main = Count }), []);

    private static Language Words(LevelsFile requests) => new("en", Categories(), requests);

    /// <summary>
    /// Throws if two categories have the same name, so the names made up here must be unique.
    /// </summary>
    private static Dictionary<string, Category> ByName(Language language) =>
        language.Categories.ToDictionary(category => category.Name);

    /// <summary>
    /// Makes 240 ordinary categories and 60 picture categories. HOST7, for example, has the words
    /// PICTURE7, SHARED3 and HOST7-0 to HOST7-5. The first links it to a picture category, and the
    /// second is also in HOST6, so the generator must cope with words that belong to two
    /// categories.
    /// </summary>
    private static List<Category> Categories(int? difficulty = null)
    {
        var hosts = Enumerable
            .Range(0, 240)
            .Select(i => Category($"HOST{i}", null, i, [$"PICTURE{i}", $"SHARED{i / 2}"], difficulty: difficulty));
        var pictures = Enumerable
            .Range(0, 60)
            .Select(i => Category($"PICTURE{i}", "🎸", i, [], difficulty: difficulty));
        // Ordinary categories come first and pictures last. The test with too few words relies on
        // this when it takes 60 from each end.
        return [.. hosts, .. pictures];
    }

    /// <summary>
    /// The number spreads the properties: difficulty runs from 1 to 3, and every fourth category
    /// has a fact. It also selects words of other categories that would fit here: number 5 accepts
    /// HOST6-1 and HOST7-2, which makes misleading words possible. Tests that add categories use
    /// numbers from 1000, so these words belong to no existing HOST. Extra words are placed before
    /// the numbered ones and thus count as more familiar.
    /// </summary>
    private static Category Category(
        string name,
        string? emoji,
        int number,
        IEnumerable<string> words,
        string? theme = null,
        int? difficulty = null
    ) =>
        new(
            Word(name, emoji),
            difficulty ?? 1 + number % 3,
            theme ?? $"theme {number}",
            new HashSet<string>(),
            [.. words.Concat(Enumerable.Range(0, 6).Select(i => $"{name}-{i}")).Select(word => Word(word))],
            [
                Word($"HOST{number + 1}-1"),
                Word($"HOST{number + 2}-2"),
                .. Enumerable.Range(0, 8).Select(i => Word($"OTHER {name}-{i}")),
            ],
            number % 4 > 0 ? [] : [new(Word($"{name}-3"), $"About {name}-3")]
        );

    private static Word Word(string text, string? emoji = null) => new(text, emoji, Grammar.Of("en"));

    [Fact]
    public void Generated_levels_are_valid_and_the_same_on_every_machine()
    {
        // The culture belongs to the thread, so it is put back before the assertions, and the
        // second run below uses the usual one.
        var culture = CultureInfo.CurrentCulture;
        // Turkish has its own upper and lower case of the letter i and a decimal comma, so code
        // that compares, changes case or formats by the current culture would probably give other
        // levels here.
        CultureInfo.CurrentCulture = new("tr-TR");
        var again = Make();
        CultureInfo.CurrentCulture = culture;

        Assert.All(Levels, level => Assert.Empty(LevelRules.FindViolations(level)));
        // Compares the complete JSON, so a difference in any serialized property counts, not just
        // in the words.
        Assert.Equal(JsonSerializer.Serialize(Make(), Level.Json), JsonSerializer.Serialize(again, Level.Json));
    }

    [Fact]
    public void Category_is_not_used_again_for_at_least_20_levels()
    {
        // Lists one entry for each category of each level, in the order of the levels. The words
        // are sorted, so two uses with the same words are equal even if their order differs.
        var uses = Levels.SelectMany(
            level => level.GetWords().GroupBy(word => word.GetCategoryText()),
            (level, words) =>
                (
                    level.levelNumber,
                    Category: words.Key,
                    Words: string.Join(',', words.Select(word => word.GetWordText()).Order())
                )
        );

        Assert.All(uses.GroupBy(use => use.Category), category =>
        {
            // Pairs each use with the next one. Levels 3 and 23 may share a category, but 3 and 22
            // may not.
            Assert.All(category.Zip(category.Skip(1)), pair =>
                Assert.True(pair.Second.levelNumber - pair.First.levelNumber >= 20)
            );
            // A category may return later, but with at least one other word.
            Assert.Distinct(category.Select(use => use.Words));
        });
    }

    [Fact]
    public void Each_level_of_an_event_has_two_of_its_categories_and_none_returns_in_the_same_set()
    {
        // The part of the theme before the hyphen is the event, so these 80 categories belong to
        // "harvest" and the ten below to another event. A set of 25 levels with two each needs 50
        // different ones.
        var written = Enumerable
            .Range(0, 80)
            .Select(i => Category($"SHEAF{i}", null, 1000 + 2 * i, [], $"harvest-{i % 5}"));
        var others = Enumerable.Range(0, 10).Select(i => Category($"SLEDGE{i}", null, 2000 + 2 * i, [], "snowfall-1"));
        var language = new Language(
            "en",
            [.. Categories(), .. written, .. others],
            new() { Season = new Dictionary<string, int> { ["harvest"] = 25 } }
        );
        static List<string> GetEventCategories(Level level) =>
            level.GetUniqueCategories().FindAll(name => name.StartsWith("SHEAF", StringComparison.Ordinal));

        // An event has several sets. Each is made separately, with the main levels as the ones
        // that players may see alongside.
        var sets = Collection
            .All.Where(collection => collection.Event == "harvest")
            .Select(collection => collection.Make(language, Levels))
            .ToList();

        Assert.All(sets, set =>
        {
            Assert.Equal(25, set.Count);
            Assert.All(set, level => Assert.Equal(2, GetEventCategories(level).Count));
            Assert.Distinct(set.SelectMany(GetEventCategories));
            // Categories of another event must stay out, even though the language offers them.
            Assert.DoesNotContain(set, level =>
                level.GetUniqueCategories().Exists(name => name.StartsWith("SLEDGE", StringComparison.Ordinal))
            );
            // Compares levels at the same position, so level 7 of the set has no category of main
            // level 7. Zip ends with the shorter list, which is the set.
            Assert.All(Levels.Zip(set), pair =>
                Assert.Empty(pair.First.GetUniqueCategories().Intersect(pair.Second.GetUniqueCategories()))
            );
        });
    }

    [Fact]
    public void Events_repeat_few_categories_and_words_of_the_event_before_them()
    {
        // Each category has eight words here, enough for two rows of four without a common word.
        // That makes the limit of one common word below achievable.
        var language = new Language(
            "en",
            [
                .. Categories(),
                .. Enumerable
                    .Range(0, 80)
                    .Select(i =>
                        Category($"SHEAF{i}", null, 1000 + 2 * i, [$"SHEAF{i}-A", $"SHEAF{i}-B"], $"harvest-{i % 5}")
                    ),
            ],
            new() { Season = new Dictionary<string, int> { ["harvest"] = 25 } }
        );

        // Makes all collections together, since a set can only avoid the words of the event before
        // it if that one is known.
        var sets = Pack.MakeAll(language).FindAll(pack => pack.Collection.Event == "harvest");

        Assert.All(sets.Zip(sets.Skip(1)), pair =>
        {
            var returns = new EventReturns(pair.Second, pair.First);
            // Two sets of 50 categories from 80 must share at least 20, so an empty result would
            // mean that returns aren't detected.
            Assert.NotEmpty(returns.Rows);
            Assert.InRange(returns.Share, 0, 0.15);
            Assert.All(returns.Rows, row => Assert.InRange(row.CommonWords.Count, 0, 1));
        });
    }

    /// <summary>Winter starts in November with the last set of its event.</summary>
    [Fact]
    public void Event_before_the_first_one_of_winter_is_the_last_one_of_autumn() =>
        Assert.Equal(
            ["harvest-3", "snowfall-3", "snowfall-1", "snowfall-2"],
            ((string[])["snowfall-3", "snowfall-1", "snowfall-2", "blossom-1"]).Select(set =>
                Path.GetFileName(
                    Collection
                        .All.Single(collection => Path.GetFileName(collection.Folder) == set)
                        .PreviousEvent!.Folder
                )
            )
        );

    [Fact]
    public void Late_hard_levels_have_no_rows_that_a_child_sorts_at_once()
    {
        var categories = Categories().ToDictionary(category => category.Name);
        var language = Words(new() { Main = 130 });

        // Only levels after the first 100 are held to this rule, and the rows are read back from
        // the finished level.
        var hard = Main.Make(language, [])
            .Skip(100)
            .Where(level => level.levelDifficulty == "hard")
            .Select(level => MisleadingWords.GetRows(level, categories))
            .ToList();

        // Without this check, the next one would also pass if there were no hard levels at all.
        Assert.NotEmpty(hard);
        Assert.All(hard, rows => Assert.Empty(ObviousRows.FindAll(rows)));
    }

    [Fact]
    public void Recording_the_levels_again_replaces_easy_categories_of_late_levels()
    {
        var language = Words(new() { Main = 130 });
        var categories = ByName(language);
        var levels = Main.Make(language, []);
        // The plan has one entry per level in the same order, which lets CountTooEasy pair them by
        // position.
        var minimum = Main.Plan(language.Requests).Select(shape => shape.MinDifficulty).ToList();

        // Passes the generated levels back as if they had been recorded, with their rows and no
        // fact. When repairing, a recorded level is kept unless it breaks an aim, so only easy
        // late levels should get other categories.
        var changed = Main.Start(
                language with
                {
                    Generated = levels.ToDictionary(
                        level => (Main.Folder, level.levelNumber),
                        level => new LevelContent(MisleadingWords.GetRows(level, categories), null)
                    ),
                },
                Main.CreatePicker(language, new HashSet<(int, string)>()),
                [],
                [],
                isRepairing: true
            )
            .ConvertAll(level => level.Result);

        // The test has few words, so not all levels can be improved.
        Assert.InRange(CountTooEasy(changed), 0, CountTooEasy(levels) / 2);
        // Compares the rows as text. The first 100 levels must come through the repair unchanged.
        Assert.Equal(levels.Take(100).Select(GeneratedLevels.RowsOf), changed.Take(100).Select(GeneratedLevels.RowsOf));

        // A level is too easy if the average difficulty of its categories is below the planned
        // minimum. The small tolerance keeps rounding of the average from counting as a
        // difference.
        int CountTooEasy(IEnumerable<Level> all) =>
            all.Zip(minimum)
                .Count(level =>
                    level.First.GetUniqueCategories().Average(name => categories[name].Difficulty)
                    < level.Second - 0.001
                );
    }

    [Fact]
    public void Validation_reports_late_levels_that_are_as_easy_as_early_ones()
    {
        // With difficulty 1 everywhere, the generator has no means to make late levels harder, so
        // the report must name them all.
        var language = new Language("en", Categories(difficulty: 1), new() { Main = 130 });

        var found = VarietyAims.FindMissing(language, [new(Main, language, Main.Make(language, []), [])]).ToList();

        // One message for each level from 101 to 130.
        Assert.Equal(30, found.Count(text => text.Contains("only has easy categories")));
        Assert.Equal(4, found.Count(text => text.Contains("aren't harder than those before them")));
    }

    /// <summary>
    /// Compares words instead of categories, because different categories can share one: HOST0 and
    /// HOST1 both have SHARED0.
    /// </summary>
    [Fact]
    public void Successive_levels_have_no_word_in_common() =>
        Assert.All(Levels.Zip(Levels.Skip(1)), pair =>
            Assert.Empty(
                pair.First.GetWords()
                    .Select(word => word.GetWordText())
                    .Intersect(pair.Second.GetWords().Select(word => word.GetWordText()))
            )
        );

    /// <summary>People proofread the generated levels, so a corrected word must not change any other level.</summary>
    [Fact]
    public void Ambiguous_word_of_a_level_is_replaced_without_changing_other_levels()
    {
        var folder = Directory.CreateTempSubdirectory("lexora").FullName;
        GeneratedLevels.Write(folder, [(Main, Levels)]);
        // The level with number 40. Levels before and after it would reveal a change that spreads.
        var level = Levels[39];
        var owner = level.GetUniqueCategories()[^1];
        var other = level.GetUniqueCategories()[^2];
        // The last word of the last category. The list below makes it fit the category before that
        // one too, so the recorded level becomes ambiguous.
        var word = level.GetCellsByCategory(owner)[^1].GetWordText();
        var found = Categories()
            .ConvertAll(category =>
                category.Name != other
                    ? category
                    : new(
                        Word(other),
                        category.Difficulty,
                        category.Theme,
                        category.RelatedCategories,
                        category.Words,
                        [Word($"{other}-X"), Word(word)],
                        category.Facts
                    )
            );

        // Make reads the recorded rows and should replace just what the changed categories no
        // longer allow.
        var levels = Main.Make(
            new("en", found, new() { Main = Count }) { Generated = GeneratedLevels.Read(folder, found) },
            []
        );
        var changed = GeneratedLevels.FindChanges(folder, [(Main, levels)]);
        // Added after the comparison, so it can't affect it. The line repeats level 1 and names a
        // category that doesn't exist, so reading the file must fail.
        File.AppendAllText(Path.Combine(folder, "levels.generated"), "levels 1: A = B, C, D, E");

        Assert.Equal(["levels 40"], changed);
        // Three of the four words stay: the ambiguous one is exchanged without a new choice for
        // the whole row.
        Assert.Equal(
            3,
            levels[39]
                .GetCellsByCategory(owner)
                .Select(cell => cell.GetWordText())
                .Intersect(level.GetCellsByCategory(owner).Select(cell => cell.GetWordText()))
                .Count()
        );
        Assert.DoesNotContain(levels[39].GetWords(), cell => cell.GetWordText() == word);
        // The file has one line per level, so the added line has the number 61, and the message
        // must point to it.
        Assert.Contains(
            $"({Count + 1}): error",
            Assert.Throws<WordFileException>(() => GeneratedLevels.Read(folder, found)).Message
        );
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Recording_the_levels_again_replaces_only_the_row_that_returns_too_early()
    {
        var folder = Directory.CreateTempSubdirectory("lexora").FullName;
        GeneratedLevels.Write(folder, [(Main, Levels)]);
        var file = Path.Combine(folder, "levels.generated");
        var lines = File.ReadAllLines(file);
        // Copies the last row of level 36 over the last row of level 40. The category then returns
        // after 4 levels instead of at least 20.
        var early = lines[35].Split(" | ")[^1];
        var kept = lines[39].Split(" | ")[..^1];
        lines[39] = string.Join(" | ", kept.Append(early));
        File.WriteAllLines(file, lines);
        var language = Words(new() { Main = Count });

        // Unlike plain generation from recorded rows, repairing also replaces rows that are valid
        // by themselves but return too early.
        var levels = Main.Start(
                language with
                {
                    Generated = GeneratedLevels.Read(folder, language.Categories),
                },
                Main.CreatePicker(language, new HashSet<(int, string)>()),
                [],
                [],
                isRepairing: true
            )
            .ConvertAll(level => level.Result);

        Assert.Equal(["levels 40"], GeneratedLevels.FindChanges(folder, [(Main, levels)]));
        // The last row has no "levels 36:" before it, so the text up to the equals sign is the
        // category's name.
        var category = early.Split(" = ")[0];
        Assert.DoesNotContain(category, levels[39].GetUniqueCategories());
        // Counts the new rows that are also in the edited line. A substring search is needed
        // because that line begins with the number of the level. The copied row is gone, so the
        // matches are the kept ones.
        Assert.Equal(
            kept.Length,
            GeneratedLevels.RowsOf(levels[39]).Split(" | ").Count(row => lines[39].Contains(row))
        );
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Validation_reports_rows_and_misleading_words_that_return()
    {
        var language = Words(new() { Main = Count });
        // Needs a level with a misleading word, since a copy of any other level could only trigger
        // the first of the two reports.
        var hard = Levels.Find(level => MisleadingWords.FindAll(level, ByName(language)).Any())!;
        // A copy by way of JSON, so that the new number doesn't change the level in the shared
        // list.
        var again = JsonSerializer.Deserialize<Level>(JsonSerializer.Serialize(hard, Level.Json), Level.Json)!;
        again.levelNumber = Count + 1;

        // The unchanged levels must give no report, so what is found below comes from the copy.
        Assert.Empty(new Pack(Main, language, Levels, []).FindRepetitions());

        var found = new Pack(Main, language, [.. Levels, again], []).FindRepetitions();
        // The copy repeats every category of the level with the same words, which gives one report
        // for each.
        Assert.Equal(hard.themeCount, found.Count(text => text.Contains("has the same row as")));
        Assert.Contains(found, text => text.Contains("misleads players in the same way as"));
    }

    [Fact]
    public void Level_keeps_one_of_two_categories_that_were_later_marked_as_related()
    {
        var folder = Directory.CreateTempSubdirectory("lexora").FullName;
        GeneratedLevels.Write(folder, [(Main, Levels)]);
        var before = Levels[39].GetUniqueCategories();
        // Only the last category names the other one as related. The relation must count in both
        // directions, and either of the two may be the one that is replaced.
        var found = Categories()
            .ConvertAll(category =>
                category.Name != before[^1]
                    ? category
                    : new(
                        category.Title,
                        category.Difficulty,
                        category.Theme,
                        new HashSet<string> { before[^2] },
                        category.Words,
                        [],
                        category.Facts
                    )
            );

        var levels = Main.Make(
            new("en", found, new() { Main = Count }) { Generated = GeneratedLevels.Read(folder, found) },
            []
        );

        Assert.Equal(["levels 40"], GeneratedLevels.FindChanges(folder, [(Main, levels)]));
        // Exactly one of the earlier categories is missing, so the others weren't chosen anew.
        Assert.Single(before.Except(levels[39].GetUniqueCategories()));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Level_word_is_replaced_if_words_of_different_rows_would_form_another_category()
    {
        var folder = Directory.CreateTempSubdirectory("lexora").FullName;
        GeneratedLevels.Write(folder, [(Main, Levels)]);
        // Takes the last two words of each of the last two categories, four words in all.
        var rows = Levels[39]
            .GetUniqueCategories()
            .TakeLast(2)
            .SelectMany(name => Levels[39].GetCellsByCategory(name).TakeLast(2))
            .Select(cell => cell.GetWordText())
            .ToList();
        // The new category accepts these four words, so players could put them in one row although
        // they belong to two. ANOTHER gives it a fifth word that isn't in the level.
        List<Category> found =
        [
            .. Categories(),
            new(
                Word("CHANCE"),
                1,
                "chance",
                new HashSet<string>(),
                [.. rows.Append("ANOTHER").Select(word => Word(word))],
                [],
                []
            ),
        ];

        var levels = Main.Make(
            new("en", found, new() { Main = Count }) { Generated = GeneratedLevels.Read(folder, found) },
            []
        );

        Assert.Equal(["levels 40"], GeneratedLevels.FindChanges(folder, [(Main, levels)]));
        // Three of the four words remain: replacing one is enough, because the new category can
        // then no longer fill a row.
        Assert.Equal(3, levels[39].GetWords().Count(cell => rows.Contains(cell.GetWordText())));
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>
    /// Only an editor can decide whether a category that lists UMBRELLA also accepts WET UMBRELLA. If two categories
    /// may each accept a word of the other, swapping these words might also solve the level. The phrases in this test
    /// look like HOST45-5, where 5 is the main word.
    /// </summary>
    [Fact]
    public void Level_compiler_warns_about_a_possible_second_solution_until_the_word_is_marked_as_checked()
    {
        // Categories that already mislead each other on purpose are left out, so that the only
        // possible exchange is the one this test creates.
        var misleading = MisleadingWords
            .FindAll(Levels[39], Categories().ToDictionary(category => category.Name))
            .SelectMany(pair => new[] { pair.Owner.Name, pair.Lure.Name });
        // Takes two categories with the last word of each. FindWarnings later lets each accept the
        // main word of the other.
        var rows = Levels[39]
            .GetUniqueCategories()
            .Except(misleading)
            .TakeLast(2)
            .Select(name => (Name: name, Word: Word(Levels[39].GetCellsByCategory(name)[^1].GetWordText())))
            .ToList();

        Assert.Empty(FindWarnings([], []));
        Assert.EndsWith(
            $"level 40 may also have {rows[0].Word.Text} in {rows[1].Name}, {rows[1].Word.Text} in {rows[0].Name}",
            Assert.Single(FindWarnings(rows, []))
        );
        // Marking one of the two words is enough, because an exchange needs both.
        Assert.Empty(FindWarnings(rows, [rows[1].Word]));

        // Builds the language again with the given categories changed. Each of them accepts the
        // last part of the other's word, so "5" for HOST45-5, and not the whole phrase. That is
        // why the result is a warning and not a certain second solution. With no rows, the
        // categories stay as they are.
        IEnumerable<string> FindWarnings(IEnumerable<(string Name, Word Word)> found, IReadOnlyList<Word> lookedAt)
        {
            var language = new Language(
                "en",
                Categories()
                    .ConvertAll(category =>
                        !found.Any(row => row.Name == category.Name)
                            ? category
                            : new(
                                category.Title,
                                category.Difficulty,
                                category.Theme,
                                category.RelatedCategories,
                                category.Words,
                                found
                                    .Where(row => row.Name != category.Name)
                                    .Select(row => Word(row.Word.Text.Split('-')[^1])),
                                category.Facts,
                                lookedAt
                            )
                    ),
                new()
            );
            // Only level 40 is checked, so a warning about another level can't get into the
            // result.
            return Warnings.FindAll(language, [new(Main, language, [Levels[39]], [])], "");
        }
    }

    [Fact]
    public void Level_row_always_contains_the_required_word_of_its_category()
    {
        // Marks the last word of each ordinary category as required. It is the least familiar one,
        // so early levels would hardly choose it by themselves.
        var found = Categories()
            .ConvertAll(category =>
                category.IsPicture
                    ? category
                    : new(
                        Word(category.Name),
                        category.Difficulty,
                        category.Theme,
                        category.RelatedCategories,
                        [
                            .. category.Words.Select(
                                (word, place) => place == category.Words.Count - 1 ? word with { IsKey = true } : word
                            ),
                        ],
                        [],
                        []
                    )
            );
        var levels = Main.Make(new("en", found, new() { Main = 20 }), []);
        // Picture categories have no required word and are skipped. For HOST12, the row must
        // contain HOST12-5.
        Assert.All(
            levels
                .SelectMany(level => level.GetWords().GroupBy(cell => cell.GetCategoryText()))
                .Where(row => row.Key.StartsWith("HOST")),
            row => Assert.Contains(row, cell => cell.GetWordText() == $"{row.Key}-5")
        );
    }

    [Fact]
    public void Category_names_that_start_alike_are_spread_evenly_over_the_levels()
    {
        // Half of the 600 names start in one of two ways, so a random choice would put them into
        // nearly every level. The language has no pictures.
        var language = new Language(
            "en",
            [
                .. Enumerable.Range(0, 150).Select(i => Category($"THEY {i}", null, 4 * i, [])),
                .. Enumerable.Range(0, 150).Select(i => Category($"___ {i}", null, 1000 + 4 * i, [])),
                .. Enumerable.Range(0, 300).Select(i => Category($"OTHER{i}", null, 2000 + 4 * i, [])),
            ],
            new() { Main = 40 }
        );

        var levels = Main.Make(language, []);

        Assert.Equal(40, levels.Count);
        // The second number is the length of the stretch of levels in which three may have such a
        // name.
        Check("THEY", 9);
        Check("___", 6);

        void Check(string start, int around)
        {
            var has = levels.ConvertAll(level =>
                level.GetUniqueCategories().Exists(name => name.StartsWith(start, StringComparison.Ordinal))
            );
            // At least one level must have such a name, or the limit would prove nothing. For 40
            // levels, the upper bound is 40 * 3 / 9 = 13 for THEY and 40 * 3 / 6 = 20 for the
            // other start.
            Assert.InRange(has.Count(there => there), 1, has.Count * 3 / around);
            // Moves a window over the levels, since the total alone would allow all of them in a
            // row.
            Assert.All(Enumerable.Range(0, has.Count - around), first =>
                Assert.InRange(has.Skip(first).Take(around).Count(there => there), 0, 3)
            );
        }
    }

    [Fact]
    public void Generated_levels_have_distance_between_related_categories_and_regular_wordplay()
    {
        // Relates each category to the one 100 places further on, starting again after 240, so
        // HOST150 gets HOST10. Every fifth category is marked as wordplay.
        var categories = Categories()
            .Index()
            .Select(entry => new Category(
                entry.Item.Title,
                entry.Item.Difficulty,
                entry.Item.Theme,
                new HashSet<string> { $"HOST{(entry.Index + 100) % 240}" },
                entry.Item.Words,
                [],
                []
            )
            {
                IsClever = entry.Index % 5 == 0,
            })
            .ToDictionary(category => category.Name);

        var levels = Main.Make(new("en", [.. categories.Values], new() { Main = 40 }), [])
            .ConvertAll(level => level.GetUniqueCategories().ConvertAll(name => categories[name]));

        // Looks three levels ahead from each level. Looking back isn't necessary, because each
        // pair is met from its earlier level.
        Assert.All(levels.Index(), level =>
            Assert.DoesNotContain(levels.Skip(level.Index + 1).Take(3).SelectMany(next => next), other =>
                level.Item.Exists(other.IsNeighborOf)
            )
        );
        // From level 12 on, two successive levels must have at least one wordplay category between
        // them. The 29 levels leave a single one at the end, which must have one itself.
        Assert.All(levels.Skip(11).Chunk(2), pair => Assert.Contains(pair, level => level.Exists(row => row.IsClever)));
    }

    [Theory]
    [InlineData(90, false)]
    [InlineData(300, true)]
    public void Validation_reports_daily_categories_that_return_within_four_weeks(int categories, bool isValid)
    {
        // The collection whose number of levels is set by Emoji, with one level per day.
        var daily = Collection.All[1];
        var language = new Language(
            "en",
            [.. Enumerable.Range(0, categories).Select(number => EmojiCategory(number, words: 8))],
            new() { Emoji = 100 }
        );

        // With 90 categories for 100 levels, some must return soon. The generator still delivers
        // levels then, and it is up to the validation to report them.
        var found = new Pack(daily, language, daily.Make(language, []), []).FindRepetitions();

        Assert.Equal(isValid, !found.Exists(text => text.Contains("again, only")));
    }

    [Fact]
    public void Emoji_category_has_new_emojis_when_it_is_used_again()
    {
        // Even numbers get five words and odd numbers six. The name ends with this number, which
        // the check below reads back.
        var language = new Language(
            "en",
            [.. Enumerable.Range(0, 90).Select(number => EmojiCategory(number, words: 5 + number % 2))],
            new() { Emoji = 60 }
        );

        // Collects for each category the words of each of its uses, in the order of the days.
        var uses = Collection
            .All[1]
            .Make(language, [])
            .SelectMany(level => level.GetWords().GroupBy(word => word.GetCategoryText(), word => word.GetWordText()))
            .GroupBy(row => row.Key, row => row.ToList())
            .ToList();

        // Makes sure that some category returns, as the next check would otherwise have nothing to
        // compare.
        Assert.Contains(uses, row => row.Count() > 1);
        Assert.All(uses, row =>
            Assert.All(row.Zip(row.Skip(1)), pair =>
                Assert.InRange(
                    pair.Second.Except(pair.First).Count(),
                    int.Parse(row.Key.Split('.')[1], CultureInfo.InvariantCulture) == 5 ? 1 : 2,
                    4
                )
            )
        );
    }

    /// <summary>A category whose words have emojis. Its name contains the number of words.</summary>
    private static Category EmojiCategory(int number, int words) =>
        new(
            Word($"ROW{number}.{words}"),
            1,
            $"theme {number}",
            new HashSet<string>(),
            [.. Enumerable.Range(0, words).Select(i => Word($"FACE{number}-{i}", $"{number}:{i}"))],
            [],
            []
        );

    [Fact]
    public void Emoji_wordplay_appears_in_the_daily_challenge_at_most_every_tenth_day()
    {
        // Every third category, 40 in all, has the wordplay theme, far more than the limit lets
        // in.
        var language = new Language("en", [.. Enumerable.Range(0, 120).Select(Row)], new() { Emoji = 60 });

        var days = Collection
            .All[1]
            .Make(language, [])
            .Index()
            .Where(day =>
                day.Item.GetUniqueCategories().Exists(name => name.StartsWith("BEFORE", StringComparison.Ordinal))
            )
            .Select(day => day.Index)
            .ToList();

        // With ten days between them, 60 days have room for six at most: days 0, 10, 20, 30, 40
        // and 50. The lower bound shows that the limit doesn't shut them out.
        Assert.InRange(days.Count, 2, 6);
        Assert.All(days.Zip(days.Skip(1)), pair => Assert.True(pair.Second - pair.First >= 10));

        // The theme marks a category as wordplay, and the name merely lets the test find it. All
        // other themes differ, so they can't cause a limit of their own.
        static Category Row(int number) =>
            new(
                Word($"{(number % 3 == 0 ? "BEFORE" : "ROW")}{number}"),
                1,
                number % 3 == 0 ? "emoji-wordplay" : $"theme {number}",
                new HashSet<string>(),
                [.. Enumerable.Range(0, 6).Select(i => Word($"FACE{number}-{i}", $"{number}:{i}"))],
                [],
                []
            );
    }

    [Fact]
    public void Level_compiler_uses_the_configured_theme_for_level_25()
    {
        // The numbers are 30 apart, so these categories share no words and don't mislead each
        // other.
        string[] theme = ["HOST10", "HOST40", "HOST70", "HOST100", "HOST130"];

        var levels = Main.Make(Words(new() { Main = 30, Themes = [theme] }), []);

        Assert.Equal(theme.Order(), levels[24].GetUniqueCategories().Order());
        // Since a category returns after 20 levels at the earliest, levels 6 to 24 and 26 to 30
        // can't have these. Level 5 is exactly 20 before level 25, so it and those before it may.
        Assert.DoesNotContain(levels, level =>
            level.levelNumber != 25 && level.GetUniqueCategories().Intersect(theme).Any() && level.levelNumber > 5
        );
    }

    /// <summary>Analytics services would parse a GUID that consists of digits and a single "e" as a number.</summary>
    [Fact]
    public void Level_GUID_never_looks_like_a_number_to_analytics_services() =>
        Assert.All(Levels, static level => Assert.Matches("^[0-9]+-[0-9a-f]+$", level.guid));

    [Fact]
    public void Language_with_too_few_words_gets_fewer_levels_and_a_warning()
    {
        // Takes 60 ordinary and 60 picture categories, which can't fill 60 levels without
        // returning too early.
        var few = new Language("en", [.. Categories().Take(60), .. Categories().TakeLast(60)], new() { Main = Count });

        var shortages = new List<string>();
        // Start adds a text to the list when it can't make all levels, and it returns those it
        // could make instead of throwing.
        var levels = Main.Start(few, Main.CreatePicker(few, new HashSet<(int, string)>()), [], shortages);

        Assert.InRange(levels.Count, 1, Count - 1);
        // The shortages must reach the summary that is shown for the collection.
        Assert.Contains($"{levels.Count} of {Count} levels", new Pack(Main, few, [], shortages).Size);
    }

    [Fact]
    public void Every_category_with_hidden_words_starts_the_level_with_two_or_three_of_them()
    {
        // The first level with a picture isn't held to this rule.
        var pictures = Levels.FindAll(level => level.GetPictureCategories().Count > 0).Skip(1).ToList();

        Assert.NotEmpty(pictures);
        Assert.All(pictures, level =>
        {
            // Counts for each category the words that aren't visible yet in the starting layout of
            // the first attempt.
            var waiting = new LevelPlay(level, 0)
                .Board.Cells.Where(cell => cell.IsHidden)
                .CountBy(cell => cell.Category);
            Assert.All(waiting, category => Assert.InRange(category.Value, 2, 3));
        });
    }

    [Fact]
    public void Every_third_level_has_a_fact_about_a_word_on_its_board()
    {
        // Checks both directions for levels 1 to 45: level 6 must have a fact, and level 7 must
        // not. Later levels may lack one, but the two checks below apply to them as well.
        Assert.All(Levels.Take(45), level => Assert.Equal(level.levelNumber % 3 == 0, level.QuoteText != ""));
        Assert.All(Levels.Where(level => level.QuoteText != ""), level =>
            Assert.Contains(level.GetWords(), word => level.QuoteText == $"About {word.GetWordText()}")
        );
        // No fact is told twice. Empty texts are left out, since they would count as duplicates.
        Assert.Distinct(Levels.Select(level => level.QuoteText).Where(text => text != ""));
    }

    [Fact]
    public void Generated_starting_layouts_have_the_planned_numbers_of_glued_and_locked_words()
    {
        // The plan is made from the same request as the levels, so each level meets its own shape.
        Assert.All(Levels.Zip(Main.Plan(new() { Main = Count })), pair =>
        {
            var (level, shape) = pair;
            // Each level stores four starting layouts, and each attempt plays another one, so all
            // of them must match the plan.
            for (var attempt = 0; attempt < 4; attempt++)
            {
                var play = new LevelPlay(level, attempt);
                Assert.Equal((shape.Glue, shape.BoardedWords), (play.Groups.Count, play.Planks.boardedWords.Count));
                // A group of three must be there exactly if the plan wants one, and it can't want
                // one without any glue.
                Assert.Equal(shape.Glue > 0 && shape.HasGlueOfThree, play.Groups.Any(group => group.tiles.Count == 3));
            }
        });
        // At least one level must combine glue and planks, or the comparison above wouldn't cover
        // the two together.
        Assert.Contains(Levels, level => level.HasGluedGroups() && level.HasScrewdriverLayout());
        Assert.DoesNotContain(Levels, level => level.type == "color" && level.HasGluedGroups());
    }

    [Fact]
    public void Each_level_word_fits_exactly_one_category_except_for_planned_misleading_words()
    {
        var categories = Categories().ToDictionary(category => category.Name);

        Assert.All(Levels.Zip(Main.Plan(new() { Main = Count })), pair =>
        {
            var there = pair.First.GetUniqueCategories().ConvertAll(name => categories[name]);
            // Counts for each word the categories of the level that accept it. Icon tiles are
            // skipped, because their text is the name of a picture category.
            var fits = pair
                .First.GetWords()
                .Where(word => !categories.ContainsKey(word.GetWordText()))
                .Select(word => there.Count(category => category.Fits(Word(word.GetWordText()))))
                .ToList();
            // A word that fits two categories is a misleading one: HOST6-1 in a level that has
            // both HOST5 and HOST6. After level 30 there must be at least one, and there may be no
            // more than planned.
            Assert.InRange(
                fits.Count(count => count == 2),
                pair.First.levelNumber > 30 ? 1 : 0,
                pair.Second.MisleadingWords
            );
            Assert.All(fits, count => Assert.InRange(count, 1, 2));
            // Misleading words may tempt players, but they must not allow a second way to fill the
            // rows.
            Assert.Null(AlternativeSolutions.FindAll(MisleadingWords.GetRows(pair.First, categories)));
        });
    }

    [Fact]
    public void Levels_of_a_removed_language_are_deleted()
    {
        var folder = Directory.CreateTempSubdirectory("lexora").FullName;
        var output = new Output(folder);
        // Both languages get the same levels, so just the code tells their output apart.
        foreach (var code in (string[])["en", "de"])
        {
            var language = Words(new() { Main = Count }) with { Code = code };
            output.Write(language, [new(Main, language, Levels, [])]);
        }

        output.RemoveAllBut(["de"]);
        // The list still has "en", but the settings must name only languages whose levels exist.
        output.WriteSettings(["de", "en"]);

        // Read before the folder is deleted, since the checks come after that.
        var settings = File.ReadAllText(Path.Combine(folder, "settings", $"{Main.Settings}.json"));
        Assert.Equal(["de.gz"], Directory.GetFiles(Path.Combine(folder, "backend", "levels")).Select(Path.GetFileName));
        Directory.Delete(folder, recursive: true);
        Assert.Contains("\"levels/de\"", settings);
        Assert.DoesNotContain("\"levels/en\"", settings);
    }

    [Fact]
    public void Version_number_of_the_hosted_levels_increases_only_when_they_change()
    {
        var folder = Directory.CreateTempSubdirectory("lexora").FullName;
        var output = new Output(folder);
        // Requests 50 levels at first and 10 later. The totals below must include both.
        var language = Words(new() { Main = Count - 10, Later = 10 });

        // Writes the same levels twice and then one level fewer. Each call works on the output of
        // the one before, which is where the earlier version number comes from.
        var first = Write(Levels);
        var same = Write(Levels);
        var changed = Write(Levels.SkipLast(1));
        var shipped = Read(Path.Combine("settings", $"{Main.Settings}.json"));
        // The parsed JSON is in memory, so the checks can run after the files are gone.
        Directory.Delete(folder, recursive: true);

        // The total follows the levels that were written, 60 and then 59, and not the number that
        // was requested.
        Assert.Equal(
            (Count, Count - 1, Count - 1),
            (TotalOf(first.GetProperty("content")), TotalOf(changed.GetProperty("content")), TotalOf(shipped))
        );
        Assert.Equal(VersionOf(first), VersionOf(same));
        Assert.True(VersionOf(changed) > VersionOf(same));
        // The settings for the app carry the same version as the hosted levels, so the two can be
        // compared.
        Assert.Equal(VersionOf(changed), shipped.GetProperty("_LastUpdateTime").GetInt64());

        // The settings must be written after the levels, because they describe them. Returns the
        // entry of the main collection from the list for the server.
        JsonElement Write(IEnumerable<Level> levels)
        {
            output.Write(language, [new(Main, language, [.. levels], [])]);
            output.WriteSettings(["en"]);
            return Read(Path.Combine("backend", "collections.json")).GetProperty(Main.Settings);
        }

        JsonElement Read(string file) => JsonDocument.Parse(File.ReadAllText(Path.Combine(folder, file))).RootElement;

        static long VersionOf(JsonElement collection) => collection.GetProperty("v").GetInt64();

        static int TotalOf(JsonElement settings) =>
            settings.GetProperty("levelCollectionConfigData")[0].GetProperty("totalLevels").GetInt32();
    }

    [Fact]
    public void Simulated_players_win_generated_levels_as_often_as_planned()
    {
        var categories = Categories().ToDictionary(category => category.Name);
        // Plays each level 100 times and counts the games that need no more moves than the level
        // has energy. The fixed seed gives the same games in each run.
        var levels = Levels
            .Zip(Main.Plan(new() { Main = Count }), (level, shape) =>
                (
                    shape.IsHard,
                    Planned: shape.TargetWinRate,
                    Won: CasualPlayer
                        .Play(level, new(level, name => categories[name]), 100, seed: 1)
                        .Count(moves => moves <= level.energy) / 100.0
                )
            )
            .ToList();

        // The first levels must be easy to win, whatever their plan says.
        Assert.All(levels.Take(LevelPlan.GentleUpTo), static level => Assert.InRange(level.Won, 0.85, 1));
        // Compares averages for ordinary and for hard levels, because a single level can be
        // further from its aim than 0.1.
        Assert.All(levels.Skip(LevelPlan.GentleUpTo).GroupBy(static level => level.IsHard), static kind =>
            Assert.Equal(
                kind.Average(static level => level.Planned),
                kind.Average(static level => level.Won),
                tolerance: 0.1
            )
        );
    }

    [Fact]
    public void Spare_moves_decrease_smoothly_from_level_to_level_except_in_hard_levels()
    {
        // Works on the plan alone, so 300 levels are quick to check. Color levels are left out,
        // since painting words costs extra moves.
        var shapes = Main.Plan(new() { Main = 300 }).Where(shape => shape.Type != "color").ToList();
        var ordinary = shapes.FindAll(shape => !shape.IsHard).ConvertAll(shape => shape.MovesPerMove);
        var hard = shapes.FindAll(shape => shape.IsHard).ConvertAll(shape => shape.MovesPerMove);

        Assert.InRange(ordinary[0], 2.3, 2.5);
        Assert.InRange(ordinary[^1], 1.45, 1.55);
        // Compares each ordinary level with the next ordinary one, skipping hard ones between
        // them. The value must not rise, and it falls by 0.1 at most.
        Assert.All(ordinary.Zip(ordinary.Skip(1)), pair => Assert.InRange(pair.First - pair.Second, 0, 0.1));
        Assert.All(hard, ratio => Assert.InRange(ratio, 1.25, 1.6));
    }

    [Fact]
    public void Hard_levels_are_five_to_seven_levels_apart()
    {
        // Twelve themes with five empty names each are enough here, because the plan needs their
        // number and size but no categories. They are included so that themed levels can't upset
        // the distances.
        var hard = Main.Plan(new() { Main = 300, Themes = [.. Enumerable.Repeat(new string[5], 12)] })
            .Index()
            .Where(shape => shape.Item.IsHard)
            .Select(shape => shape.Index)
            .ToList();

        Assert.All(hard.Zip(hard.Skip(1)), pair => Assert.InRange(pair.Second - pair.First, 5, 7));
    }

    /// <summary>Every painted word costs a move, so players need spare moves for mistakes.</summary>
    [Fact]
    public void Color_levels_have_enough_moves_to_correct_several_wrongly_painted_words() =>
        Assert.All(Levels.Where(level => level.type == "color"), level =>
            Assert.True(level.energy >= Solver.Moves(level, 0) + 2 * 4 + 2)
        );

    [Fact]
    public void First_levels_use_the_most_familiar_words_of_each_category()
    {
        // The categories of level 2.
        var there = Categories().FindAll(category => Levels[1].GetUniqueCategories().Contains(category.Name));

        // The list of a category is sorted by familiarity, so the expected words are the first
        // four that are neither long nor claimed by another category of the level. For HOST7
        // without such obstacles, these are PICTURE7, SHARED3, HOST7-0 and HOST7-1. The order in
        // the level must be the same.
        Assert.All(there, category =>
            Assert.Equal(
                category
                    .Words.Where(word =>
                        !word.IsLong && !there.Exists(other => other != category && other.Claims(word))
                    )
                    .Take(4)
                    .Select(word => word.Text),
                Levels[1].GetCellsByCategory(category.Name).Select(cell => cell.GetWordText())
            )
        );
    }

    /// <summary>
    /// The limit on levels depends on the segment: 8 levels are fine for segment 3, while segment 1
    /// allows 3 and segment 101 allows 5. A goal that uses hints must give back more than it costs,
    /// so 1 for 2 is valid and 1 for 1 isn't.
    /// </summary>
    [Theory]
    [InlineData(
        """{ "segmentId": "1", "day": 1, "levels": 3, "categories": 12, "pictures": 1, "timeSeconds": 240, "parsedRewards": { "hintReward": 1 } }""",
        ""
    )]
    [InlineData(
        """{ "segmentId": "3", "day": 1, "levels": 8, "pictures": 2, "useHints": 1, "parsedRewards": { "hintReward": 2 } }""",
        ""
    )]
    [InlineData(
        """{ "segmentId": "1", "day": 1, "pictures": 4, "parsedRewards": { "hintReward": 1 } }""",
        "takes more than 3 levels for 4 pictures"
    )]
    [InlineData(
        """{ "segmentId": "101", "day": 1, "levels": 6, "parsedRewards": { "hintReward": 1 } }""",
        "takes more than 5 levels for 6 levels"
    )]
    [InlineData(
        """{ "segmentId": "2", "day": 1, "useHints": 1, "parsedRewards": { "hintReward": 1 } }""",
        "costs as many hints as it gives"
    )]
    public void Validation_reports_daily_goals_that_require_too_many_levels_or_hints(string day, string fault)
    {
        var faults = GoalRules
            .FindViolations(JsonDocument.Parse($$"""{ "items": [{{day}}] }""").RootElement, Levels, Count - 10)
            .ToList();

        // An empty text means that the day is valid. Otherwise there must be exactly one report,
        // so one fault doesn't cause others.
        Assert.Equal(fault.Length > 0 ? 1 : 0, faults.Count);
        Assert.All(faults, broken => Assert.Contains(fault, broken));
    }

    /// <summary>For each rule, a level and a change that breaks the rule.</summary>
    private static readonly Dictionary<string, (int Level, Action<Level> Break)> Breaks = new()
    {
        ["every category has a word for each column"] = (5, level => level.gridSize = "5x4"),
        ["there is a category for each row and picture"] = (5, level => level.themeCount++),
        ["every word is there once"] = (5, level =>
            level.wordsRaw = new Regex("-[0-9]").Replace(level.wordsRaw!, "-0")
        ),
        ["a picture category has picture words only"] = (9, level =>
            level.wordsRaw = new Regex(",\"iC\":true").Replace(level.wordsRaw!, "", 1)
        ),
        ["a picture's name is a word of one other category"] = (9, level =>
            level.wordsRaw = level.wordsRaw!.Replace("{\"t\":\"PICTURE", "{\"t\":\"X")
        ),
        ["there is an arrangement for every attempt"] = (5, level =>
            level.layoutsRaw = level.layoutsRaw!.Replace("#3", "#4")
        ),
        ["glue and planks are there for every arrangement"] = (5, level =>
            level.gluedRaw = """[{"l":[{"g":[1,2]}]}]"""
        ),
        ["every plank has its screwdriver"] = (5, level => level.screwdriverRaw = FourTimes("""{"p":[0,1],"s":[2]}""")),
        ["an arrangement has every word once"] = (5, level => Arrange(level, Enumerable.Repeat(0, 20))),
        ["the icon tiles are hidden at first"] = (9, level => Arrange(level, Enumerable.Range(0, 24).Reverse())),
        ["no arrangement starts with a complete row"] = (5, level => Arrange(level, Enumerable.Range(0, 20))),
        ["glue joins visible neighbours, each in one group"] = (5, level =>
            Arrange(level, Mixed).gluedRaw = FourTimes("""{"l":[{"g":[0,19]}]}""")
        ),
        ["planks and screwdrivers are on visible words"] = (5, level =>
            Arrange(level, Mixed).screwdriverRaw = FourTimes("""{"p":[0],"s":[99]}""")
        ),
        ["an arrangement can always be played to the end"] = (5, level =>
            Arrange(level, Mixed).screwdriverRaw = FourTimes("""{"p":[0],"s":[1]}""")
        ),
        ["there is energy for a good solution and some mistakes"] = (5, level => level.energy = 5),
    };

    /// <summary>
    /// The names of the rules are the test cases, so a new entry in Breaks is tested without
    /// further changes. Reading them also initializes the static fields and thus generates Levels.
    /// </summary>
    public static TheoryData<string> Rules => [.. Breaks.Keys];

    [Theory]
    [MemberData(nameof(Rules))]
    public void Level_validation_reports_the_rule_that_a_level_breaks(string rule)
    {
        // The entry holds the number of a level, which is one more than its index.
        var (number, breakRule) = Breaks[rule];
        // The change must not reach the shared level, so it is made on a copy.
        var level = JsonSerializer.Deserialize<Level>(
            JsonSerializer.Serialize(Levels[number - 1], Level.Json),
            Level.Json
        )!;

        breakRule(level);

        // Other rules may be broken by the same change, so the list only has to contain this one.
        Assert.Contains(rule, LevelRules.FindViolations(level));
    }

    [Fact]
    public void Validation_reports_early_levels_that_do_not_match_the_tutorials()
    {
        Assert.Empty(LevelRules.FindTutorialViolations(Levels));

        // The second level takes the place of the first, and level 8 is removed, which breaks one
        // rule each. The reports must come in this order.
        Assert.Equal(
            [
                "the first level can be solved with the three drags of the tutorial",
                "the first color level is the one with number 8",
            ],
            LevelRules.FindTutorialViolations([Levels[1], .. Levels.Skip(1).Where(level => level.levelNumber != 8)])
        );
    }

    /// <summary>
    /// An order of 20 words that has each of them once, because 7 and 20 have no common divisor. It
    /// begins with 0, 7, 14, 1, and no four words in a row of the board belong together, so a test
    /// can break another rule without starting with a complete row.
    /// </summary>
    private static IEnumerable<int> Mixed => Enumerable.Range(0, 20).Select(cell => cell * 7 % 20);

    /// <summary>
    /// Gives all attempts the same order of words. It changes the level it receives and returns it,
    /// so that a caller can set glue or planks in the same expression.
    /// </summary>
    private static Level Arrange(Level level, IEnumerable<int> words)
    {
        level.guid = "";
        level.layoutsRaw = JsonSerializer.Serialize(
            LevelRules.Attempts.Select(name => new LevelSequence(name, words)),
            Level.Json
        );
        return level;
    }

    /// <summary>
    /// Glue and planks need one entry per attempt. A list with a single entry would break that rule
    /// instead of the one to be tested.
    /// </summary>
    private static string FourTimes(string layout) => $"[{string.Join(',', Enumerable.Repeat(layout, 4))}]";
}
