/*
 * Drives tiles with a simulated pointer and checks the events, the tile states and the final
 * board. The constructor records the drag events as short texts in Received, and StartBoard clears
 * that list once the board is in play, so a test sees only what its own drags cause. Most tests
 * then call Drag, which presses, moves and releases in separate frames, while others control the
 * pointer themselves to look at a drag halfway. VisibleBoard gives the words row by row from the
 * top left.
 */
namespace Lexora.Game.Tests.Board;

public sealed class DragTests : BoardTest
{
    private const string Rows = "A1 B1 C1 / B2 C2 A2 / C3 A3 B3";

    public DragTests()
    {
        Record<WordDragStartedEvent>(static drag => $"picked up {drag.word.WordText}");
        Record<WordDragEndedEvent>(static drag => drag.wasSuccessfulDrop ? "dropped" : "refused");
        Record<MoveMadeEvent>(static _ => "paid");
        Record<TilesSwappedEvent>(static _ => "swapped");
        Record<WordIconTooltipClickedEvent>(static tap => $"asked {tap.wordData.word}");
    }

    [Fact]
    public void Dragged_tile_follows_the_pointer_without_delay()
    {
        StartBoard(Rows);
        var tile = Tile("A1");
        var target = Tile("C2");
        // Gripping the tile off its centre shows that it keeps this offset to the pointer instead
        // of jumping to it.
        var grip = tile.Box.CanvasPosition + new Vector2(60, -40);
        Stage.Pointer.Press(grip);
        Run();
        Assert.True(tile.Object.Find("Tile")!.Box.Scale.X > 1, "The tile must be lifted in the frame of the press");
        var way = new Vector2(140, 75);
        Stage.Pointer.Move(grip + way);
        Run();
        AssertNear(grip - new Vector2(60, -40) + way, tile);
        Assert.Equal("Idle", target.animator.CurrentState);

        Stage.Pointer.Move(target.Box.CanvasPosition);
        Run(0.2);
        Assert.Equal("Hover", target.animator.CurrentState);
        Stage.Pointer.Release(target.Box.CanvasPosition);
        Run();
        // The events have already been sent one frame after the release, before the tiles have
        // finished moving. The move is paid before the swap is reported.
        Assert.Equal(["picked up A1", "dropped", "paid", "swapped"], Received);

        Run(1);
        Assert.Equal("C2 B1 C1 / B2 A1 A2 / C3 A3 B3", VisibleBoard());
        Assert.Equal("Idle", target.animator.CurrentState);
    }

    [Theory]
    [InlineData("A1", null)]
    [InlineData("A1", "A1")] // near its original position
    [InlineData("A1", "B2")] // single tile onto a glued one
    [InlineData("A1", "A3")] // onto a tile covered by planks
    [InlineData("B2", "B3")] // glued group across the edge of the board
    [InlineData("B2", "C3")] // glued group partly onto a tile covered by planks
    public void Dropping_tiles_on_an_invalid_target_returns_them_and_costs_no_move(string word, string? onto)
    {
        // The plank on A3 belongs to B1 and stays until category B is completed. B2 and C2 are
        // glued side by side, so dropping B2 on B3 would put C2 beyond the right edge, and
        // dropping it on C3 would put C2 on A3.
        StartBoard(Rows, glued: "B2 C2", planks: "B1 > A3");

        // Without a target the tile is dropped at a point outside the board. Otherwise the drop is
        // slightly off the centre of the target, as with a real finger.
        Drag(word, onto == null ? new Vector2(40, 1800) : Tile(onto).Box.CanvasPosition + new Vector2(50, -20));

        Assert.Equal([$"picked up {word}", "refused"], Received);
        Assert.Equal(Rows, VisibleBoard());
    }

    [Fact]
    public void Completed_or_locked_tiles_cannot_be_dragged()
    {
        // Each of the three tiles is blocked in another way: A1 is revealed, B1 lies under a plank
        // and C1 has dragging turned off. None of them may even report a pick-up.
        StartBoard(Rows, planks: "C3 > B1");
        Tile("A1").IsRevealed = true;
        Tile("C1").SetDraggable(false);

        foreach (var word in (string[])["A1", "B1", "C1"])
        {
            Drag(word, Tile("C3").Box.CanvasPosition);
        }

        Assert.Empty(Received);
    }

    [Fact]
    public void Dragged_tile_returns_to_its_slot_when_its_category_is_revealed()
    {
        StartBoard(Rows);
        var tile = Tile("A1");
        Stage.Pointer.Press(tile.Box.CanvasPosition);
        Run();
        Board.RevealWordsInCategory("A");
        Stage.Pointer.Release(Tile("B2").Box.CanvasPosition);
        Run(1);
        // The reveal ends the drag, so the later release over B2 must not count as a drop. The
        // tile must also block the pointer again, or it could not be pressed any more.
        Assert.Equal((false, true), (tile.dragData.isDragging, tile.canvasGroup.BlocksPointer));
        Assert.Equal(Rows, VisibleBoard());
    }

    [Fact]
    public void Dropped_tile_cannot_be_dragged_until_it_has_landed()
    {
        StartBoard(Rows);
        var home = Tile("A1").Box.CanvasPosition;
        Drag("A1", home + new Vector2(300, 1400), rest: 0.1);
        Assert.Equal(WordState.Dragging, Tile("A1").currentWordState);
        Drag("A1", home, rest: 0.5);
        // The second drag started while the tile was still flying back, so it adds no pick-up.
        // This overload of Single counts only the given text and ignores the refusals in the list.
        Assert.Single(Received, "picked up A1");

        Drag("A1", home + new Vector2(0, 1400));
        Assert.Equal(2, Received.Count(received => received == "picked up A1"));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.1)]
    public void Tile_can_be_dropped_on_a_slot_to_which_another_tile_is_still_moving(double pause)
    {
        StartBoard(Rows);
        // The position is stored first because B1 leaves this slot with the first drag. A1 and B1
        // swap, then C2 takes the slot from A1, which goes to the old slot of C2.
        var slot = Tile("B1").Box.CanvasPosition;
        Drag("A1", slot, rest: pause);
        Drag("C2", slot);
        Assert.Equal("B1 C2 C1 / B2 A1 A2 / C3 A3 B3", VisibleBoard());
    }

    [Fact]
    public void Dropped_tile_lands_even_with_invalid_duration_settings()
    {
        StartBoard(Rows);
        var timing = AnimationData.Current;
        // Both minimums are greater than their maximums.
        timing.dropAnimationMinDuration = 0.3f;
        timing.dropAnimationMaxDuration = 0;
        timing.swapAnimationMinDuration = 0.3f;
        timing.swapAnimationMaxDuration = 0;

        Drag("A1", Tile("C2").Box.CanvasPosition);

        Assert.Equal("C2 B1 C1 / B2 A1 A2 / C3 A3 B3", VisibleBoard());
    }

    [Fact]
    public void Glued_group_can_be_dropped_by_any_of_its_tiles()
    {
        StartBoard(Rows, glued: "A1 B1");
        var step = Tile("C2").Box.CanvasPosition - Tile("B1").Box.CanvasPosition;

        // Drag the glued tiles A1 and B1 from the first row to the second, 20 units off the exact position. They then
        // cover the tiles B2 and C2. (A1 etc. are the words of the tiles, not board positions.)
        Drag("A1", Tile("A1").Box.CanvasPosition + step + new Vector2(0, 20));

        // The group costs one move, although two pairs of tiles are swapped.
        Assert.Equal(["picked up A1", "dropped", "paid", "swapped", "swapped"], Received);
        Assert.Equal("B2 C2 C1 / A1 B1 A2 / C3 A3 B3", VisibleBoard());
    }

    [Fact]
    public void Drag_preview_shows_where_the_displaced_words_will_move()
    {
        StartBoard(Rows, glued: "B2 C2");
        Stage.Pointer.Press(Tile("B2").Box.CanvasPosition);
        Run();
        Stage.Pointer.Move(Tile("C3").Box.CanvasPosition);
        Run(0.5);

        var previews = Grid
            .Object.Find("Drop preview")!
            .FindAll<Label>()
            .Select(static label => (label.Text, label.Box.CanvasPosition))
            .ToList();
        // B2 is held over C3, so its partner C2 is over A3. Nothing has been swapped yet, so the
        // GridIndex of B2 and C2 still gives the slots to which C3 and A3 would move.
        Assert.Equal(["A3", "C3"], previews.Select(static preview => preview.Text).Order());
        Assert.All(previews, preview =>
            Assert.True(
                Grid.GetPlaceholderCellAtIndex(Tile(preview.Text == "C3" ? "B2" : "C2").GridIndex)!
                    .Box.Contains(preview.CanvasPosition)
            )
        );

        // While dragged, the tiles of a group have the same rotation and keep their distance.
        var one = Tile("B2").Object.Find("Tile")!.Box;
        var other = Tile("C2").Object.Find("Tile")!.Box;
        Assert.Equal(one.Rotation, other.Rotation);
        // Equal angles would prove nothing if the tiles were not rotated at all.
        Assert.NotEqual(0, one.Rotation);
        Assert.Equal(
            one.Scale.X * Vector2.Distance(Tile("B2").Box.Position, Tile("C2").Box.Position),
            Vector2.Distance(one.CanvasPosition, other.CanvasPosition),
            0.01f
        );

        Stage.Pointer.Release(Tile("C3").Box.CanvasPosition);
        Run();
        Assert.Empty(Grid.Object.Find("Drop preview")!.Children);
    }

    [Fact]
    public void Glued_group_moved_by_one_slot_does_not_displace_a_tile_that_it_overlaps_only_slightly()
    {
        StartBoard(Rows, glued: "B2 C3");

        // C3 is glued to B2, which is above it. Drag both up by one slot, and so far to the right that C3 also slightly
        // overlaps C2.
        Drag("C3", Tile("B2").Box.CanvasPosition + new Vector2(100, 0));

        // Only A1 is displaced. It takes the old slot of C3, the one slot that the group leaves
        // free.
        Assert.Equal("B2 B1 C1 / C3 C2 A2 / A1 A3 B3", VisibleBoard());
    }

    [Fact]
    public void Info_badge_on_a_tile_can_be_clicked_and_also_used_to_drag_the_tile()
    {
        LoadBoard("P:Q A1 / A2 Q2", hidden: "P1* P2*");
        Run(2);
        var badge = Tile("P").wordIconTooltip.Box.CanvasPosition;

        // A tap must not pick up the tile, and the drag below must not ask for the tooltip a
        // second time.
        Tap(badge);
        Assert.Equal(["asked P"], Received);

        Stage.Pointer.Press(badge);
        Run();
        Stage.Pointer.Move(badge + new Vector2(30, 0));
        Run();
        Assert.Equal(["asked P", "picked up P"], Received);
    }

    [Theory]
    [InlineData("another window")]
    [InlineData("hidden")]
    public void Losing_the_window_focus_during_a_drag_returns_the_dragged_tiles(string how)
    {
        StartBoard(Rows, glued: "A1 B1");
        Stage.Pointer.Press(Tile("B1").Box.CanvasPosition);
        Run();
        Stage.Pointer.Move(Tile("C3").Box.CanvasPosition);
        Run();
        Received.Clear();

        if (how == "hidden")
        {
            Stage.NotifyPause(true);
        }
        else
        {
            Stage.NotifyFocus(false);
        }

        Run(1);

        // The pick-up was cleared above, so an empty list means that the interrupted drag is not
        // even reported as refused.
        Assert.Empty(Received);
        Assert.Equal(Rows, VisibleBoard());
        Assert.All(Board.words, static tile => Assert.Equal(WordState.None, tile.currentWordState));
    }

    /// <summary>
    /// Loads a board and starts play, with a second after each step for the opening animations.
    /// Clearing Received comes last, so that events from the start don't count.
    /// </summary>
    private void StartBoard(string rows, string glued = "", string planks = "")
    {
        LoadBoard(rows, glued: glued, planks: planks);
        Run(1);
        BeginPlay();
        Run(1);
        Received.Clear();
    }

    /// <summary>
    /// Starts at the current position of the tile, even if it is still moving. Pass a short rest to
    /// look at the board before the tiles have landed.
    /// </summary>
    private void Drag(string word, Vector2 to, double rest = 1)
    {
        Stage.Pointer.Press(Tile(word).Box.CanvasPosition);
        Run();
        Stage.Pointer.Move(to);
        Run();
        Stage.Pointer.Release(to);
        Run(rest);
    }

    private static void AssertNear(Vector2 expected, WordItem tile) =>
        Assert.InRange(Vector2.Distance(expected, tile.Box.CanvasPosition), 0, 0.01f);
}
