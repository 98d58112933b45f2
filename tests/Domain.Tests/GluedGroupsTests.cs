/*
 * Checks how glued words move as one on a board of four columns, when such a move is refused, and
 * when a group falls apart. Glue writes the groups of a test into the JSON of a level and builds
 * GluedGroups from it, and Describe turns the groups back into a short text. The boards use the
 * same order as the groups, so a word's number is also its cell.
 */
using System.Text.Json;
using static Lexora.Domain.Tests.TestWords;

namespace Lexora.Domain.Tests;

public class GluedGroupsTests
{
    // Four rows of four. Words 0 to 3 belong to category A, 4 to 7 to B, and so on. By default, they are on the board
    // in this order.
    private const string Words = "A1 A2 A3 A4 B1 B2 B3 B4 C1 C2 C3 C4 D1 D2 D3 D4";
    private const string InOrder = "0 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15";

    /// <summary>
    /// Puts the groups into the second layout, after an empty one, so reading the wrong layout
    /// would find no groups. "1,5|3,2" becomes two objects with a "g" list each.
    /// </summary>
    private static GluedGroups Glue(string groups, int shiftKey = 0)
    {
        var layout = string.Join(',', groups.Split('|').Select(group => $$"""{"g":[{{group}}]}"""));
        var level = new Level
        {
            wordsRaw = JsonSerializer.Serialize(TestWords.Words(Words), Level.Json),
            gluedRaw = $$"""[{"l":[]},{"l":[{{layout}}]}]""",
        };
        return new(level, layoutIndex: 1, Numbers(InOrder), columns: 4, shiftKey);
    }

    /// <summary>
    /// A direction is the word's place relative to its neighbour: 1 lies above 5, which gives "1Up
    /// 5Down".
    /// </summary>
    private static string Describe(GluedGroups groups) =>
        string.Join(
            " | ",
            groups
                .Copy()
                .Select(group =>
                    string.Join(
                        ' ',
                        group.tiles.Select(tile => $"{tile.sequenceIndex}{string.Concat(tile.directions)}")
                    )
                )
        );

    /// <summary>
    /// Words 3 and 4 are on different rows, so they stay a group without directions. With the key
    /// 9, the stored 10, 11 and 14 mean 1, 2 and 5.
    /// </summary>
    [Theory]
    [InlineData("1,5", 0, "1Up 5Down")]
    [InlineData("1,2", 0, "1Left 2Right")]
    [InlineData("3,4", 0, "3 4")]
    [InlineData("7", 0, "")]
    [InlineData("10,11,14", 9, "1LeftUp 2Right 5Down")]
    public void Words_in_a_glued_group_are_glued_on_the_sides_where_they_touch(
        string stored,
        int shiftKey,
        string expected
    ) => Assert.Equal(expected, Describe(Glue(stored, shiftKey)));

    [Fact]
    public void Dragging_a_glued_group_moves_all_its_words_by_the_same_offset()
    {
        var board = Board(Words, InOrder, rows: 4, columns: 4);

        Assert.Equal([(1, 5), (5, 9)], Glue("1,5").GetSwaps(board, draggedWord: 5, targetWord: 9, out _));
    }

    /// <summary>
    /// Dragging 5 takes 1 along by the same offset: target 1 would put it at 1 - 4 = -3, and target
    /// 7 would put it on 3 without covering 2. Without an offset or a glued word, there is no error
    /// text.
    /// </summary>
    [Theory]
    [InlineData(5, 5, null)]
    [InlineData(8, 9, null)]
    [InlineData(5, 1, "Target gridIndex=-3 is outside the grid")]
    [InlineData(5, 7, "Target glued group was only partially covered")]
    [InlineData(5, 13, "Companion at gridIndex=13 is null or revealed")]
    public void Group_of_glued_tiles_cannot_be_dropped_on_an_invalid_target(int dragged, int target, string? reason)
    {
        var board = Board(Words, InOrder, rows: 4, columns: 4);
        board.Reveal(13);

        Assert.Null(Glue("1,5|3,2").GetSwaps(board, dragged, target, out var error));
        Assert.Equal(reason == null ? null : $"[GluedTilesManager] {reason} — group swap rejected.", error);
    }

    /// <summary>
    /// In the second case, the square moves by 5 and covers 9 and 10. Word 10 can't shift back by 5
    /// like word 9, because word 0 arrives in cell 5.
    /// </summary>
    [Theory]
    [InlineData("1,2", 1, 3, "Target gridIndex=4 lies beyond the side edge")]
    [InlineData("0,1,4,5|9,10", 1, 6, "Target glued group would lose its shape")]
    public void Group_of_glued_tiles_cannot_be_dropped_where_it_would_lose_its_shape(
        string groups,
        int dragged,
        int target,
        string reason
    )
    {
        Assert.Null(Glue(groups).GetSwaps(Board(Words, InOrder, rows: 4, columns: 4), dragged, target, out var error));
        Assert.Contains(reason, error);
    }

    [Theory]
    [InlineData("1 0 2 3 4 5 6 7", "1Right 0Left")] // saved in reverse order by an older version
    [InlineData("4 1 2 3 0 5 6 7", "")] // no longer adjacent
    public void Glued_group_is_split_if_its_words_are_no_longer_adjacent_on_the_saved_board(
        string saved,
        string expected
    )
    {
        var groups = Glue("1,0");
        groups.SplitDisconnected(Numbers(InOrder), Numbers(saved), columns: 4);
        Assert.Equal(expected, Describe(groups));
    }

    [Fact]
    public void Words_separated_from_their_glued_group_are_not_glued_again_when_they_become_adjacent()
    {
        // Three words were glued in a row. The middle one was completed with its category, and then the player moved
        // the other two next to each other.
        var groups = Glue("0,1,2");
        // Words 0 and 2 now touch in cells 0 and 1, but they were joined only through 1, which is
        // in cell 12.
        groups.SplitDisconnected(Numbers(InOrder), Numbers("0 2 4 5 6 7 8 9 10 11 12 13 1"), columns: 4);
        Assert.Equal("", Describe(groups));
    }

    [Theory]
    [InlineData(6)] // displaced by the second word of the group
    [InlineData(1)] // part of the group
    public void Glued_group_cannot_be_moved_if_this_would_also_move_a_locked_tile(int boarded)
    {
        var board = Board(Words, InOrder, rows: 4, columns: 4, new TestObstacles { Boarded = { boarded } });

        Assert.Null(Glue("0,1").GetSwaps(board, draggedWord: 0, targetWord: 5, out var error));
        Assert.Contains("A plank holds", error);
    }

    /// <summary>
    /// Removing a word can leave others without a glued neighbour, and these drop out too: without
    /// 4, word 0 is alone, while 8, 9 and 13 still hold together. Case is ignored, as "d" shows.
    /// </summary>
    [Theory]
    [InlineData("4,8,12", "C", "")]
    [InlineData("4,8,12", "d", "4Up 8Down")]
    [InlineData("0,1,4,5", "X", "0LeftUp 1RightUp 4DownLeft 5DownRight")]
    [InlineData("0,4,8,9,13", "B", "8Left 9RightUp 13Down")]
    [InlineData("0,4,8,12|1,5", "A", "4Up 8DownUp 12Down")]
    public void Completing_a_category_removes_its_words_from_groups_of_glued_words(
        string groups,
        string category,
        string expected
    )
    {
        var glue = Glue(groups);

        glue.RemoveCategory(Board(Words, InOrder, rows: 4, columns: 4), category);

        Assert.Equal(expected, Describe(glue));
    }
}
