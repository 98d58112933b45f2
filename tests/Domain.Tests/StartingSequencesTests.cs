/*
 * Checks where the starting layout of a level comes from: stored layouts, a fixed easy layout or a
 * seeded shuffle, chosen by the attempt number.
 */
namespace Lexora.Domain.Tests;

public class StartingSequencesTests
{
    [Fact]
    public void Stored_starting_layouts_of_a_level_are_decoded_and_used_in_rotation()
    {
        var words = string.Join(',', Enumerable.Range(0, 16).Select(i => $$"""{"t":"W{{i}}"}"""));
        var level = new Level
        {
            guid = "a1b2c3",
            wordsRaw = $"[{words}]",
            layoutsRaw = """[{"name":"init","l":[6,7,21]},{"name":"#1","l":[8]}]""",
        };

        // Stored numbers are 6 higher than the word indices here, so 6, 7, 21 mean 0, 1, 15. Two
        // layouts alternate, and a negative attempt gets the first.
        Assert.Equal([0, 1, 15], StartingSequences.GetSequence(level, 2).Sequence);
        Assert.Equal([2], StartingSequences.GetSequence(level, 3).Sequence);
        Assert.Equal([0, 1, 15], StartingSequences.GetSequence(level, -1).Sequence);
    }

    [Fact]
    public void First_emoji_level_has_an_easy_starting_layout_on_every_other_attempt()
    {
        var first = new Level
        {
            type = "emoji",
            levelNumber = 1,
            levelId = 5,
            gridSize = "4x2",
        };

        // Only words 3 and 7 are exchanged, so one swap puts everything in order.
        Assert.Equal([0, 1, 2, 7, 4, 5, 6, 3], StartingSequences.GetSequence(first, 0).Sequence);
        Assert.Equal(
            StartingSequences.GenerateEmojiRandomSequence(1006, (2, 4)),
            StartingSequences.GetSequence(first, 3).Sequence
        );
    }

    [Fact]
    public void Shuffled_layout_of_an_emoji_level_is_deterministic_and_contains_every_word()
    {
        var sequence = StartingSequences.GenerateEmojiRandomSequence(1234, (5, 4));

        Assert.Equal([9, 19, 12, 11, 17, 16, 14, 1, 4, 8, 13, 0, 3, 6, 18, 7, 10, 2, 5, 15], sequence);
        Assert.Equal(Enumerable.Range(0, 20), sequence.Order());
        // Word / 4 is the category, so 9 and 11 share category 2. Only the last row may exceed two
        // words of a category.
        Assert.All(sequence.Chunk(4).SkipLast(1), row =>
            Assert.True(row.GroupBy(word => word / 4).Max(words => words.Count()) <= 2)
        );
    }
}
