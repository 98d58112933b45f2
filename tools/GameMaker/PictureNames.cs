using System.Xml.Linq;

namespace Lexora.GameMaker;

/// <summary>
/// What people may call an emoji, from the Unicode character annotations. They are only needed to prepare and test
/// levels.
/// </summary>
internal sealed class PictureNames
{
    private const string Folder = "/usr/share/unicode/cldr/common";

    /// <summary>The letters and words that join the parts of a compound word.</summary>
    private static readonly Dictionary<string, string[]> Links = new()
    {
        ["ar"] = ["", "ال"],
        ["de"] = ["", "S", "N", "EN", "ES", "ER", "E"],
        ["en"] = ["", "S"],
        ["es"] = ["", "DE", "DEL", "DE LA"],
        ["fr"] = ["", "DE", "D", "DU", "DE LA", "À", "AU", "À LA"],
        ["hi"] = ["", "का", "की", "के"],
    };

    private readonly string[] links;
    private readonly ILookup<string, string> names;

    public PictureNames(string language)
    {
        links = Links[language];
        names = (
            from folder in (string[])["annotations", "annotationsDerived"]
            from annotation in XDocument.Load($"{Folder}/{folder}/{language}.xml").Descendants("annotation")
            from name in annotation.Value.Split('|', StringSplitOptions.TrimEntries)
            select (
                Picture: (string)annotation.Attribute("cp")!,
                Name: SpellingDictionary.Capitalize(name.Trim('\u202B'))
            )
        )
            .Distinct()
            .ToLookup(static pair => pair.Picture, static pair => pair.Name);
    }

    public static bool AreInstalled => Directory.Exists(Folder);

    /// <summary>Returns all ways to read two pictures as one word. Most of them aren't words.</summary>
    public IEnumerable<string> Combine(string first, string second) =>
        from start in NamesOf(first)
        from end in NamesOf(second)
        from link in links
        select start + link + end;

    /// <summary>Returns what people may call a picture, or nothing if it is too new.</summary>
    public IEnumerable<string> NamesOf(string picture) =>
        names[picture.Replace("\uFE0F", "", StringComparison.Ordinal)];
}
