using System.Text.Json;
using static Lexora.Domain.Tests.TestWords;

namespace Lexora.Domain.Tests;

public class GluedGroupsTests
{
    // Four rows of four; words 0 to 3 are A, 4 to 7 B, and so on, lying in level order unless told otherwise.
    private const string Words = "A1 A2 A3 A4 B1 B2 B3 B4 C1 C2 C3 C4 D1 D2 D3 D4";
    private const string InOrder = "0 1 2 3 4 5 6 7 8 9 10 11 12 13 14 15";

    private static GluedGroups Glue(string groups, int shiftKey = 0)
    {
        var layout = string.Join(',', groups.Split('|').Select(group => $$"""{"g":[{{group}}]}"""));
        var level = new Level
        {
            wordsRaw = JsonSerializer.Serialize(TestWords.Words(Words), Level.Json),
            gluedRaw = $$"""[{"l":[]},{"l":[{{layout}}]}]""",
        };
        return new(level, arrangement: 1, Numbers(InOrder), columns: 4, shiftKey);
    }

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

    [Theory]
    [InlineData("1,5", 0, "1Up 5Down")]
    [InlineData("1,2", 0, "1Left 2Right")]
    [InlineData("3,4", 0, "3 4")]
    [InlineData("7", 0, "")]
    [InlineData("10,11,14", 9, "1LeftUp 2Right 5Down")]
    public void Words_are_joined_on_the_sides_where_they_touch(string stored, int shiftKey, string expected) =>
        Assert.Equal(expected, Describe(Glue(stored, shiftKey)));

    [Fact]
    public void A_dragged_group_moves_word_by_word_at_the_same_offset()
    {
        var board = Board(Words, InOrder, rows: 4, columns: 4);

        Assert.Equal([(1, 5), (5, 9)], Glue("1,5").GetSwaps(board, draggedWord: 5, targetWord: 9, out _));
    }

    [Theory]
    [InlineData(5, 5, null)]
    [InlineData(8, 9, null)]
    [InlineData(5, 1, "Target gridIndex=-3 is outside the grid")]
    [InlineData(5, 7, "Target glued group was only partially covered")]
    [InlineData(5, 13, "Companion at gridIndex=13 is null or revealed")]
    public void A_group_stays_where_it_may_not_go(int dragged, int target, string? reason)
    {
        var board = Board(Words, InOrder, rows: 4, columns: 4);
        board.Reveal(13);

        Assert.Null(Glue("1,5|3,2").GetSwaps(board, dragged, target, out var error));
        Assert.Equal(reason == null ? null : $"[GluedTilesManager] {reason} — group swap rejected.", error);
    }

    [Theory]
    [InlineData("1,2", 1, 3, "Target gridIndex=4 lies beyond the side edge")]
    [InlineData("0,1,4,5|9,10", 1, 6, "Target glued group would lose its shape")]
    public void No_drop_tears_a_group(string groups, int dragged, int target, string reason)
    {
        Assert.Null(Glue(groups).GetSwaps(Board(Words, InOrder, rows: 4, columns: 4), dragged, target, out var error));
        Assert.Contains(reason, error);
    }

    [Theory]
    [InlineData("1 0 2 3 4 5 6 7", "1Right 0Left")] // turned round by an older version
    [InlineData("4 1 2 3 0 5 6 7", "")] // torn apart
    public void A_saved_board_keeps_the_glue_of_what_lies_together(string saved, string expected)
    {
        var groups = Glue("1,0");
        groups.SplitDisconnected(Numbers(InOrder), Numbers(saved), columns: 4);
        Assert.Equal(expected, Describe(groups));
    }

    [Fact]
    public void Words_that_came_apart_are_not_joined_again_when_they_meet_on_a_saved_board()
    {
        // The middle one of three was found, and the player has brought the others together since.
        var groups = Glue("0,1,2");
        groups.SplitDisconnected(Numbers(InOrder), Numbers("0 2 4 5 6 7 8 9 10 11 12 13 1"), columns: 4);
        Assert.Equal("", Describe(groups));
    }

    [Theory]
    [InlineData(6)] // pushed away by the second word of the group
    [InlineData(1)] // carried along
    public void No_group_moves_a_boarded_word(int boarded)
    {
        var board = Board(Words, InOrder, rows: 4, columns: 4, new TestObstacles { Boarded = { boarded } });

        Assert.Null(Glue("0,1").GetSwaps(board, draggedWord: 0, targetWord: 5, out var error));
        Assert.Contains("A plank holds", error);
    }

    [Theory]
    [InlineData("4,8,12", "C", "")]
    [InlineData("4,8,12", "d", "4Up 8Down")]
    [InlineData("0,1,4,5", "X", "0LeftUp 1RightUp 4DownLeft 5DownRight")]
    [InlineData("0,4,8,9,13", "B", "8Left 9RightUp 13Down")]
    [InlineData("0,4,8,12|1,5", "A", "4Up 8DownUp 12Down")]
    public void A_completed_category_takes_its_words_out_of_their_groups(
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
