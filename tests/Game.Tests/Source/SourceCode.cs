/*
 * Compiles the projects in memory with Roslyn and offers their syntax nodes together with semantic
 * models. The private Compile methods go through Projects in order and give each project the
 * compilations before it as references, next to the shared Libraries. Compilations caches the
 * result for the unchanged source, which FindNodes searches in parallel. CompileWithTests builds a
 * new set instead, in which a dictionary of paths and contents replaces or adds files, and appends
 * a compilation of the tests.
 */
using System.Reflection.PortableExecutable;
using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;

namespace Lexora.Game.Tests.Source;

/// <summary>The game's source code as the compiler sees it, for checks that the compiler doesn't do.</summary>
public static partial class SourceCode
{
    /// <summary>Usings that the build adds to every project.</summary>
    private const string ImplicitUsings = """
        global using System;
        global using System.Collections.Generic;
        global using System.IO;
        global using System.Linq;
        global using System.Net.Http;
        global using System.Threading;
        global using System.Threading.Tasks;

        """;

    /// <summary>The checked projects, in the order of their dependencies.</summary>
    private static readonly string[] Projects =
    [
        "Engine",
        "Domain",
        "Framework",
        "Kit",
        "Mediation",
        "AdModule",
        "PlayableLevels",
        "Game",
    ];

    /// <summary>
    /// Collected once and shared by all compilations, because it opens every candidate DLL.
    /// </summary>
    private static readonly Lazy<List<MetadataReference>> Libraries = new(FindLibraries);
    private static readonly Lazy<List<CSharpCompilation>> LazyCompilations = new(static () => Compile([]));

    /// <summary>One for each project. They have errors, because code that the build generates is missing.</summary>
    public static IReadOnlyList<CSharpCompilation> Compilations => LazyCompilations.Value;

    /// <summary>All nodes of a type in the source code.</summary>
    public static ParallelQuery<(T Node, SemanticModel Model)> FindNodes<T>()
        where T : SyntaxNode =>
        Compilations
            .SelectMany(static compilation => compilation.SyntaxTrees.Select(file => (compilation, file)))
            .AsParallel()
            .SelectMany(static entry =>
            {
                // One model serves all nodes of a file. The query is parallel and unordered, so
                // callers that need a stable order must sort.
                var model = entry.compilation.GetSemanticModel(entry.file);
                return entry.file.GetRoot().DescendantNodes().OfType<T>().Select(node => (node, model));
            });

    /// <summary>Compiles the game and its tests in memory.</summary>
    /// <param name="changes">New and changed files: their paths and contents.</param>
    public static List<CSharpCompilation> CompileWithTests(Dictionary<string, string> changes)
    {
        var compilations = Compile(changes);
        var files = new[] { "Game.Tests", "Engine.Tests/StageTest.cs", "Domain.Tests/TestWords.cs", "PageStarter.cs" }
            .Select(static path => Path.Combine(DocumentationTests.Root, "tests", path))
            .SelectMany(path => FindFiles(path, changes))
            .Concat(
                Projects.Select(static project => Path.Combine(GetFolder(project), "Usings.cs")).Where(File.Exists)
            );
        const string Usings = "global using Xunit; global using Lexora.Engine.Tests;";
        return [.. compilations, Compile("Lexora.Game.Tests", Usings, files, compilations, changes)];
    }

    /// <summary>
    /// The list is passed on while it grows: Kit, the fourth project, gets references to Engine,
    /// Domain and Framework. A project placed before one that it depends on would not see its
    /// types.
    /// </summary>
    private static List<CSharpCompilation> Compile(Dictionary<string, string> changes)
    {
        var compilations = new List<CSharpCompilation>();
        foreach (var project in Projects)
        {
            var folder = GetFolder(project);
            var build = File.ReadAllText(Path.Combine(folder, $"{project}.csproj"));
            var usings = Using().Matches(build).Select(static name => $"global using {name.Value};");
            // GetFullPath resolves parts such as "../", so that a shared file has the same path
            // here as in the changes and in other file lists.
            var shared = SharedFile().Matches(build).Select(file => Path.GetFullPath(Path.Combine(folder, file.Value)));
            compilations.Add(
                Compile(
                    project == "Game" ? "Lexora" : $"Lexora.{project}",
                    string.Concat(usings),
                    FindFiles(folder, changes).Concat(shared),
                    compilations,
                    changes
                )
            );
        }

        return compilations;
    }

    /// <summary>
    /// A changed file that exists on disk is listed twice, once from its folder and once from the
    /// keys of the changes. Distinct removes the second, which would otherwise declare its types
    /// twice. The content in the changes wins over the one on disk. Projects are referenced as
    /// compilations, so their symbols come from source and no built DLL of them is needed.
    /// </summary>
    private static CSharpCompilation Compile(
        string name,
        string usings,
        IEnumerable<string> files,
        List<CSharpCompilation> projects,
        Dictionary<string, string> changes
    ) =>
        CSharpCompilation.Create(
            name,
            files
                .Distinct()
                .AsParallel()
                .Select(file => Parse(changes.GetValueOrDefault(file) ?? File.ReadAllText(file), file))
                .Append(Parse(ImplicitUsings + usings, "")),
            [.. Libraries.Value, .. projects.Select(static project => project.ToMetadataReference())],
            new(
                OutputKind.DynamicallyLinkedLibrary,
                allowUnsafe: true,
                nullableContextOptions: NullableContextOptions.Enable
            )
        );

    /// <summary>
    /// The path stays in the tree, where reported locations and the lookup of changed files read
    /// it.
    /// </summary>
    private static SyntaxTree Parse(string code, string path) =>
        CSharpSyntaxTree.ParseText(code, new(LanguageVersion.Preview), path);

    /// <summary>
    /// Has no slash at the end. FindFiles relies on this when it cuts the folder off a path and
    /// when it adds a slash to compare changed files.
    /// </summary>
    private static string GetFolder(string project) => Path.Combine(DocumentationTests.Root, "src", project);

    /// <summary>The C# files of a folder, without those that the build creates.</summary>
    private static IEnumerable<string> FindFiles(string path, Dictionary<string, string> changes) =>
        File.Exists(path)
            ? [path]
            : Directory
                .EnumerateFiles(path, "*.cs", SearchOption.AllDirectories)
                .Where(file => !GeneratedFolder().IsMatch(file[path.Length..]))
                .Concat(changes.Keys.Where(file => file.StartsWith(path + "/", StringComparison.Ordinal)));

    /// <summary>The libraries of .NET, the packages, and the projects that aren't compiled from their source.</summary>
    private static List<MetadataReference> FindLibraries() =>
        [
            .. Directory
                .EnumerateFiles(Path.GetDirectoryName(typeof(object).Assembly.Location)!, "*.dll")
                .Concat(Directory.EnumerateFiles(AppContext.BaseDirectory, "*.dll"))
                .Where(static file =>
                    !Projects.Append("Lexora").Contains(Path.GetFileNameWithoutExtension(file).Replace("Lexora.", ""))
                    && !file.EndsWith("Tests.dll", StringComparison.Ordinal)
                    && IsManaged(file)
                )
                .Select(static file => MetadataReference.CreateFromFile(file)),
        ];

    /// <summary>
    /// Native DLLs can lie in the same folders. They have no .NET metadata and can't be compiler
    /// references.
    /// </summary>
    private static bool IsManaged(string file)
    {
        using var reader = new PEReader(File.OpenRead(file));
        return reader.HasMetadata;
    }

    /// <summary>
    /// Takes "../Kit/Shared.cs" from an item that includes this path.
    /// </summary>
    [GeneratedRegex(@"(?<=<Compile Include=""[^""]*)[\w./]+\.cs")]
    private static partial Regex SharedFile();

    /// <summary>
    /// The lookahead wants the tag to end right after the name, so a Using with further attributes
    /// is skipped.
    /// </summary>
    [GeneratedRegex(@"(?<=<Using Include="")[\w.]+(?="" */>)")]
    private static partial Regex Using();

    /// <summary>
    /// Applied to the path after the project folder: "/obj/Debug/A.cs" matches, "/Views/obj/A.cs"
    /// doesn't.
    /// </summary>
    [GeneratedRegex(@"^[/\\](bin|obj)[/\\]")]
    private static partial Regex GeneratedFolder();
}
