using System.Xml;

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
        return place.IsFile
            ? new(place.LocalPath, place.Query, place.Fragment)
            : throw new UriFormatException("Only pages on this machine are played");
    }

    /// <summary>The file that a page means; none when it lies elsewhere.</summary>
    public string? Find(string name) =>
        name.Length > 0 && Files.ResolveInside(Folder, name) is { } path && System.IO.File.Exists(path) ? path : null;

    /// <summary>The scripts of the page, in their order, and the names of its canvas.</summary>
    public (List<string> Scripts, List<string> Canvases) Read()
    {
        var settings = new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore, XmlResolver = null };
        using var reader = XmlReader.Create(File, settings);
        var (scripts, canvases) = (new List<string>(), new List<string>());
        while (reader.Read())
        {
            if (reader is { NodeType: XmlNodeType.Element, LocalName: "script" })
            {
                var name = reader.GetAttribute("src") ?? "";
                scripts.Add(Find(name) ?? throw new FileNotFoundException($"The page's script '{name}' isn't there"));
            }
            else if (reader is { NodeType: XmlNodeType.Element, LocalName: "canvas" })
            {
                canvases.Add(reader.GetAttribute("id") ?? "");
            }
        }

        return (scripts, canvases);
    }
}
