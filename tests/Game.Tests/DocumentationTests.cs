/*
 * Compares the Markdown pages with the repository, so that a renamed file, heading or type makes a
 * test fail. FindRoot locates the repository, Pages supplies one test case per page, and the
 * regular expressions at the end extract links, headings and names. ReadText removes code blocks
 * first, so their content counts neither as a link nor as a heading.
 */
using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Lexora.Game.Tests;

public sealed partial class DocumentationTests
{
    internal static readonly string Root = FindRoot();

    /// <summary>
    /// Takes the pages directly in docs, without subfolders. Paths are relative to Root, which
    /// keeps the test names independent of the machine.
    /// </summary>
    public static TheoryData<string> Pages =>
        ["README.md", .. Directory.GetFiles(Path.Combine(Root, "docs"), "*.md").Select(ToRelative)];

    [Theory]
    [MemberData(nameof(Pages))]
    public void Links_in_the_documentation_lead_to_existing_files_and_headings(string page)
    {
        // A link such as "#setup" has no file and refers to its own page; other targets are
        // relative to the page's folder. File.Exists is checked first because FindHeadings would
        // throw on a missing file.
        var broken =
            from link in Link().Matches(ReadText(page))
            let target = link.Groups["file"].Value
            let file = target.Length > 0 ? Path.Combine(Path.GetDirectoryName(page)!, target) : page
            let heading = link.Groups["heading"].Value
            where
                !File.Exists(Path.Combine(Root, file)) || (heading.Length > 0 && !FindHeadings(file).Contains(heading))
            select link.Value;
        Assert.Empty(broken);
    }

    /// <summary>
    /// Names from the code blocks of the same page are allowed too, because examples may introduce new names.
    /// </summary>
    [Theory]
    [MemberData(nameof(Pages))]
    public void Code_names_in_the_documentation_exist_in_the_code(string page)
    {
        // Reads the raw page, since ReadText would remove the very blocks that are needed here.
        var examples = CodeBlock().Matches(File.ReadAllText(Path.Combine(Root, page))).Select(block => block.Value);
        var known = new[] { "src", "tests", "tools" }
            .SelectMany(folder =>
                Directory.EnumerateFiles(Path.Combine(Root, folder), "*.cs", SearchOption.AllDirectories)
            )
            .SelectMany(file => Name().Matches($"{Path.GetFileName(file)} {File.ReadAllText(file)}"))
            .Concat(Name().Matches(string.Concat(examples)))
            .Select(name => name.Value)
            .ToHashSet();
        var unknown = InlineCode()
            .Matches(ReadText(page))
            .SelectMany(code => Name().Matches(code.Value))
            .Select(name => name.Value)
            .Where(name => !known.Contains(name));
        Assert.Empty(unknown);
    }

    /// <summary>Returns a page's headings as links contain them: lower case, with hyphens and no punctuation.</summary>
    private static IEnumerable<string> FindHeadings(string page) =>
        Heading()
            .Matches(ReadText(page))
            .Select(heading => Punctuation().Replace(heading.Groups["text"].Value, "").ToLowerInvariant())
            .Select(heading => heading.Replace(' ', '-'));

    private static string ReadText(string page) => CodeBlock().Replace(File.ReadAllText(Path.Combine(Root, page)), "");

    private static string ToRelative(string file) => Path.GetRelativePath(Root, file);

    /// <summary>
    /// The compiler fills in the path of this source file, and two folders above its own is the
    /// root. The sources must therefore still be where they were compiled.
    /// </summary>
    private static string FindRoot([CallerFilePath] string file = "") =>
        Path.GetFullPath(Path.Combine(Path.GetDirectoryName(file)!, "../.."));

    [GeneratedRegex("""(\]\(|src=")(?!http)(?<file>[^)"#]*)(#(?<heading>[^)"]*))?""")]
    private static partial Regex Link();

    [GeneratedRegex("^#+ (?<text>.*)$", RegexOptions.Multiline)]
    private static partial Regex Heading();

    [GeneratedRegex(@"[^\w\- ]")]
    private static partial Regex Punctuation();

    /// <summary>
    /// Singleline lets the dot match line breaks, and the lazy quantifier ends a block at the next
    /// fence instead of the last one.
    /// </summary>
    [GeneratedRegex("```.*?```", RegexOptions.Singleline)]
    private static partial Regex CodeBlock();

    [GeneratedRegex("`[^`\n]+`")]
    private static partial Regex InlineCode();

    /// <summary>Matches names of at least two words, such as PopUp or FTUEStep.</summary>
    [GeneratedRegex("(?<![A-Za-z0-9])[A-Z][A-Za-z0-9]*[a-z][A-Za-z0-9]*[A-Z][A-Za-z0-9]+")]
    private static partial Regex Name();
}
