using System.Xml;
using System.Xml.Linq;

namespace PlayableLevel.Pages;

/// <summary>A page on this machine, as its address names it, and the folder that it may read.</summary>
/// <param name="Search">The part of the address from the question mark on.</param>
/// <param name="Hash">The part of the address from the hash sign on.</param>
internal sealed record PageAddress(string File, string Search, string Hash)
{
    private string Folder => Path.GetDirectoryName(File)!;

    /// <exception cref="UriFormatException">It is no address of a file.</exception>
    public static PageAddress Parse(string address)
    {
        var place = new Uri(address);
        return place.IsFile ? new(place.LocalPath, place.Query, place.Fragment) : throw new UriFormatException("Only pages on this machine are played");
    }

    /// <summary>The file that a page means; none when it lies elsewhere.</summary>
    public string? Find(string name) => name.Length > 0 && Files.Below(Folder, name) is { } path && System.IO.File.Exists(path) ? path : null;

    /// <summary>The scripts of the page, in their order, and the names of its canvas.</summary>
    public (List<string> Scripts, string[] Canvases) Read()
    {
        var settings = new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore, XmlResolver = null };
        using var reader = XmlReader.Create(File, settings);
        var elements = XDocument.Load(reader).Descendants().ToList();
        return (
            [.. elements.Where(static element => element.Name.LocalName == "script").Select(element =>
                (string?)element.Attribute("src") is { } name && Find(name) is { } path ? path
                    : throw new FileNotFoundException($"The page's script '{element.Attribute("src")?.Value}' isn't there"))],
            [.. elements.Where(static element => element.Name.LocalName == "canvas").Select(static element => (string?)element.Attribute("id") ?? "")]);
    }
}
