/*
 * Checks how the answers for several vendors are combined into three flags, and how a long message
 * is split into log entries without losing a character.
 */
namespace Lexora.Game.Tests.Consent;

/// <summary>
/// An essential vendor affects neither flag for given or denied consent: "yN" has no denial and
/// "YN" has no consent. An empty list counts as all consented, a null list does not.
/// </summary>
public class ConsentRuleTests
{
    /// <summary>
    /// Each letter is a vendor: y = allowed, n = refused, ? = not asked. Capital letters are essential vendors.
    /// </summary>
    [Theory]
    [InlineData("yy", true, true, false)]
    [InlineData("yN", true, true, false)]
    [InlineData("yn", false, true, true)]
    [InlineData("y?", false, true, false)]
    [InlineData("YN", true, false, false)]
    [InlineData("", true, false, false)]
    [InlineData(null, false, false, false)]
    public void Consent_of_essential_vendors_is_ignored_when_vendor_consents_are_combined(
        string? list,
        bool allConsentedOrIgnored,
        bool anyConsented,
        bool anyDenied
    ) =>
        Assert.Equal(
            (allConsentedOrIgnored, anyConsented, anyDenied),
            ConsentService.EvaluateConsent(
                list?.ToCharArray(),
                static letter => letter == '?' ? null : char.ToLowerInvariant(letter) == 'y',
                char.IsUpper
            )
        );

    /// <summary>
    /// 900 characters still fit into one piece; one more starts a second.
    /// </summary>
    [Theory]
    [InlineData(900, 1)]
    [InlineData(901, 2)]
    public void Long_consent_message_is_logged_in_chunks(int length, int pieces)
    {
        var log = new List<string>();
        var message = new string([.. Enumerable.Range(0, length).Select(static place => (char)('a' + place % 26))]);
        ConsentDetails.LogInChunksIfMessageTooLong(log.Add, "Test", message);
        Assert.Equal(pieces, log.Count);
        // The text of a piece is its second line, so the message itself must contain no line
        // break.
        Assert.Equal(message, string.Concat(log.Select(static piece => piece.Split('\n')[1])));
    }
}
