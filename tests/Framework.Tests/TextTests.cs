/*
 * Checks text helpers where one visible character takes several UTF-16 code units, and also color
 * replacement and number parsing.
 */
namespace Lexora.Framework.Tests;

public class TextTests : StageTest
{
    [Fact]
    public void ReverseString_keeps_combined_characters_intact() =>
        Assert.Equal("👍🏽 e\u0301ac", "cae\u0301 👍🏽".ReverseString());

    [Fact]
    public void Shortening_a_text_never_cuts_an_emoji_in_half()
    {
        // The emoji takes two code units. A limit of 3 would split it and gives only "ab", while a
        // limit of 4 has room for it.
        Assert.Equal(["a", "ab", "ab", "ab👍", "ab👍c"], Enumerable.Range(1, 5).Select("ab👍c".Truncate));
        Assert.Equal(["ab", "👍c", "d"], "ab👍cd".SplitByLength(3));
    }

    /// <summary>
    /// Two colors are supplied, so the third match of the first case gets #008001 again.
    /// </summary>
    [Theory]
    [InlineData("a #123456 b #abcdef c #000000", "#([A-Fa-f0-9]{6})", "a #FF0000 b #008001 c #008001")]
    [InlineData("{COLOR}x{COLOR}", "{COLOR}", "#FF0000x#008001")]
    [InlineData("plain", "{COLOR}", "plain")]
    public void ReplaceColors_uses_the_colors_in_order_and_repeats_the_last_one(
        string text,
        string pattern,
        string replaced
    ) => Assert.Equal(replaced, text.ReplaceColors(pattern, [new SKColor(255, 0, 0), new SKColor(0, 128, 1)]));

    [Fact]
    public void ToInt_logs_an_error_for_invalid_numbers()
    {
        Assert.Equal(42, " 42 ".ToInt());
        Assert.Equal(-1, "4x".ToInt());
        Assert.Equal(["Failed To Parse text to int"], TakeErrors());
    }
}
