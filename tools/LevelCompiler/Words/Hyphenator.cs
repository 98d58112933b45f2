using System.Text;

namespace Lexora.LevelCompiler.Words;

/// <summary>Finds where a long word breaks into two lines, for languages with Latin letters.</summary>
internal static class Hyphenator
{
    private const string Vowels = "AEIOUYŒ";

    /// <summary>The minimum number of letters on a line.</summary>
    private const int ShortestPart = 3;

    /// <summary>Consonants that start a syllable together in all supported languages with Latin letters.</summary>
    private const string CommonClusters = "BL BR CH CHR CL CR DR FL FR GL GN GR KL KR PH PL PR QU TR VR";

    /// <summary>Additional consonants that start a syllable together, by language.</summary>
    private static readonly Dictionary<string, string> ExtraClusters = new()
    {
        ["de"] = "KN PF PFL PFR SCH SCHL SCHM SCHN SCHR SCHW SP SPR ST STR",
        ["es"] = "LL RR",
        ["fr"] = "TH",
    };

    /// <summary>Returns the syllable boundary closest to the middle of a word, or null.</summary>
    public static int? FindBreak(string word, string language)
    {
        // Remove accents without changing the position of any letter.
        var letters = string.Concat(word.Select(letter => letter.ToString().Normalize(NormalizationForm.FormD)[0]));
        return Starts(letters, $"{CommonClusters} {ExtraClusters.GetValueOrDefault(language)}".Split(' ').ToHashSet())
            .Where(start => start >= ShortestPart && word.Length - start >= ShortestPart)
            .OrderBy(start => language == "fr" && IsMute(word[start..], letters[start..]))
            .ThenBy(start => Math.Abs(2 * start - word.Length))
            .ThenByDescending(start => start)
            .Select(start => (int?)start)
            .FirstOrDefault();
    }

    /// <summary>
    /// Whether a French ending is silent. Such endings don't get a line of their own if that can be avoided.
    /// </summary>
    private static bool IsMute(string ending, string letters) =>
        ending.TrimEnd('S').EndsWith('E')
        && letters.Count(letter => Vowels.Contains(letter, StringComparison.Ordinal)) == 1;

    private static IEnumerable<int> Starts(string letters, HashSet<string> together)
    {
        var vowels = Enumerable.Range(0, letters.Length).Where(index => IsVowel(letters, index)).ToList();
        foreach (var (one, next) in vowels.Zip(vowels.Skip(1)).Where(pair => pair.Second - pair.First > 1))
        {
            yield return Enumerable
                .Range(one + 1, next - one - 1)
                .First(start => start == next - 1 || together.Contains(letters[start..next]));
        }
    }

    private static bool IsVowel(string letters, int index) =>
        Vowels.Contains(letters[index], StringComparison.Ordinal)
        && !(letters[index] == 'U' && index > 0 && letters[index - 1] == 'Q');
}
