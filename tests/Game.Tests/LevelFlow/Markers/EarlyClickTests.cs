/*
 * Checks that clicks made during the evaluation of a fully painted marker are kept and carried out
 * afterwards, and that double clicks count once. Most tests paint A1 to A4 with marker 1, which
 * starts the evaluation, then click with `ClickAll` at a chosen time and wait with `Settle`. The
 * result is read from `Painted` and from `Received`, where the base class records one "move" per
 * move made. Timing is part of each case, so changing a `Run` can change what is tested.
 */
namespace Lexora.Game.Tests.LevelFlow.Markers;

/// <summary>Clicks on words and markers while a full row of painted words is evaluated.</summary>
public sealed class EarlyClickTests : ColorLevelTest
{
    private const string Rows = "A1 B1 C1 D1 / A2 B2 C2 D2 / B3 A3 D3 C3 / D4 C4 B4 A4";

    [Theory]
    [InlineData("words for the next marker", "B1 B2", "2: B1 B2")]
    [InlineData("words for a chosen marker", "3 B1 B2", "3: B1 B2")]
    [InlineData("words for two markers", "3 B1 2 C1 C2", "2: C1 C2, 3: B1")]
    [InlineData("words for a marker and for the one before", "B1 4 C1 2 B2", "2: B1 B2, 4: C1")]
    [InlineData("a word clicked again because nothing happens", "B1 B2 B1", "2: B1 B2")]
    [InlineData("a word clicked again for another marker", "B1 B2 3 B1", "2: B2, 3: B1")]
    [InlineData("the same word at once for another marker", "B1 3 B1", "3: B1")]
    [InlineData("a completed marker", "1 B1", "2: B1")]
    [InlineData("words of the found category", "A1 B1 A4", "2: B1")]
    public void Early_clicks_are_done_once_and_in_order_after_the_evaluation(string what, string clicks, string after)
    {
        LoadColorBoard(Rows);
        Paint(1, "A1 A2 A3 A4");
        // Removes the four moves of marker 1, so that only those of the early clicks are counted.
        Received.Clear();
        ClickAll(clicks);
        // The clicks must not cause a move before the evaluation is over.
        Assert.Empty(Received);
        Settle();

        Assert.Equal($"{what}: 1: A1 A2 A3 A4, {after}", $"{what}: {Painted()}");
        // Each word has one letter, so the letters give the number of painted words. "B1 B2 3 B1"
        // ends as "2: B2, 3: B1" and must have cost two moves, not three.
        Assert.Equal(after.Count(char.IsLetter), Received.Count);
    }

    [Theory]
    [InlineData(0.1)]
    [InlineData(1.05)]
    [InlineData(1.2)]
    [InlineData(1.5)]
    [InlineData(2)]
    [InlineData(2.5)]
    public void Words_clicked_at_any_time_of_the_evaluation_are_painted_afterwards(double time)
    {
        LoadColorBoard(Rows);
        Paint(1, "A1 A2 A3 A4");
        Run(time);
        ClickAll("3 B1 B2 B3 B4");
        Settle();
        // Four B words fill marker 3 and start a second evaluation, which needs its own wait.
        Settle();

        Assert.Equal("1: A1 A2 A3 A4, 3: B1 B2 B3 B4", Painted());
        // Four moves for the A words and four for the B words.
        Assert.Equal(8, Received.Count);
    }

    [Fact]
    public void Clicks_on_words_that_lose_their_paint_dont_paint_them_again()
    {
        LoadColorBoard(Rows);
        Paint(1, "A1 A2 A3 B1");
        // B1 is about to lose its paint, so this click must be dropped. A4, clicked a second
        // later, is kept.
        ClickAll("B1");
        Run(1);
        ClickAll("A4");
        Settle();

        Assert.Equal("1: A4", Painted());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Press_that_slides_onto_the_neighboring_word_counts_as_a_click(bool isEarly)
    {
        LoadColorBoard(Rows);
        Paint(1, isEarly ? "A1 A2 A3 A4" : "A1");
        Received.Clear();
        // The word is pressed twice. Without an evaluation the second press removes the paint of
        // the first, which makes two moves; during one, both together paint B1 once.
        foreach (var time in (double[])[0.2, 1.5])
        {
            Run(time);
            Stage.Pointer.Press(Tile("B1").Box.CanvasPosition);
            // Time passes between press, move and release, so that the game sees them as separate
            // steps. The word under the press counts, not the one under the release.
            Run();
            Stage.Pointer.Move(Tile("B2").Box.CanvasPosition);
            Run();
            Stage.Pointer.Release(Tile("B2").Box.CanvasPosition);
            Run();
        }

        Settle();
        Assert.Equal(isEarly ? "1: A1 A2 A3 A4, 2: B1" : "1: A1", Painted());
        Assert.Equal(isEarly ? 1 : 2, Received.Count);
    }

    /// <summary>
    /// After 0.1 seconds the second click is ignored. After 0.5 seconds it is a click of its own
    /// and removes the paint, as a second move.
    /// </summary>
    [Theory]
    [InlineData(0.1, "1: A1", 1)]
    [InlineData(0.5, "", 2)]
    public void Double_click_on_a_word_counts_as_one_click(double interval, string painted, int moves)
    {
        LoadColorBoard(Rows);
        ClickAll("A1");
        Run(interval);
        ClickAll("A1");

        Assert.Equal(painted, Painted());
        Assert.Equal(moves, Received.Count);
    }

    [Fact]
    public void Double_click_counts_as_one_click_at_any_time_of_the_evaluation()
    {
        // Failures are collected, so that one run shows all the times at which a double click goes
        // wrong.
        var wrong = new List<string>();
        for (var time = 0.0; time < 4; time += 0.1)
        {
            // Every round needs a fresh board, because the previous one has found category A.
            LoadColorBoard(Rows);
            Paint(1, "A1 A2 A3 A4");
            Received.Clear();
            Run(time);
            ClickAll("B1");
            Run(0.1);
            ClickAll("B1");
            Settle();
            Settle();
            if (Painted() != "1: A1 A2 A3 A4, 2: B1" || Received.Count != 1)
            {
                wrong.Add($"after {time:F1} s: {Painted()}, {Received.Count} moves");
            }
        }

        Assert.Empty(wrong);
    }

    [Fact]
    public void Double_click_on_a_moving_word_counts_as_one_click()
    {
        LoadColorBoard(Rows);
        Choose(1);
        var tile = Tile("A1");
        // The word is animated to the place it already has, so it counts as moving but stays under
        // the pointer.
        tile.PerformSwapMoveAnimation(tile.Box.Position, tile.Object.Parent);
        var position = tile.Box.CanvasPosition;
        Tap(position);
        Run(0.05);
        Tap(position);
        Settle();

        Assert.Equal("1: A1", Painted());
        Assert.Single(Received);
    }

    [Fact]
    public void Word_that_moves_over_a_found_row_can_be_clicked()
    {
        LoadColorBoard(Rows);
        Paint(1, "A1 A2 A3 A4");
        Settle();
        var found = Tile("A1");
        var tile = Tile("B1");
        tile.PerformSwapMoveAnimation(found.Box.Position, null);
        // Waits until the moving word lies over the found one, for at most 30 frames.
        for (var frame = 0; !found.Box.Contains(tile.Box.CanvasCenter) && frame < 30; frame++)
        {
            Run();
        }

        // Makes sure that the word is still moving when it is clicked; otherwise the test would
        // prove nothing.
        Assert.Equal(WordState.Dragging, tile.currentWordState);
        Tap(tile.Box.CanvasCenter);
        Assert.Equal("1: A1 A2 A3 A4, 2: B1", Painted());
    }

    [Fact]
    public void Word_clicked_again_just_after_it_was_painted_by_an_early_click_stays_painted()
    {
        LoadColorBoard(Rows);
        Paint(1, "A1 A2 A3 A4");
        ClickAll("B1");
        // Small steps catch the moment right after the early click is carried out. The limit is
        // 600 steps of 0.02 seconds, which is 12 seconds.
        for (var frame = 0; !Tile("B1").IsPainted() && frame < 600; frame++)
        {
            Run(0.02);
        }

        ClickAll("B1");
        Assert.Equal("1: A1 A2 A3 A4, 2: B1", Painted());
        // After this pause a click counts again and removes the paint.
        Run(0.5);
        ClickAll("B1");
        Assert.Equal("1: A1 A2 A3 A4", Painted());
    }

    [Fact]
    public void Early_clicks_are_forgotten_when_the_moves_run_out()
    {
        LoadColorBoard(Rows);
        // Four moves are just enough for the four A words, so none is left for the early click on
        // B1.
        EnergyManager.Instance.Initialize(startingEnergy: 4, totalEnergy: 20);
        Paint(1, "A1 A2 A3 A4");
        ClickAll("B1 3");
        Settle();
        PopUpsManager.CurrentPopUp!.Closed();
        // Five moves cover the four C words with one to spare, so a remembered click on B1 could
        // still show up.
        EnergyManager.Instance.AddEnergy(5);
        Paint(2, "C1 C2 C3 C4");
        Settle();

        Assert.Equal("1: A1 A2 A3 A4, 2: C1 C2 C3 C4", Painted());
    }

    /// <summary>Clicks words and markers. Numbers are markers.</summary>
    private void ClickAll(string targets)
    {
        foreach (var target in targets.Split(' '))
        {
            // A single character is a marker number, as words have two characters: "3 B1" selects
            // marker 3 and then clicks B1.
            if (target.Length == 1)
            {
                Choose(target[0] - '0');
            }
            else
            {
                Tap(Tile(target).Box.CanvasPosition);
            }
        }
    }
}
