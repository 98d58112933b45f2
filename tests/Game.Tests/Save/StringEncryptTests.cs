namespace Lexora.Game.Tests.Save;

public class StringEncryptTests
{
    [Theory]
    [InlineData("")]
    [InlineData("{\"coins\":5}")]
    [InlineData("wraps \uffff\ufff0 round, half a pair \ud800 stays")]
    public void A_scrambled_text_comes_back_unit_for_unit(string text)
    {
        var scrambled = StringEncrypt.Encrypt(text);
        Assert.Equal(text.Length + 3, scrambled.Length);
        Assert.StartsWith("2.0", scrambled);
        Assert.Equal(text, StringEncrypt.Decrypt(scrambled));
    }

    [Fact]
    public void Saves_of_old_versions_can_be_read() =>
        Assert.Equal(
            "{\"coins\":5}",
            StringEncrypt.Decrypt(StringEncrypt.CryptLegacy("{\"coins\":5}", StringEncrypt.OffsetMode.Encrypt))
        );
}
