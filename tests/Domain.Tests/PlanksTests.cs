/*
 * Checks how planks lock words and how screwdrivers, carried by other words, remove them. Build
 * makes a level whose p list names a word for each plank and whose s list names the carriers;
 * completing a category then collects its carriers. Both log callbacks write to one list, which
 * starts empty because xUnit creates a new instance for each test.
 */
using System.Text.Json;

namespace Lexora.Domain.Tests;

public class PlanksTests
{
    private readonly List<string> log = [];

    private Planks Build(string planks, string screwdrivers, int shiftKey = 0) =>
        new(
            new()
            {
                wordsRaw = JsonSerializer.Serialize(TestWords.Words("A1 B1 B2 C1 C2 D1 D2 E1"), Level.Json),
                screwdriverRaw = $$"""[{"p":[{{planks}}],"s":[{{screwdrivers}}]}]""",
            },
            layoutIndex: 0,
            shiftKey,
            log.Add,
            log.Add
        );

    /// <summary>
    /// The shift is subtracted from every index, so 9,9,5 with shift 2 becomes 7,7,3, and both
    /// cases describe the same board.
    /// </summary>
    [Theory]
    [InlineData("7,7,3", "1,2,5", 0)]
    [InlineData("9,9,5", "3,4,7", 2)]
    public void Completing_a_category_uses_the_screwdrivers_on_its_tiles_to_unlock_other_words(
        string planks,
        string screwdrivers,
        int shift
    )
    {
        var boards = Build(planks, screwdrivers, shift);
        Assert.Equal((2, 1, 0), (boards.RemainingPlanks(7), boards.RemainingPlanks(3), boards.RemainingPlanks(1)));

        var before = boards.Copy();
        // Category B holds words 1 and 2, which carry two screwdrivers and free word 7 of both
        // planks. The lowercase name shows that case is ignored, and the earlier copy must keep
        // its own count.
        boards.Collect("b");

        Assert.Equal((0, 1), (boards.RemainingPlanks(7), boards.RemainingPlanks(3)));
        Assert.Equal([1, 2], boards.CollectedCarriers.Order());
        Assert.True(boards.HasScrewdriver(5));
        Assert.Equal(2, before.GetBoardedWord(7)!.remainingPlanks);
        Assert.Single(log, line => line.EndsWith("All planks removed from word 7. Word is now unlocked!"));
    }

    [Fact]
    public void Words_that_were_unlocked_earlier_stay_unlocked_on_a_restored_board()
    {
        var boards = Build("7,7,3", "1,2,5");

        // Planks and screwdrivers pair up by position. Carriers 2 and 5 match the second plank on
        // 7 and the one on 3, leaving 1 and 0; word 6 carries nothing.
        boards.Restore(new HashSet<int> { 2, 5, 6 });

        Assert.Equal((1, 0), (boards.RemainingPlanks(7), boards.RemainingPlanks(3)));
    }

    [Fact]
    public void Level_has_no_locked_words_if_its_layout_could_not_unlock_all_of_them()
    {
        // Three planks against two screwdrivers discard the whole layout, not just the extra
        // plank.
        Assert.False(Build("7,7,3", "1,2").Copy().HasBoardedWords);
        Assert.Contains("Plank/screwdriver count mismatch.", log.Single());
    }

    [Fact]
    public void Word_is_not_locked_forever_if_no_tile_can_unlock_it()
    {
        // The counts match, but there are only eight words, so no tile has index 99. Word 7 must
        // be free after A is collected, although A carries no screwdriver.
        var boards = Build("7", "99");

        boards.Collect("A");

        Assert.Equal(0, boards.RemainingPlanks(7));
    }
}
