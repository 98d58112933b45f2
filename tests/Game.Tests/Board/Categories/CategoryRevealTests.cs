/*
 * Plays small boards and checks how completed rows are revealed: in which order, after
 * interruptions, with missing parts and on restored boards. Tests load a board, drag a tile to
 * complete rows and run frames, while the constructor's listener adds each reveal event to
 * Received.
 */
namespace Lexora.Game.Tests.Board.Categories;

public sealed class CategoryRevealTests : BoardTest
{
    public CategoryRevealTests() =>
        Record<CategoryRevealedEvent>(revealed => $"{revealed.categoryName}, {revealed.remainingCategories} left");

    private static List<WordCategory> Strips => CategoryManager.Instance.wordCategories;

    [Theory]
    [InlineData("A4", "B4", "A4 A3 A2 A1")]
    [InlineData("A3", "B3", "A4 A3 A2 A1")]
    [InlineData("A2", "B2", "A1 A2 A3 A4")]
    public void Completed_row_is_revealed_from_the_side_of_the_last_moved_tile(
        string word,
        string onto,
        string expected
    )
    {
        // Builds a row with one foreign tile in the column of the moved word. For "A4", the board
        // is "A1 A2 A3 B4 / B1 B2 B3 A4", so one swap completes both rows.
        string Row(char own, char other) =>
            string.Join(' ', "1234".Select(number => $"{(word[1] == number ? other : own)}{number}"));
        LoadBoard($"{Row('A', 'B')} / {Row('B', 'A')}");
        Drag(word, onto);

        var lit = new List<string>();
        while (lit.Count < 4)
        {
            Run();
            // Runs frame by frame and appends only newly lit tiles, so the list keeps the order in
            // which they light up.
            lit.AddRange(
                Board.GetWordsInCategory("A").Where(tile => tile.IsRevealed).Select(tile => tile.WordText).Except(lit)
            );
        }

        Assert.Equal(expected, string.Join(' ', lit));
        WaitForAnimations();
        Assert.Equal(["B", "A"], Strips.Select(strip => strip.categoryNameText.text));
    }

    [Theory]
    [InlineData("strip")]
    [InlineData("color")]
    public void Completed_row_is_revealed_even_if_its_category_label_or_color_is_missing(string part)
    {
        LoadBoard("A1 B1 / B2 A2");
        if (part == "strip")
        {
            Strips.Clear();
        }
        else
        {
            ConfigController.Instance.GetConfig<ColorConfig>().ClearCategoryColorInfo();
        }

        // The swap gives "B2 B1 / A1 A2". Both rows are complete, hence the two events expected
        // below.
        Drop("A1", onto: "B2");

        Assert.True(GameManager.AcceptInput);
        Assert.Equal(2, Received.Count);
        Assert.All(Board.words, tile => Assert.True(tile.IsRevealed));
        Assert.NotEmpty(TakeErrors());
    }

    /// <summary>
    /// After 0.5 s the reveal is still running. Going home must drop its events but also give input
    /// back, which would otherwise stay blocked.
    /// </summary>
    [Fact]
    public void Leaving_the_level_cancels_the_reveal_of_a_completed_row()
    {
        LoadBoard("A1 B1 / B2 A2");
        Drag("A1", onto: "B2");
        Run(0.5);

        EventManager.Instance.Notify(new HomeButtonClickedEvent());
        Run(5);

        Assert.Empty(Received);
        Assert.True(GameManager.AcceptInput);
    }

    [Theory]
    [InlineData("manager", 0.3)]
    [InlineData("manager", 0.8)]
    [InlineData("board", 0.3)]
    [InlineData("board", 0.8)]
    public void Category_reveal_finishes_even_if_its_manager_or_the_board_was_disabled_meanwhile(
        string part,
        double seconds
    )
    {
        LoadBoard("A1 B1 / B2 A2");
        Drag("A1", onto: "B2");
        Run(seconds);

        // Grid searches the stage on each use, so the object is looked up once, before it is
        // switched off.
        var board = Grid.Object;
        void Switch(bool isOn)
        {
            if (part == "board")
            {
                board.Active = isOn;
            }
            else
            {
                CategoryManager.Instance.Enabled = isOn;
            }
        }

        Switch(false);
        // The pause of 2 s interrupts the reveal at an early or a later point. It must pick up
        // again and report both rows.
        Run(2);
        Switch(true);

        WaitForAnimations();
        Assert.Equal(2, Received.Count);
        Assert.All(Strips, strip => Assert.True(strip.IsCompleted));
    }

    [Fact]
    public void Restored_board_shows_found_categories_immediately()
    {
        LoadBoard("A1 A2 / B1 C1 / B2 C2", isResumed: true);

        // This is too short for an animated reveal. Only row A is complete, and its strip has
        // moved to the end of the list.
        Run(0.1);

        Assert.Equal(["A, 2 left"], Received);
        Assert.Equal([false, false, true], Strips.Select(strip => strip.IsCompleted));
    }

    [Fact]
    public void Debug_command_shows_the_solved_board_without_winning_the_level()
    {
        LoadBoard("A1 B1 C1 / B2 C2 A2 / C3 A3 B3");

        CategoryManager.Instance.DebugRevealAllCategoriesWithoutCompletion();
        Run(2);

        // Digits are removed and rows sorted, so neither the order of tiles in a row nor that of
        // the rows matters.
        Assert.Equal(
            ["A A A", "B B B", "C C C"],
            VisibleBoard().Split(" / ").Select(row => string.Concat(row.Where(letter => !char.IsDigit(letter)))).Order()
        );
        Assert.All(Strips, strip => Assert.True(strip.IsCompleted));
        Assert.Empty(Received);
    }
}
