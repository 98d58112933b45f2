using System.Text;

namespace Lexora.Consent;

/// <summary>Encodes the player's consent as the string that ad vendors read: bit fields in URL-safe Base64.</summary>
internal static class TcString
{
    private const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

    /// <summary>Encodes a consent string.</summary>
    /// <param name="country">Two-letter country code, or an empty string if it is unknown.</param>
    public static string Write(
        DateTimeOffset created,
        DateTimeOffset updated,
        string language,
        string country,
        HashSet<int> specialFeatures,
        HashSet<int> purposes,
        HashSet<int> vendors
    )
    {
        var bits = new StringBuilder();
        Number(2, 6); // format version
        Number(created.ToUnixTimeMilliseconds() / 100, 36);
        Number(updated.ToUnixTimeMilliseconds() / 100, 36);
        Number(0, 12); // consent platform ID: unregistered
        Number(1, 12); // consent platform version
        Number(1, 6); // screen on which the player answered
        Word(language[..2]); // language without region, e.g. "pt" for "pt_BR"
        Number(1, 12); // vendor list version
        Number(4, 6); // policy version
        Number(0b10, 2); // valid for this game only, with standard texts
        Set(specialFeatures, 12);
        Set(purposes, 24);
        Set([], 24); // legitimate interests: none
        Number(0, 1);
        Word(country.Length == 2 ? country : "AA");
        var last = vendors.DefaultIfEmpty().Max();
        Number(last, 16);
        Number(0, 1); // vendors are encoded as a bit field
        Set(vendors, last);
        Number(0, 16 + 1 + 12); // no vendors with legitimate interest, no publisher restrictions
        return string.Concat(
            bits.ToString().Chunk(6).Select(static six => Letters[Convert.ToInt32(new string(six).PadRight(6, '0'), 2)])
        );

        void Number(long value, int length) => bits.Append(Convert.ToString(value, 2).PadLeft(length, '0'));

        void Set(HashSet<int> ids, int length) =>
            bits.AppendJoin("", Enumerable.Range(1, length).Select(id => ids.Contains(id) ? 1 : 0));

        void Word(string letters)
        {
            foreach (var letter in letters.ToUpperInvariant())
            {
                Number(letter - 'A', 6);
            }
        }
    }
}
