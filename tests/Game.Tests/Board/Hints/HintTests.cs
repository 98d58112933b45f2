/*
 * Checks which words a hint picks, and that the auto solver can finish a board. Every hint raises
 * OnHintShown, and Note collects its one or two words in the list shown, in order, so a test reads
 * a hint from the positions in that list. Hints depend on LevelRandom, which is why several tests
 * repeat their checks with 20 seeds.
 */
namespace Lexora.Game.Tests.Board.Hints;

public sealed class HintTests : BoardTest, IDisposable
{
    private readonly List<WordItem> shown = [];

    public HintTests() => WordManager.OnHintShown += Note;

    /// <summary>
    /// Hides the base method, and because the class names IDisposable again, a call through the
    /// interface ends up here. The handler is removed first, so that the event doesn't keep a
    /// finished test as listener.
    /// </summary>
    public new void Dispose()
    {
        WordManager.OnHintShown -= Note;
        base.Dispose();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Hint_shows_a_word_that_is_missing_from_a_partly_sorted_row(bool hasPlayed)
    {
        for (var seed = 0; seed < 20; seed++)
        {
            LoadBoard("A1 A2 A3 B1 / B2 C1 D1 A4 / B3 C2 D2 D3 / C3 B4 C4 D4");
            if (hasPlayed)
            {
                // Both tiles are in the third row, so a move is made but every row keeps the same
                // categories.
                Drop("B3", onto: "C2");
            }

            LevelRandom.Seed(seed);
            Assert.True(Board.ShowHint());

            // The list is not cleared between the seeds, so the latest hint is read from its end.
            // Dividing the slot number by the 4 columns gives the row.
            var word = shown[^2];
            var missing = shown[^1];
            Assert.Equal(word.Category, missing.Category);
            Assert.True(Board.GetWordsAtRow(word.GridIndex / 4, 4).Count(other => other.Category == word.Category) > 1);
            Assert.NotEqual(word.GridIndex / 4, missing.GridIndex / 4);
        }
    }

    /// <param name="hidden">Words that aren't visible, so that their categories can't be completed yet.</param>
    [Theory]
    [InlineData("A1 B1 A2 B2 / B3 A3 B4 A4", "")]
    [InlineData("A1 B1 C1 / B2 C2 A2 / C3 A3 B3", "")]
    [InlineData("A1 A2 A3 B1 / B2 C1 D1 A4 / B3 C2 D2 D3 / C3 B4 C4 D4", "")]
    [InlineData("A1 B1 C1 / B2 C2 A2 / C3 D1 E1", "A3 B3 D2 D3 E2 E3")]
    public void Every_hint_shows_a_new_word_until_no_hint_is_left(string rows, string hidden)
    {
        for (var seed = 0; seed < 20; seed++)
        {
            Board.ClearExistingWords();
            LoadBoard(rows, hidden);
            LevelRandom.Seed(seed);
            var seen = new HashSet<string>();
            for (var isShown = true; isShown; )
            {
                shown.Clear();
                isShown = Board.ShowHint();
                Run(0.5);
                // Count visits every word and so adds both to seen. Any would stop at the first
                // new word and miss the second.
                var hasNew = shown.Count(word => seen.Add(word.WordText)) > 0;
                // This also checks the last round: a hint that returns false must not have shown a
                // new word.
                Assert.True(hasNew == isShown, $"Seed {seed}: {string.Join(' ', seen)}");
            }

            // A word whose category has no other visible word is only shown together with another one.
            var pairs = Board
                .visibleWords.GroupBy(static word => word.Category)
                .Where(static words => words.Count() > 1);
            // In the board with hidden words, D1 and E1 are the single visible words of their
            // categories, so seen may lack them.
            Assert.Superset(
                pairs.SelectMany(static words => words).Select(static word => word.WordText).ToHashSet(),
                seen
            );
        }
    }

    [Fact]
    public void Hint_prefers_categories_that_are_completely_on_the_board()
    {
        for (var seed = 0; seed < 20; seed++)
        {
            Board.ClearExistingWords();
            LoadBoard("A1 B1 C1 / B2 C2 A2 / D1 B3 D2", hidden: "A3 C3 D3");
            LevelRandom.Seed(seed);
            shown.Clear();
            Assert.True(Board.ShowHint());
            // B is the only category with its three words on the board; A, C and D each have one
            // hidden.
            Assert.All(shown, static word => Assert.Equal("B", word.Category));
        }
    }

    [Fact]
    public void Hint_for_the_last_word_of_a_category_also_shows_a_word_of_another_category()
    {
        LoadBoard("A1 B1 C1 / B2 C2 A2 / C3 A3 B3");
        Board.ShowHint();
        Board.ShowHint();

        // The first hint shows two words of a category. The second shows its third word, at index
        // 2, and fills up with a word of another category, at index 3.
        Assert.Equal(shown[0].Category, shown[2].Category);
        Assert.NotEqual(shown[0].Category, shown[3].Category);
        Assert.Equal(4, shown.Distinct().Count());
    }

    [Fact]
    public void Restored_board_shows_the_hints_that_were_used_before()
    {
        LoadBoard("A1 B1 A2 B2 / B3 A3 B4 A4");
        BeginPlay();
        SaveManager.CurrentLevel = 7;
        Board.ShowHint();
        var hinted = shown.Select(static word => word.WordText).ToList();
        shown.Clear();

        LoadBoard(SavedBoard(), isResumed: true);
        Run(0.3);

        Assert.Equal(hinted.Order(), shown.Select(static word => word.WordText).Order());
    }

    [Fact]
    public void Auto_solver_completes_every_category()
    {
        // P is a word of category C and appears only when P1, P2 and P3 have merged, so the solver
        // must complete the picture category before C.
        LoadBoard("P1* A1 B1 / B2 P2* A2 / C1 B3 P3*", hidden: "C2 P:C A3");
        BeginPlay();
        var solver = new AutoSolver { solveFullLevel = true };
        Stage.Root.Add(new SceneObject("Solver") { solver });
        solver.StartAutoSolve();
        Run(40);

        Assert.True(CategoryManager.Instance.AllCategoriesFound, VisibleBoard());
    }

    private void Note(WordItem word1, WordItem? word2, CategoryColorInfo color) =>
        shown.AddRange(new[] { word1, word2 }.OfType<WordItem>());
}
