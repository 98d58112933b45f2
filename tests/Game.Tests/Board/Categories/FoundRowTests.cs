/*
 * Checks what the player sees and what listeners are told when rows are completed by a drag,
 * restored with the board or solved by the debug command. Each test lays out a board, acts on it
 * and runs frames, then compares the strips, the tiles and the texts in Told.
 */
namespace Lexora.Game.Tests.Board.Categories;

public sealed class FoundRowTests : BoardTest
{
    public FoundRowTests() =>
        Hear<CategoryRevealedEvent>(revealed => $"{revealed.categoryName}, {revealed.remainingCategories} left");

    private static List<WordCategory> Strips => CategoryManager.Instance.wordCategories;

    [Theory]
    [InlineData("A4", "B4", "A4 A3 A2 A1")]
    [InlineData("A3", "B3", "A4 A3 A2 A1")]
    [InlineData("A2", "B2", "A1 A2 A3 A4")]
    public void A_found_row_lights_up_from_the_side_of_the_last_move(string word, string onto, string expected)
    {
        // Puts the other letter in the column of the moved word. "A2" gives "A1 B2 A3 A4 / B1 A2
        // B3 B4", which a single swap solves.
        string Row(char own, char other) =>
            string.Join(' ', "1234".Select(number => $"{(word[1] == number ? other : own)}{number}"));
        Lay($"{Row('A', 'B')} / {Row('B', 'A')}");
        Drag(word, onto);

        var lit = new List<string>();
        while (lit.Count < 4)
        {
            Run();
            // Except leaves out tiles that were lit in earlier frames, so the list shows the
            // direction of the reveal.
            lit.AddRange(
                Board.GetWordsInCategory("A").Where(tile => tile.IsRevealed).Select(tile => tile.WordText).Except(lit)
            );
        }

        Assert.Equal(expected, string.Join(' ', lit));
        Rest();
        Assert.Equal(["B", "A"], Strips.Select(strip => strip.categoryNameText.text));
    }

    /// <summary>
    /// Without strips or colors, the reveal can't show everything, but it must still light all
    /// tiles, send both events and accept input again. Errors are expected in the log.
    /// </summary>
    [Theory]
    [InlineData("strip")]
    [InlineData("colour")]
    public void The_game_goes_on_when_a_found_row_lacks_its(string part)
    {
        Lay("A1 B1 / B2 A2");
        if (part == "strip")
        {
            Strips.Clear();
        }
        else
        {
            ConfigController.Instance.GetConfig<ColorConfig>().ClearCategoryColorInfo();
        }

        Drop("A1", onto: "B2");

        Assert.True(GameManager.AcceptInput);
        Assert.Equal(2, Told.Count);
        Assert.All(Board.words, tile => Assert.True(tile.IsRevealed));
        Assert.NotEmpty(TakeErrors());
    }

    /// <summary>
    /// Leaves 0.5 s into the reveal. The 5 s afterwards are long enough for a reveal that was not
    /// cancelled to send its events.
    /// </summary>
    [Fact]
    public void Who_goes_home_hears_no_more_of_the_found_row()
    {
        Lay("A1 B1 / B2 A2");
        Drag("A1", onto: "B2");
        Run(0.5);

        EventManager.Instance.Notify(new HomeButtonClickedEvent());
        Run(5);

        Assert.Empty(Told);
        Assert.True(GameManager.AcceptInput);
    }

    /// <summary>
    /// Either the manager or the whole board is off for 2 s, starting 0.3 s or 0.8 s after the
    /// drag. Neither may lose an event or leave a strip unfinished.
    /// </summary>
    [Theory]
    [InlineData("manager", 0.3)]
    [InlineData("manager", 0.8)]
    [InlineData("board", 0.3)]
    [InlineData("board", 0.8)]
    public void What_was_switched_off_while_a_row_was_shown_shows_it_to_the_end_afterwards(string part, double seconds)
    {
        Lay("A1 B1 / B2 A2");
        Drag("A1", onto: "B2");
        Run(seconds);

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
        Run(2);
        Switch(true);

        Rest();
        Assert.Equal(2, Told.Count);
        Assert.All(Strips, strip => Assert.True(strip.IsCompleted));
    }

    /// <summary>
    /// A is the only complete row, so one event with 2 categories left is due within 0.1 s. Its
    /// strip comes last, after the two open ones.
    /// </summary>
    [Fact]
    public void A_resumed_board_shows_at_once_what_was_found()
    {
        Lay("A1 A2 / B1 C1 / B2 C2", isResumed: true);

        Run(0.1);

        Assert.Equal(["A, 2 left"], Told);
        Assert.Equal([false, false, true], Strips.Select(strip => strip.IsCompleted));
    }

    [Fact]
    public void Those_who_work_on_the_game_can_look_at_the_solved_board()
    {
        Lay("A1 B1 C1 / B2 C2 A2 / C3 A3 B3");

        CategoryManager.Instance.DebugRevealAllCategoriesWithoutCompletion();
        Run(2);

        // Dropping the digits turns "A1 A2 A3" in any order into "A A A".
        Assert.Equal(
            ["A A A", "B B B", "C C C"],
            Seen().Split(" / ").Select(row => string.Concat(row.Where(letter => !char.IsDigit(letter)))).Order()
        );
        Assert.All(Strips, strip => Assert.True(strip.IsCompleted));
        // The command only shows the solution, so no category may be reported as found.
        Assert.Empty(Told);
    }
}
