using System.Xml;

namespace PlayableLevel.Pages;

/// <summary>
/// The URL of a local page. The page can only read files in its own folder, but it can also play the game's sounds.
/// </summary>
/// <param name="Search">The query, including the question mark.</param>
/// <param name="Hash">The fragment, including the hash sign.</param>
internal sealed record PageAddress(string File, string Search, string Hash)
{
    private string Folder => Path.GetDirectoryName(File)!;

    /// <exception cref="UriFormatException">The URL doesn't refer to a file.</exception>
    public static PageAddress Parse(string url)
    {
        var uri = new Uri(url);
        return uri.IsFile
            ? new(uri.LocalPath, uri.Query, uri.Fragment)
            : throw new UriFormatException("Only local pages can be played");
    }

    /// <summary>
    /// The full path of a file of the page, or null if it doesn't exist or lies outside the page's folder.
    /// </summary>
    public string? Find(string name) => Find(Folder, name);

    /// <summary>
    /// The full path of a sound: a file of the page, or otherwise one of the game's sounds, so that mini-games don't need
    /// copies of them. Null if neither exists.
    /// </summary>
    public string? FindSound(string name) => Find(name) ?? Find(Path.Combine(Files.ContentFolder, "sounds"), name);

    /// <summary>Reads the paths of the page's scripts, in their order, and the IDs of its canvas elements.</summary>
    public (List<string> Scripts, List<string> Canvases) Read()
    {
        var settings = new XmlReaderSettings { DtdProcessing = DtdProcessing.Ignore, XmlResolver = null };
        using var reader = XmlReader.Create(File, settings);
        var scripts = new List<string>();
        var canvases = new List<string>();
        while (reader.Read())
        {
            if (reader is { NodeType: XmlNodeType.Element, LocalName: "script" })
            {
                var name = reader.GetAttribute("src") ?? "";
                scripts.Add(Find(name) ?? throw new FileNotFoundException($"The page's script '{name}' is missing"));
            }
            else if (reader is { NodeType: XmlNodeType.Element, LocalName: "canvas" })
            {
                canvases.Add(reader.GetAttribute("id") ?? "");
            }
        }

        return (scripts, canvases);
    }

    private static string? Find(string folder, string name) =>
        name.Length > 0 && Files.ResolveInside(folder, name) is { } path && System.IO.File.Exists(path) ? path : null;
}
