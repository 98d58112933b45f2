using OrreryGames.Utils;

namespace Lexora.Framework.Tests;

public class TextTests : StageTest
{
    [Fact]
    public void A_text_is_turned_round_by_whole_characters() =>
        Assert.Equal("👍🏽 e\u0301ac", "cae\u0301 👍🏽".ReverseString());

    [Fact]
    public void Numbers_sort_by_value_after_the_words()
    {
        string[] texts = ["10", "b", "9", "A"];

        Assert.Equal(["A", "b", "9", "10"], texts.Order(new SemiNumericComparer()));
    }

    [Fact]
    public void A_text_without_a_number_is_reported()
    {
        Assert.Equal(42, " 42 ".ToInt());
        Assert.Equal(-1, "4x".ToInt());
        Assert.Equal(["Failed To Parse text to int"], TakeErrors());
    }

    [Fact]
    public void Analytics_tells_all_kinds_of_levels_and_endings_apart()
    {
        Assert.Distinct(Enum.GetValues<LevelType>().Select(type => type.ToAnalyticsString()));
        Assert.Distinct(Enum.GetValues<LevelOverType>().Select(type => type.ToAnalyticsString()));
    }
}
