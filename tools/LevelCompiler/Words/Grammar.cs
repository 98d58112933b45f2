using System.Text;

namespace Lexora.LevelCompiler.Words;

/// <summary>What a language puts around a word that stays the same word to a player.</summary>
/// <param name="articles">Words that do not count.</param>
/// <param name="prefix">An article that is written together with its word.</param>
/// <param name="isHeadFirst">Whether companions stand behind their word, as in ZAPATOS NUEVOS, and not before it, as in NEW SHOES.</param>
/// <param name="endings">The endings of plurals and what the singular has in their place; the first that suits is taken.</param>
internal sealed class Grammar(
    string[] articles,
    string prefix,
    bool isHeadFirst,
    params (string Plural, string Singular)[] endings
)
{
    /// <summary>Nothing shorter is taken for a word without its ending.</summary>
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

    /// <summary>What a word has in common with its plural and its longer form: EGG, EGGS and THE EGGS are one word to a player.</summary>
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

    /// <summary>A root without its companions, of which there may be several: STONE WALL and WALL in DRY STONE WALL.</summary>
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

    /// <summary>Leaves out accents and the short vowels of Arabic, since many a plural differs in them: APFEL and ÄPFEL.</summary>
    private static string WithoutMarks(string text) =>
        string.Concat(
            text.Normalize(NormalizationForm.FormD)
                .Where(letter =>
                    letter is not ((>= '\u0300' and <= '\u036F') or (>= '\u064B' and <= '\u0655') or '\u0670')
                )
        );
}
