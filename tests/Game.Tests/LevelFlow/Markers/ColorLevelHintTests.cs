/*
 * Checks what a hint does to the paint of a color level and that it costs a hint but no move. The
 * tests load a board, paint words with markers, ask for hints through the button or directly
 * through `Board.ShowHint`, and compare the text from `Painted`. Hints run over time, so a test
 * has to let time pass before it reads the result or asks again.
 */
namespace Lexora.Game.Tests.LevelFlow.Markers;

public sealed class ColorLevelHintTests : ColorLevelTest
{
    private const string Rows = "A1 B1 C1 D1 / A2 B2 C2 D2 / B3 A3 D3 C3 / C4 D4 B4 A4";

    [Theory]
    [InlineData("Unused marker starts a whole category", "1: A1", "1: A1, 2: B4 B3")]
    [InlineData("Correctly started marker continues", "1: A1 A2, 2: B1, 3: C1, 4: D1", "1: A1 A2 A4 A3")]
    [InlineData("Word of another category is removed", "1: A1 A2 B1, 2: B2, 3: C1, 4: D1", "1: A1 A2 A4 A3")]
    public void Hint_in_a_color_level_paints_words_without_using_a_move(string what, string before, string after)
    {
        LoadColorBoard(Rows);
        foreach (var marker in before.Split(", "))
        {
            // "1: A1 A2" is split into marker 1 and, after the three characters "1: ", the words
            // "A1 A2".
            Paint(marker[0] - '0', marker[3..]);
        }

        // Drops the moves made by painting, so that the last assertion sees only what the hint
        // caused.
        Received.Clear();
        AskForHint();

        // Only the beginning is compared, because markers that the hint didn't touch may follow,
        // such as "2: B1" in the second case.
        Assert.True(Painted().StartsWith(after), $"{what}: {Painted()}");
        // The base class starts with 9 hints.
        Assert.Equal(8, SaveManager.Hints);
        Assert.Empty(Received);
    }

    [Fact]
    public void Hints_in_a_color_level_count_as_lost_in_the_question_before_a_restart()
    {
        LoadColorBoard(Rows);
        Paint(1, "A1");
        Assert.False(SaveManager.Instance.HasHintedWords(7, GameType.MainGame));
        AskForHint();
        Assert.True(SaveManager.Instance.HasHintedWords(7, GameType.MainGame));
    }

    [Fact]
    public void Hint_in_a_color_level_is_rejected_while_another_hint_is_running()
    {
        LoadColorBoard(Rows);
        Assert.True(Board.ShowHint());
        // No time passes between the two calls, so the first hint is still running.
        Assert.False(Board.ShowHint());
        Run(1);
        Assert.True(Board.ShowHint());
    }

    [Fact]
    public void Every_hint_in_a_color_level_changes_the_paint_whatever_the_player_has_painted()
    {
        var random = TestRandom.Create(defaultSeed: 1);
        for (var round = 0; round < 20; round++)
        {
            LoadColorBoard(Rows);
            // Makes 0 to 11 attempts. An attempt on a revealed word is used up without painting,
            // and painting a word again with the same marker removes its paint.
            for (var paint = random.Next(12); paint > 0; paint--)
            {
                var word = $"{"ABCD"[random.Next(4)]}{random.Next(1, 5)}";
                if (!Tile(word).IsRevealed)
                {
                    Paint(random.Next(1, 5), word);
                }
            }

            // The random paint may have filled a marker, whose evaluation must end before the
            // paint is compared.
            Settle();
            for (var hints = 0; !CategoryManager.Instance.AllCategoriesFound; hints++)
            {
                var before = Painted();
                if (!Board.ShowHint())
                {
                    break;
                }

                Run(2);
                Settle();
                Assert.NotEqual(before, Painted());
                // Stops a series of hints that keeps changing the paint without ever solving the
                // level.
                Assert.InRange(hints, 0, 20);
            }
        }
    }

    [Fact]
    public void Color_level_can_be_solved_with_hints_only()
    {
        LoadColorBoard(Rows);
        for (var hint = 0; hint < 40 && !CategoryManager.Instance.AllCategoriesFound; hint++)
        {
            // A rejected hint only uses up one of the 40 rounds.
            Board.ShowHint();
            Run(1);
            Settle();
        }

        Assert.True(CategoryManager.Instance.AllCategoriesFound, Painted());
    }
}
