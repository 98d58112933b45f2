using System.Text;

namespace Lexora.LevelCompiler.Words;

/// <summary>Rules to recognize forms of the same word, such as plurals, in one language.</summary>
/// <param name="articles">Articles, which are ignored.</param>
/// <param name="prefix">An article that is written together with its noun, such as L' in French.</param>
/// <param name="isHeadFirst">
/// Whether modifiers follow their noun, as in ZAPATOS NUEVOS, rather than precede it, as in NEW SHOES.
/// </param>
/// <param name="endings">Plural endings with their singular forms. The first one that matches is used.</param>
internal sealed class Grammar(
    string[] articles,
    string prefix,
    bool isHeadFirst,
    params (string Plural, string Singular)[] endings
)
{
    /// <summary>An ending is only removed if at least this many letters are left.</summary>
    private const int ShortestStem = 3;

    private static readonly Dictionary<string, Grammar> Languages = new()
    {
        ["en"] = new(
            ["THE", "A", "AN"],
            "",
            false,
            ("IES", "Y"),
            ("IE", "Y"),
            ("SSES", "SS"),
            ("SHES", "SH"),
            ("CHES", "CH"),
            ("XES", "X"),
            ("SS", "SS"),
            ("S", "")
        ),
        ["de"] = new(
            ["DER", "DIE", "DAS", "EIN", "EINE"],
            "",
            false,
            ("ERN", ""),
            ("EN", ""),
            ("ER", ""),
            ("E", ""),
            ("N", ""),
            ("S", "")
        ),
        ["es"] = new(["EL", "LA", "LOS", "LAS", "UN", "UNA"], "", true, ("CES", "Z"), ("ES", ""), ("E", ""), ("S", "")),
        ["fr"] = new(
            ["LE", "LA", "LES", "UN", "UNE", "DES"],
            "L'",
            true,
            ("EAUX", "EAU"),
            ("AUX", "AL"),
            ("S", ""),
            ("X", "")
        ),
        ["ar"] = new([], "ال", true, ("ات", ""), ("ون", ""), ("ين", ""), ("ة", "")),
        ["hi"] = new([], "", false, ("ियाँ", "ी"), ("ियां", "ी"), ("एँ", ""), ("एं", ""), ("ें", ""), ("े", "ा")),
    };

    private static readonly Grammar Unknown = new([], "", false);

    public static Grammar Of(string language) => Languages.GetValueOrDefault(language, Unknown);

    /// <summary>
    /// Returns the same text for all forms of a word: EGG, EGGS and THE EGGS are one word to a player.
    /// </summary>
    public string RootOf(string text)
    {
        var words = WithoutMarks(text)
            .Replace('-', ' ')
            .Replace('’', '\'')
            .Split(' ')
            .Where(word => !articles.Contains(word))
            .Select(Stem);
        return string.Join(' ', words) is { Length: > 0 } root ? root : text;
    }

    /// <summary>
    /// Returns a phrase without some or all of its modifiers: STONE WALL and WALL for DRY STONE WALL.
    /// </summary>
    public IEnumerable<string> HeadsOf(string root) =>
        root.Index()
            .Where(letter => letter.Item == ' ')
            .Select(space => isHeadFirst ? root[..space.Index] : root[(space.Index + 1)..]);

    private string Stem(string word)
    {
        word =
            prefix.Length > 0 && word.Length > prefix.Length + 1 && word.StartsWith(prefix, StringComparison.Ordinal)
                ? word[prefix.Length..]
                : word;
        foreach (var (plural, singular) in endings)
        {
            if (
                word.EndsWith(plural, StringComparison.Ordinal)
                && word.Length - plural.Length + singular.Length >= ShortestStem
            )
            {
                return word[..^plural.Length] + singular;
            }
        }

        return word;
    }

    /// <summary>
    /// Removes accents and Arabic short vowels, because some plurals differ in them, as in APFEL and ÄPFEL.
    /// </summary>
    private static string WithoutMarks(string text) =>
        string.Concat(
            text.Normalize(NormalizationForm.FormD)
                .Where(letter =>
                    letter is not ((>= '\u0300' and <= '\u036F') or (>= '\u064B' and <= '\u0655') or '\u0670')
                )
        );
}
