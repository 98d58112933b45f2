/*
 * Applies the C# examples of the how-to page to the source code in memory, so that the result can
 * be compiled. The constructor does the whole job: it chooses a file for each example, lets Insert
 * place the code according to its syntax, and then adds the text keys that the page mentions but
 * the key file lacks. Results collect in Files and nothing is written to disk. Read prefers Files
 * to the disk, so later examples build on earlier ones.
 */
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Lexora.Game.Tests.Source;

/// <summary>Inserts the code examples of docs/how-to.md into the files that the text above each example names.</summary>
public sealed partial class HowToExamples
{
    private readonly string[] sources =
    [
        .. new[] { "src", "tests/Game.Tests" }.SelectMany(static folder =>
            Directory.EnumerateFiles(Path.Combine(DocumentationTests.Root, folder), "*.cs", SearchOption.AllDirectories)
        ),
    ];
    /// <summary>
    /// Raised by each call of Insert, so that generated names such as Example3 or Run3 don't
    /// collide.
    /// </summary>
    private int count;

    public HowToExamples()
    {
        var page = File.ReadAllText(Path.Combine(DocumentationTests.Root, "docs/how-to.md"));
        // Kept between examples: one without text above it goes into the same file as the one
        // before. Text that names no file resets it to null.
        string? file = null;
        foreach (Match example in Example().Matches(page))
        {
            if (example.Groups["text"].Value is { Length: > 0 } text)
            {
                file = SourceFile().Match(text) is { Success: true } name ? Find(name.Value) : null;
            }

            Insert(file, example.Groups["code"].Value.Trim());
        }

        // The how-to describes in words how to add a text.
        var keys = Find("LexoraKeys.cs");
        foreach (var key in TextKey().Matches(page).Select(static key => key.Value).Distinct())
        {
            // An underscore is a word character, so \b keeps an existing PLAY_AGAIN from hiding a
            // missing PLAY.
            if (!Regex.IsMatch(Read(keys), $@"\b{key}\b"))
            {
                Insert(keys, $"{key} = nameof({key}),");
            }
        }
    }

    /// <summary>The changed and the new files: their paths and contents.</summary>
    public Dictionary<string, string> Files { get; } = [];

    /// <summary>
    /// The slash keeps Card.cs from matching MyCard.cs. An unknown name becomes a path below the
    /// root, which is how new files get their place.
    /// </summary>
    private string Find(string name) =>
        sources.FirstOrDefault(path => path.EndsWith($"/{name}", StringComparison.Ordinal))
        ?? Path.Combine(DocumentationTests.Root, name);

    private string Read(string file) => Files.GetValueOrDefault(file) ?? File.ReadAllText(file);

    private void Insert(string? file, string code)
    {
        count++;
        if (code.StartsWith("namespace ", StringComparison.Ordinal))
        {
            // The text names the file of the example, or an existing file with similar code.
            var isOwnFile = file != null && Regex.IsMatch(code, $@"\bclass {Path.GetFileNameWithoutExtension(file)}\b");
            Files[isOwnFile ? file! : Find($"src/Game/Example{count}.cs")] = code;
            return;
        }

        // IsValid checks only syntax, and "var x = 1;" would parse as a field of a type named var.
        // That is why code starting with "var " is treated as a statement without asking the
        // parser.
        var isStatement = code.StartsWith("var ", StringComparison.Ordinal) || !IsValid($"class C {{ {code} }}");
        if (isStatement && !IsValid($"class C {{ void M() {{ {code} }} }}"))
        {
            // Code that is neither a member nor a statement, such as "A = nameof(A),", must be a
            // row of a list.
            InsertRow(file!, code);
            return;
        }

        var target = file ?? Find($"src/Game/Example{count}.cs");
        var old = file == null ? $"namespace Lexora.Examples; class Example{count} : AbstractConfig {{ }}" : Read(file);
        var modifier = old.Contains(" static class ", StringComparison.Ordinal) ? "static" : "";
        var member = isStatement ? $"{modifier} void Run{count}() {{ {code} }}" : code;
        // The last brace closes the last type in a file with a file-scoped namespace, so the
        // member lands at the end of that type.
        Files[target] = old.Insert(old.LastIndexOf('}'), member + "\n");
    }

    /// <summary>Inserts a row of a table, an enum value or a case above a similar line.</summary>
    private void InsertRow(string file, string row)
    {
        // Turns the first line of the row into a pattern in which any word fits: "A = nameof(A),"
        // finds a line such as "B = nameof(B),". Punctuation and spaces must agree.
        var pattern = Regex.Replace(Regex.Escape(row.Split('\n')[0]), @"(?<!\\)\w+", @"\w+");
        var old = Read(file);
        var similar = Regex.Match(old, $@"^\s*{pattern}\s*$", RegexOptions.Multiline);
        Assert.True(similar.Success, $"{Path.GetFileName(file)} has no line similar to: {row}");
        Files[file] = old.Insert(similar.Index, $"\n{row}\n");
    }

    private static bool IsValid(string code) =>
        !CSharpSyntaxTree
            .ParseText(code, new(LanguageVersion.Preview))
            .GetDiagnostics()
            .Any(static error => error.Severity == DiagnosticSeverity.Error);

    /// <summary>Matches an example with the paragraph above it.</summary>
    [GeneratedRegex(@"(?<text>( *[^\s`][^\n]*\n)*)\n? *```csharp\n(?<code>.*?)\n *```", RegexOptions.Singleline)]
    private static partial Regex Example();

    [GeneratedRegex(@"(?<=`)[\w./]+\.cs(?=`)")]
    private static partial Regex SourceFile();

    [GeneratedRegex(@"(?<=LexoraKeys\.)[A-Z_]+\b")]
    private static partial Regex TextKey();
}
