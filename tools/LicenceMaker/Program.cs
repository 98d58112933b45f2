using System.Net;
using System.Text;
using System.Text.Json;
using System.Xml.Linq;

// Usage: LicenceMaker PAGE PACKAGES RUNTIME. Writes a page with the licenses of all third-party components that are
// published with the game: the packages in the build's project.assets.json, the .NET runtime in its folder, and the
// typefaces and recorded instruments installed from Debian packages.
const string Documents = "/usr/share/doc",
    Common = "/usr/share/common-licenses";
var page = args[0];
var packages = JsonDocument.Parse(File.ReadAllBytes(args[1])).RootElement;
var runtime = args[2];
var mit = Read(Path.Combine(runtime, "LICENSE.txt"));
var texts = new Dictionary<string, string>
{
    ["MIT"] = mit[Math.Max(0, mit.IndexOf("Permission", StringComparison.Ordinal))..],
    ["Apache-2.0"] = Read(Path.Combine(Common, "Apache-2.0")),
};
var html = new StringBuilder(
    """
    <!DOCTYPE html>
    <html lang="en">
    <meta charset="utf-8">
    <title>Lexora: licences</title>
    <style>body { max-width: 46em; margin: 2em auto; padding: 0 1em; font: 1em/1.5 sans-serif } pre { white-space: pre-wrap; font-size: 0.8em }</style>
    <h1>What Lexora is built with</h1>
    <p>Lexora uses the work of others. These are their licences.</p>

    """
);

Add(".NET", mit, Read(Path.Combine(runtime, "ThirdPartyNotices.txt")));
foreach (var (name, folder) in Packages())
{
    var description = XDocument.Load(Directory.GetFiles(folder, "*.nuspec")[0]).Root!.Elements().First();
    var license = Field("license");
    var copyright = Field("copyright") ?? Field("authors") ?? "";
    if (!copyright.Contains("Copyright") && !copyright.Contains('©'))
    {
        copyright = $"Copyright (c) {copyright}";
    }

    Add(
        name,
        $"{copyright}\nLicence: {license}",
        File.Exists(Path.Combine(folder, "LICENSE.txt")) ? Read(Path.Combine(folder, "LICENSE.txt"))
            : license?.StartsWith("BSD") == true ? GetBsdText(hasThirdClause: license != "BSD-2-Clause")
            : "",
        Read(Path.Combine(folder, "THIRD-PARTY-NOTICES.txt"))
    );

    string? Field(string name) =>
        description.Elements().FirstOrDefault(element => element.Name.LocalName == name)?.Value;
}

foreach (
    var package in new[] { "fonts-dosis", "fonts-noto-core", "fonts-noto-color-emoji", "fluidr3mono-gm-soundfont" }
)
{
    Add(package, Read(Path.Combine(Documents, package, "copyright")));
}

foreach (var (name, text) in texts)
{
    Add($"The text of the licence {name}", text);
}

Directory.CreateDirectory(Path.GetDirectoryName(page)!);
File.WriteAllText(page, html.ToString());

void Add(string title, params IEnumerable<string> texts)
{
    if (texts.Any(static text => text.Length > 0))
    {
        html.Append($"<details><summary>{WebUtility.HtmlEncode(title)}</summary>\n");
        foreach (var text in texts.Where(static text => text.Length > 0))
        {
            html.Append($"<pre>{WebUtility.HtmlEncode(text.Trim())}</pre>\n");
        }

        html.Append("</details>\n");
    }
}

// Returns only packages with files that are published, not those that are just needed for the build.
IEnumerable<(string Name, string Folder)> Packages() =>
    from package in packages.GetProperty("targets").EnumerateObject().Last().Value.EnumerateObject()
    where package.Value.GetProperty("type").ValueEquals("package")
    where
        new[] { "runtime", "native", "runtimeTargets" }.Any(kind =>
            package.Value.TryGetProperty(kind, out var files)
            && files.EnumerateObject().Any(static file => !file.Name.EndsWith("_._"))
        )
    let path = packages.GetProperty("libraries").GetProperty(package.Name).GetProperty("path").GetString()
    from root in packages.GetProperty("packageFolders").EnumerateObject()
    let folder = Path.Combine(root.Name, path)
    where Directory.Exists(folder)
    select (package.Name.Replace('/', ' '), folder);

// Returns the standard text of the BSD license, or an empty text on systems other than Debian. Debian's copy names the
// University of California as copyright holder.
static string GetBsdText(bool hasThirdClause)
{
    var text = Read(Path.Combine(Common, "BSD"))
        .Replace("the University", "the copyright holder")
        .Replace("THE REGENTS AND", "THE COPYRIGHT HOLDERS AND")
        .Replace("THE REGENTS OR", "THE COPYRIGHT HOLDER OR");
    if (text.Length == 0)
    {
        return "";
    }

    var start = text.IndexOf("Redistribution and use", StringComparison.Ordinal);
    var thirdClause = text.IndexOf("3. Neither", StringComparison.Ordinal);
    var disclaimer = text.IndexOf("THIS SOFTWARE", StringComparison.Ordinal);
    return text[start..(hasThirdClause ? disclaimer : thirdClause)].TrimEnd() + "\n\n" + text[disclaimer..];
}

static string Read(string path) => File.Exists(path) ? File.ReadAllText(path) : "";
