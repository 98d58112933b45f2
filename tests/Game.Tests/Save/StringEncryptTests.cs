/*
 * Checks that Decrypt restores text from both the format Encrypt writes and the one CryptLegacy
 * produces.
 */
namespace Lexora.Game.Tests.Save;

public class StringEncryptTests
{
    [Theory]
    [InlineData("")]
    [InlineData("{\"coins\":5}")]
    [InlineData("wraps \uffff\ufff0 round, half a pair \ud800 stays")]
    public void Encrypted_text_decrypts_to_the_original(string text)
    {
        var encrypted = StringEncrypt.Encrypt(text);
        // The prefix "2.0" adds three characters and the rest keeps the text's length, so empty
        // text gives 3.
        Assert.Equal(text.Length + 3, encrypted.Length);
        Assert.StartsWith("2.0", encrypted);
        Assert.Equal(text, StringEncrypt.Decrypt(encrypted));
    }

    [Fact]
    public void Save_encrypted_in_the_old_format_can_be_decrypted() =>
        Assert.Equal(
            "{\"coins\":5}",
            StringEncrypt.Decrypt(StringEncrypt.CryptLegacy("{\"coins\":5}", StringEncrypt.OffsetMode.Encrypt))
        );
}
