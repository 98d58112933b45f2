/*
 * Tests what follows when a row is filled with one category: saving, reveal animations, falling
 * planks and drags made in the meantime. The board model knows completed categories at once, but
 * their found and revealed events follow one category at a time, and input stays blocked until the
 * last reveal has ended. Drags made during that time are kept and applied in order afterwards. In
 * the planks argument, "A1 > B1" puts a plank on B1 that is removed when the category of A1 is
 * completed. WaitForAnimations lets the reveals finish before the board is compared.
 */
namespace Lexora.Game.Tests.Board;

public sealed class RevealTests : BoardTest
{
    private IReadOnlyList<string> Found => Board.BoardModel!.CompletedCategories;

    [Fact]
    public void Winning_move_is_saved_before_its_animation()
    {
        LoadBoard("A1 C1 / A2 C2");
        Record<WordDragEndedEvent>(_ => "dropped");
        Record<MoveMadeEvent>(_ => "paid");
        Record<TilesSwappedEvent>(_ => "swapped");
        Record<CategoryFoundEvent>(found => $"{found.categoryName} found, saved as {SavedBoard()}");
        Record<CategoryRevealedEvent>(revealed =>
            $"{revealed.categoryName} shown, {revealed.remainingCategories} left"
        );

        // The swap completes both rows, giving A1 A2 / C1 C2. The recorded texts show that the
        // final board is saved before the first reveal, and that C is reported only after A has
        // been shown.
        Drop("A2", onto: "C1");

        Assert.Equal(
            [
                "dropped",
                "paid",
                "swapped",
                "A found, saved as A1 A2 / C1 C2",
                "A shown, 1 left",
                "C found, saved as A1 A2 / C1 C2",
                "C shown, 0 left",
            ],
            Received
        );
    }

    [Fact]
    public void Input_is_blocked_until_all_completed_categories_are_revealed()
    {
        LoadBoard("B1 B2 / A1 C1 / A2 C2", planks: "A1 > B1");

        Drag("A2", onto: "C1");

        // Category A removes the plank from B1, which completes row B. All categories are found before their reveals
        // have finished.
        Assert.Equal(["A", "C", "B"], Found);
        Assert.True(Board.IsRevealingCategories);
        Assert.False(GameManager.AcceptInput);

        WaitForAnimations();
        Assert.True(GameManager.AcceptInput);
        Assert.Equal(0, Tile("B1").RemainingPlanks);
    }

    [Fact]
    public void Plank_falls_at_once_if_two_screwdriver_rows_are_completed_together()
    {
        LoadBoard("B1 B2 / A1 C1 / A2 C2", planks: "A1 > B1");
        Run(2);
        // The first call loosens the plank as a screwdriver does, and the second is the update
        // caused by the other row. The update must not keep the plank in place longer.
        var plank = Tile("B1").Object.FindAll<PlankView>().First(static plank => plank.IsCovering);

        // The other row updates all planks in the frame in which the screwdriver has loosened this one.
        plank.Unboard();
        plank.SetPlank(active: false, instant: false);
        Run(0.5);
        Assert.False(plank.IsCovering);
    }

    [Theory]
    [InlineData("a row", "A1 A2 A3 B1 / B2 B3 C1 A4 / C2 B4 C3 C4", "A4", "B1", "", 1.2)]
    [InlineData("two rows", "A1 A2 A3 B1 / B2 B3 B4 A4 / C1 D1 C2 D2 / D3 C3 D4 C4", "A4", "B1", "", 2.4)]
    [InlineData("a picture category", "C1 C2 Q1 B1 / B2 B3 C3 P4* / P1* P2* P3* B4", "P4", "B4", "P:Q Q2 Q3 Q4", 1.8)]
    public void Player_can_move_tiles_again_soon_after_completing_categories(
        string what,
        string rows,
        string word,
        string onto,
        string hidden,
        double max
    )
    {
        LoadBoard(rows, hidden);
        Run(1);
        BeginPlay();
        Run(1);

        // In the first case only the A row is completed. In the second, B1 moves down and
        // completes the B row as well, so the limit is twice as high. In the third, the four P
        // tiles merge into their icon.
        Drag(word, onto);
        var seconds = 0.0;
        for (; !GameManager.AcceptInput; seconds += 1 / 60.0)
        {
            Run();
        }

        // The lower limit makes sure that the board was blocked at all, since the loop would
        // otherwise end at 0 seconds.
        Assert.True(seconds > 0.5 && seconds <= max, $"{what} holds the board for {seconds:0.00} s");
    }

    [Fact]
    public void Tile_pressed_while_a_category_is_revealed_is_dragged_as_soon_as_the_reveal_ends()
    {
        LoadBoard("A1 A2 B1 / B2 C1 A3 / C2 B3 C3");
        Run(2);
        Drag("A3", onto: "B1");
        var start = Tile("C3").Box.CanvasPosition;
        Stage.Pointer.Press(start);
        Run(0.3);
        Stage.Pointer.Move(start + new Vector2(-90, 40));
        var face = Tile("C3").Object.Find("Tile")!.Box;
        var seen = face.CanvasCenter;
        // Follows the visible part of the tile until it is being dragged and has nearly come to
        // rest. The pointer is about 98 units from the start, so a tile that jumped to it in one
        // frame would exceed the limit of 45. It has to catch up over several frames.
        while (!Tile("C3").dragData.isDragging || Vector2.Distance(seen, face.CanvasCenter) > 1)
        {
            Assert.InRange(Vector2.Distance(seen, face.CanvasCenter), 0, 45);
            seen = face.CanvasCenter;
            Run();
        }

        WaitForAnimations();
        Assert.InRange(Vector2.Distance(start + new Vector2(-90, 40), Tile("C3").Box.CanvasPosition), 0, 0.1f);
    }

    [Fact]
    public void Drag_finished_while_a_category_is_revealed_is_applied_as_soon_as_the_reveal_ends()
    {
        LoadBoard("A1 A2 B1 / B2 C1 A3 / C2 B3 C3");
        Run(2);
        Drag("A3", onto: "B1");
        var from = Tile("C3").GridIndex;
        var to = Tile("B2").GridIndex;
        Drag("C3", onto: "B2");
        // The drag is already over, but the swap must wait for the end of the reveal.
        Assert.Equal(from, Tile("C3").GridIndex);
        WaitForAnimations();
        Run(1);
        Assert.Equal((to, from), (Tile("C3").GridIndex, Tile("B2").GridIndex));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.1)]
    [InlineData(0.4)]
    [InlineData(0.8)]
    [InlineData(2)]
    public void Drags_made_faster_than_the_reveals_are_all_applied_in_order(double pause)
    {
        LoadBoard("A1 A2 B1 / B2 B3 A3 / C1 C2 D1 / F1 E2 C3 / F2 D2 E1 / D3 F3 E3");
        Run(2);
        // Both places are stored now because the tiles on them change with the drags.
        var (c3, e3) = (Tile("C3").Box.CanvasPosition, Tile("E3").Box.CanvasPosition);

        // Two rows are completed by the first drag, and one by the second. The last two drags start at the places of
        // C3 and E3 and move D1, which the drags before have moved there.
        DragQuickly(Tile("A3").Box.CanvasPosition, Tile("B1").Box.CanvasPosition, pause);
        DragQuickly(c3, Tile("D1").Box.CanvasPosition, pause);
        // D1 has taken the old place of C3. This drag swaps it with E3, and the next one, from the
        // old place of E3, swaps it with F2. If a drag were lost or applied too early, another
        // tile than D1 would be moved and the final board would differ.
        DragQuickly(c3, e3, pause);
        DragQuickly(e3, Tile("F2").Box.CanvasPosition, pause);
        WaitForAnimations();
        Run(1);

        Assert.Equal("A1 A2 A3 / B2 B3 B1 / C1 C2 C3 / F1 E2 E3 / D1 D2 E1 / D3 F3 F2", VisibleBoard());
    }

    /// <summary>Completes one row after the other, without waiting for moving tiles or reveals.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Drags_at_any_speed_are_all_applied_in_order(int seed)
    {
        var random = TestRandom.Create(seed);
        for (var round = 0; round < 15; round++)
        {
            var words = "A1 A2 A3 B1 B2 B3 C1 C2 C3 D1 D2 D3 E1 E2 E3".Split(' ');
            random.Shuffle(words);
            LoadBoard(ToRows(words));
            Run(2);
            // The positions of the 15 slots are read while the tiles rest. Later drags use these
            // and not the tiles, which may still be moving. The array words is kept in step with
            // the drags and always says which word belongs in which slot.
            var places = Array.ConvertAll(words, static word => Tile(word).Box.CanvasPosition);
            var last = (Source: -1, Target: -1);
            for (var target = 0; target < words.Length; target++)
            {
                // Each row is meant for one category: slots 0 to 2 for A, 3 to 5 for B and so on.
                // The word to fetch is the last one of that category on the board.
                var category = "ABCDE"[target / 3];
                var source = Array.FindLastIndex(words, word => word[0] == category);
                // A slot that already holds the right category needs no drag, and tiles in a
                // completed row can't be moved. A row can also be completed by a category other
                // than the planned one.
                if (words[target][0] == category || IsCompleted(target) || IsCompleted(source))
                {
                    continue;
                }

                // The game ignores a quick repetition of the last drag, so don't swap two tiles back immediately.
                if ((source, target) == (last.Target, last.Source))
                {
                    continue;
                }

                last = (source, target);

                // The random pauses let presses, moves and releases fall before, during and after
                // the reveals.
                Stage.Pointer.Press(places[source]);
                Run(random.NextDouble() * 0.2);
                Stage.Pointer.Move(places[target]);
                Run(random.NextDouble() * 0.2);
                Stage.Pointer.Release(places[target]);
                Run(random.NextDouble() * 0.5);
                (words[source], words[target]) = (words[target], words[source]);
            }

            // Drags that were held back during a reveal are applied at its end and can complete
            // further rows, hence the second wait.
            WaitForAnimations();
            Run(1);
            WaitForAnimations();
            // Compares with the swaps that were made, not with a sorted board, because some slots
            // may have been skipped.
            Assert.Equal(ToRows(words), VisibleBoard());

            // Integer division finds the first slot of the row: place 7 gives 6, so the words 6 to
            // 8 are compared.
            bool IsCompleted(int place) =>
                words.Skip(place / 3 * 3).Take(3).Select(static word => word[0]).Distinct().Count() == 1;
        }

        static string ToRows(string[] words) =>
            string.Join(" / ", words.Chunk(3).Select(static row => string.Join(' ', row)));
    }

    [Theory]
    [InlineData("repeated", "A1 A2 A3 / B2 C1 B1 / C2 B3 C3", "A1 A2 A3 / C3 C1 B1 / C2 B3 B2")]
    [InlineData("repeated slowly", "A1 A2 A3 / B2 C1 B1 / C2 B3 C3", "A1 A2 A3 / C3 C1 B1 / C2 B3 B2")]
    [InlineData("board reloaded", "", "A1 A2 B1 / B2 C1 A3 / C2 B3 C3")]
    public void Drag_made_during_a_reveal_is_neither_undone_by_a_repetition_nor_applied_to_a_new_board(
        string what,
        string during,
        string expected
    )
    {
        const string Rows = "A1 A2 B1 / B2 C1 A3 / C2 B3 C3";
        LoadBoard(Rows);
        Run(2);
        Drag("A3", onto: "B1");
        Run(0.4);
        var (from, to) = (Tile("C3").Box.CanvasPosition, Tile("B2").Box.CanvasPosition);
        // This drag is made during the reveal of A and has to wait.
        DragQuickly(from, to, 0.1);
        if (what != "board reloaded")
        {
            // A3 and B1 are already swapped, but C3 and B2 still have their old places.
            Assert.Equal(during, VisibleBoard());
            Stage.Pointer.Press(from);
            Run(0.1);
            Stage.Pointer.Move(to);
            // The same drag is repeated, so applying both would swap C3 and B2 back. In the slow
            // case the pointer is held for 2 seconds, and the release comes only after the waiting
            // drag had time to be applied.
            Run(what == "repeated" ? 0.1 : 2);
            Stage.Pointer.Release(to);
        }
        else
        {
            // The new board has the same words in the same places, so a drag left over from the
            // old board would show up as a swap of C3 and B2.
            LoadBoard(Rows);
        }

        WaitForAnimations();
        Run(1);

        Assert.Equal(expected, VisibleBoard());
    }

    [Fact]
    public void Refusal_animation_plays_when_a_tile_is_dropped_on_a_completed_row()
    {
        LoadBoard("A1 A2 B1 / B2 C1 A3 / C2 B3 C3");
        Run(2);
        Drag("A3", onto: "B1");
        WaitForAnimations();
        // The refusal animation is detected by its log line, which contains the word of the tile.
        void Listen(LogLevel level, string line) =>
            Received.AddRange(line.Contains("PlayRefusedAnimation") ? [line] : []);
        Log.LineWritten += Listen;
        Drag("C3", onto: "A1");
        Run(1);
        Assert.Contains("[C3]", Assert.Single(Received));
        var start = Tile("C2").Box.CanvasPosition;
        Stage.Pointer.Press(start);
        Run();
        Stage.Pointer.Move(new(20, 1900));
        Run();
        Stage.Pointer.Release(new(20, 1900));
        Run(1);
        Log.LineWritten -= Listen;
        // Dropping C2 outside the board returns it without a refusal animation, so the line for C3
        // remains the only one.
        Assert.Single(Received);
    }

    [Fact]
    public void Categories_found_while_another_one_is_revealed_are_revealed_afterwards()
    {
        LoadBoard("A1 B1 / B2 A2 / C1 D1 / D2 C2");
        Record<CategoryFoundEvent>(found => found.categoryName);
        Record<CategoryRevealedEvent>(revealed => $"{revealed.categoryName} shown");

        // Calling the handler directly makes both swaps in the same frame. With the pointer, the
        // second would be held back until the reveals of the first had ended. Each swap completes
        // two rows: A and B, then C and D.
        Board.HandleTileSwap(Tile("A2"), Tile("A2"), Tile("B1"));
        Board.HandleTileSwap(Tile("C2"), Tile("C2"), Tile("D1"));
        WaitForAnimations();

        Assert.Equal(["A", "A shown", "B", "B shown", "C", "C shown", "D", "D shown"], Received);
        Assert.True(GameManager.AcceptInput);
    }

    [Fact]
    public void Clearing_the_board_cancels_pending_category_reveals()
    {
        LoadBoard("B1 B2 / A1 C1 / A2 C2", planks: "A1 > B1");
        Drag("A2", onto: "C1");

        // The reveals that the drag has started are still running here. They must not go on
        // without their tiles or leave the input blocked.
        Board.ClearExistingWords();
        Run(0.1);

        Assert.False(Board.IsRevealingCategories);
        Assert.True(GameManager.AcceptInput);
    }

    [Fact]
    public void Restarting_while_a_word_is_being_unlocked_resets_all_word_positions()
    {
        const string Rows = "B1 B2 / A1 C1 / A2 C2";
        LoadBoard(Rows);
        // Without planks, all words have the same position in their tiles, and Single fails if
        // they don't. A tile with a screwdriver, here A1, has its word in another place.
        var home = Places().Distinct().Single();
        // Restarts at a different moment of the reveal each time, in steps of 0.3 seconds, so that
        // the unlocking is interrupted at various stages.
        for (var moment = 0f; moment < 3; moment += 0.3f)
        {
            LoadBoard(Rows, planks: "A1 > B1");
            Run(2);
            Assert.NotEqual(home, Tile("A1").wordText.Box.Position);
            Drag("A2", onto: "C1");
            Run(moment);
            LoadBoard(Rows);
            Run(2);
            Assert.All(Places(), place => Assert.Equal(home, place));
        }

        static IEnumerable<Vector2> Places() => Board.words.Select(static word => word.wordText.Box.Position);
    }

    [Fact]
    public void Restored_board_keeps_its_found_categories_and_its_obstacles()
    {
        LoadBoard(
            "A1 A2 / B1 B2 / C1 D1 / D2 C2",
            glued: "A1 B1, C1 D2",
            planks: "A1 > B1, B2 > C1, D1 > C1",
            isResumed: true
        );

        // Restoring the board follows the whole chain. The complete row A frees B1, which
        // completes row B, and B2 then removes one of the two planks on C1. The plank of D1 stays,
        // as does the glue between C1 and D2, while B1 loses its glue.
        Assert.Equal(["A", "B"], Board.LastHydrationResult!.Value.NormalCategories);
        Assert.Equal((0, 1), (Tile("B1").RemainingPlanks, Tile("C1").RemainingPlanks));
        Assert.Equal((false, true), (Tile("B1").IsGlued, Tile("C1").IsGlued));
    }

    [Fact]
    public void Plank_on_a_locked_tile_has_the_same_position_after_the_board_is_restored()
    {
        const string Planks = "A1 > C1, D1 > C1";
        LoadBoard("A1 B1 / B2 A2 / C1 D1 / D2 C2", planks: Planks);
        Run(2);
        Drop("A2", onto: "B1");
        Run(2);
        // C1 starts with two planks and loses the one of A1 in play. The plank that is left must
        // look the same when the board is loaded with row A already complete and has just one
        // plank to draw.
        var left = Plank();

        LoadBoard("A1 A2 / B2 B1 / C1 D1 / D2 C2", planks: Planks, isResumed: true);
        Run(1);
        Assert.Equal(left, Plank());

        (Vector2, float) Plank()
        {
            var plank = Tile("C1").boardsView.Object.FindAll<PlankView>().Single(plank => plank.IsCovering);
            return (plank.Box.Position, plank.Box.Rotation);
        }
    }

    [Fact]
    public void Each_plank_falls_as_soon_as_its_own_screwdriver_has_arrived()
    {
        LoadBoard("A1 B1 / B2 A2 / C1 D1 / D2 C2", planks: "A1 > C1, B1 > D2");
        Run(2);
        (string Name, ScrewdriverView Screwdriver, PlankView Plank)[] pairs = [Find("A1", "C1"), Find("B1", "D2")];
        var arrivals = new Dictionary<string, double>();
        var falls = new Dictionary<string, double>();
        // Completes the rows A and B with one drag, so that two screwdrivers are on their way.
        Drag("A2", onto: "B1");
        for (var end = Clock.Frame + 10; Clock.Frame < end; Run())
        {
            foreach (var (name, screwdriver, plank) in pairs)
            {
                // A screwdriver has no number after its arrival.
                if (screwdriver.ScrewdriverIndex < 0)
                {
                    // TryAdd keeps the first time and ignores later frames.
                    arrivals.TryAdd(name, Clock.Frame);
                }

                if (!plank.IsCovering)
                {
                    falls.TryAdd(name, Clock.Frame);
                }
            }
        }

        // A plank must fall neither before its screwdriver arrives nor more than 0.1 after it.
        // Waiting for the other screwdriver would break the upper limit.
        Assert.All(pairs, pair => Assert.InRange(falls[pair.Name] - arrivals[pair.Name], 0, 0.1));

        static (string, ScrewdriverView, PlankView) Find(string carrier, string covered) =>
            (
                carrier,
                Tile(carrier).Object.FindAll<ScrewdriverView>().Single(),
                Tile(covered).boardsView.Object.FindAll<PlankView>().Single(static plank => plank.IsCovering)
            );
    }

    [Fact]
    public void Two_planks_drawn_on_one_locked_tile_do_not_overlap()
    {
        LoadBoard("A1 B1 / B2 A2 / C1 D1 / D2 C2", planks: "A1 > C1, B1 > D2, D1 > C1");
        Run(2);
        var planks = Tile("C1").boardsView.Object.FindAll<PlankView>().Where(static plank => plank.IsCovering).ToList();
        Assert.Equal(2, planks.Count);
        // The comparisons are evaluated before the inequality, so this requires one plank above
        // the middle of the tile and one not above it.
        Assert.True(
            planks[0].Box.Position.Y > 0 != planks[1].Box.Position.Y > 0,
            "Both planks lie at the same height."
        );
    }

    [Theory]
    [InlineData("P1* P2* / A1 A2", "P:Q Q2", false)]
    [InlineData("P1* P2* / A1 A2 / B1 Q3", "P:Q B2", true)]
    public void Restored_picture_category_is_completed_when_its_locked_word_is_unlocked(
        string rows,
        string hidden,
        bool isOutOfMoves
    )
    {
        // Row A is complete when the board is restored, which frees P1. The picture category is
        // completed only when play begins, so Found holds just A until then.
        LoadBoard(rows, hidden, planks: "A1 > P1", isResumed: true);
        Assert.Equal(["A"], Found);
        EnergyManager.Instance.Initialize(startingEnergy: 0, totalEnergy: 10);
        Run(1);
        // Having no energy must not open a popup before play has begun.
        Assert.False(PopUpsManager.PopUpOpen);

        BeginPlay(isResumed: true);
        WaitForAnimations();

        Assert.Contains("P", Found);
        // In the first board, P and Q2 fill the top row after the merge and everything is solved.
        // In the second, P and B2 share the top row and B1 and Q3 the bottom one, so moves are
        // still needed but there is no energy for them.
        Assert.Equal(isOutOfMoves, PopUpsManager.PopUpOpen);
    }

    /// <summary>
    /// Uses positions instead of words, so it moves whichever tile is at the start when the drag is
    /// applied. The drag itself takes 0.2 seconds, and pause is the time before the next one.
    /// </summary>
    private void DragQuickly(Vector2 from, Vector2 to, double pause)
    {
        Stage.Pointer.Press(from);
        Run(0.1);
        Stage.Pointer.Move(to);
        Run(0.1);
        Stage.Pointer.Release(to);
        Run(pause);
    }
}
