using System.Text;

namespace Lexora.Consent;

/// <summary>Writes in short what the player allows, in the form that advertising partners read: fields of bits, six to a letter.</summary>
internal static class TcString
{
    private const string Letters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_";

    /// <param name="country">Two letters; empty when nobody knows it.</param>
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
        Number(2, 6); // the version of the form
        Number(created.ToUnixTimeMilliseconds() / 100, 36);
        Number(updated.ToUnixTimeMilliseconds() / 100, 36);
        Number(0, 12); // a platform that nobody has registered
        Number(1, 12); // its version
        Number(1, 6); // the layer that has asked
        Word(language[..2]); // pt_BR is pt here
        Number(1, 12); // the version of the list of vendors
        Number(4, 6); // the version of the rules
        Number(0b10, 2); // for this game alone, in the usual words
        Set(specialFeatures, 12);
        Set(purposes, 24);
        Set([], 24); // nobody uses data without asking
        Number(0, 1);
        Word(country.Length == 2 ? country : "AA");
        var last = vendors.DefaultIfEmpty().Max();
        Number(last, 16);
        Number(0, 1); // one bit for each vendor
        Set(vendors, last);
        Number(0, 16 + 1 + 12); // no vendor without asking, no restrictions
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
