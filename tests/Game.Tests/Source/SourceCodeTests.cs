/*
 * Checks conventions across the whole source code that types don't express. Some tests collect the
 * constant texts that reach certain parameters with DataFlow.FindTexts and compare them with the
 * game's data. Others assert that the searches of SwappedValues find nothing, compare literals and
 * arguments with the English texts, or compile the examples of the how-to. Most end in AssertNone,
 * which compares the sorted findings with an empty list, so that a failure shows the offending
 * places.
 */
using System.IO.Compression;
using System.Text.RegularExpressions;
using Lexora.Game.Tests.Localization;
using Lexora.Game.Tests.Save;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Lexora.Game.Tests.Source;

/// <summary>Finds mistakes in the whole source code that the compiler can't see.</summary>
public sealed class SourceCodeTests : SaveTest
{
    /// <summary>Files in which values only look as if they were swapped.</summary>
    private static readonly string[] ReversedOnPurpose =
    [
        "AutoSolver.cs", // The dragged tile is also the first of the two swapped ones.
        "HolidayOfferService.cs", // Offers have an event ID as their name, and a product name as their bundle ID.
        "JsonRecord.cs", // Fills a copy from its original.
        "OutOfEnergyPopup.Visuals.cs", // The popup has a text besides the number of moves.
    ];

    [Fact]
    public void Picture_names_in_the_code_exist()
    {
        // Covers the name parameters of constructors and methods as well as direct assignments to
        // the property, for example in an object initializer.
        var targets = FindParameters(typeof(Picture), "name")
            .Concat(FindParameters(typeof(Pictures), "name"))
            .Append(FindType(typeof(Picture)).GetMembers(nameof(Picture.Name)).Single());
        using var bitmap = new SKBitmap(1, 1);
        using var canvas = new SKCanvas(bitmap);
        AssertNone(
            DataFlow
                .FindTexts(targets)
                .Where(text =>
                {
                    // Drawing and checking for errors happen together for one text at a time,
                    // because the filter runs while AssertNone enumerates. An empty name isn't
                    // drawn.
                    if (text.Text.Length > 0)
                    {
                        Pictures.Draw(canvas, text.Text, new(0, 0, 1, 1), default);
                    }

                    return TakeErrors().Length > 0;
                })
        );
    }

    [Fact]
    public void Names_of_sounds_in_the_code_are_configured()
    {
        var settings = ConfigController.Instance.GetConfig<AudioConfigs>();
        AssertConfigured("sfxName", settings.SFX);
        AssertConfigured("musicName", settings.Musics);

        static void AssertConfigured(string parameter, List<AudioData> sounds)
        {
            var texts = DataFlow.FindTexts(FindParameters(typeof(AudioService), parameter)).ToList();
            // Parameters are found by a name in a string. After a rename the search would find
            // nothing, and without this line the test would pass without checking anything.
            Assert.NotEmpty(texts);
            AssertNone(texts.Where(text => sounds.All(sound => sound.Name != text.Text)));
        }
    }

    [Fact]
    public void Names_of_event_pictures_in_the_code_exist_in_the_art_of_every_season_event()
    {
        var names = DataFlow.FindTexts(FindParameters(typeof(SeasonDlcSprite), "spriteName")).ToList();
        var packs = Directory.GetFiles(Path.Combine(Files.ContentFolder, "backend", "dlc", "EventArt"), "*.zip");
        Assert.NotEmpty(names);
        Assert.NotEmpty(packs);
        // Each pack must have all the names, so a sprite missing from a single pack fails the
        // test. Assert.All goes on after a failing pack and reports the others too.
        Assert.All(packs, pack =>
        {
            using var archive = ZipFile.OpenRead(pack);
            using var manifest = JsonDocument.Parse(archive.GetEntry("pack.json")!.Open());
            var sprites = manifest.RootElement.GetProperty("sprites");
            AssertNone(names.Where(name => !sprites.TryGetProperty(name.Text, out _)));
        });
    }

    [Fact]
    public void Names_of_animation_states_in_the_code_exist()
    {
        // The known states are the names passed to State anywhere in the source, not those of one
        // particular animator.
        var states = DataFlow.FindTexts(FindParameters(typeof(State), "name")).Select(static state => state.Text);
        var played = DataFlow.FindTexts(FindParameters(typeof(Animator), "name")).ToList();
        Assert.NotEmpty(played);
        // ExceptBy also removes repeated keys, so a missing state that is played in several places
        // is reported only once.
        AssertNone(played.ExceptBy(states, static text => text.Text));
    }

    /// <summary>
    /// A pair is reported if both names match the other's target at least as well as their own, one
    /// of them better, and the types allow the exchange. Passing (text, title) to parameters
    /// (title, text) scores 1 and 1 when swapped but 0 and 0 as written.
    /// </summary>
    [Fact]
    public void Arguments_and_values_are_not_swapped() => AssertNone(SwappedValues.FindPairs());

    /// <summary>
    /// A value is reported only if the object it is read from has another member, possibly
    /// inherited, with the same words as the target and a type that converts implicitly.
    /// </summary>
    [Fact]
    public void Values_come_from_the_member_with_the_name_of_their_target() =>
        AssertNone(SwappedValues.FindWrongMembers());

    /// <summary>
    /// A variable is reported if its words all occur in the name of some part, but none of them in
    /// the part at its own position.
    /// </summary>
    [Fact]
    public void Variables_of_deconstructed_values_are_not_swapped() => AssertNone(SwappedValues.FindSwappedVariables());

    /// <summary>
    /// Generic words are dropped first: soundToggle becomes "sound" and SwitchMusic becomes
    /// "music". This is reported only if the handler's class also has a void method for "sound",
    /// such as SwitchSound.
    /// </summary>
    [Fact]
    public void Buttons_and_switches_have_their_own_handlers() => AssertNone(SwappedValues.FindWrongHandlers());

    /// <summary>Compares the English texts of calls such as <c>Card.Message(emblem, title, text, button, answer)</c>.</summary>
    [Fact]
    public void Titles_and_buttons_are_shorter_than_the_texts_next_to_them()
    {
        var messages = SourceCode
            .FindNodes<ArgumentListSyntax>()
            .Select(static list => GetTexts(list.Node, list.Model))
            .Where(static texts =>
                texts.ContainsKey("title") && (texts.ContainsKey("text") || texts.ContainsKey("info"))
            )
            .ToList();
        Assert.NotEmpty(messages);
        Assert.All(messages, static texts =>
        {
            // The filter above guarantees that one of the two keys exists.
            var text = texts.GetValueOrDefault("text") ?? texts["info"];
            // Both limits are inclusive: next to a text of 20 characters, a title may have 1 to
            // 19.
            Assert.InRange(texts["title"].Length, 1, text.Length - 1);
            // A call without a button text counts as "OK", so its text needs at least three
            // characters.
            Assert.InRange(texts.GetValueOrDefault("button", "OK").Length, 1, text.Length - 1);
        });
    }

    /// <summary>Compares a placeholder such as "{X}" with the texts whose keys are in the same statement.</summary>
    [Fact]
    public void Placeholders_in_the_code_are_those_of_the_texts()
    {
        // Accepts "{name}", "{X}" and "{0}", but not a single lowercase letter such as "{x}".
        var placeholders = SourceCode
            .FindNodes<LiteralExpressionSyntax>()
            .Where(static entry => Regex.IsMatch(entry.Node.Token.ValueText, @"^\{(\w\w+|[A-Z0-9])\}$"))
            .ToList();
        Assert.NotEmpty(placeholders);
        // Looks for text keys among the constants of the nearest enclosing statement or member. If
        // there are some, one of their texts must contain the placeholder. If there are none, any
        // English text will do, because the key may be chosen elsewhere.
        AssertNone(
            from entry in placeholders
            let texts = entry
                .Node.Ancestors()
                .First(static part => part is StatementSyntax or MemberDeclarationSyntax)
                .DescendantNodes()
                .OfType<ExpressionSyntax>()
                .Select(part => entry.Model.GetConstantValue(part).Value as string)
                .Select(static key => TextsTests.English.GetValueOrDefault(key ?? ""))
                .OfType<string>()
                .ToList()
            where
                !(texts.Count > 0 ? texts : [.. TextsTests.English.Values]).Exists(text =>
                    text.Contains(entry.Node.Token.ValueText)
                )
            let place = entry.Node.GetLocation().GetLineSpan()
            select (entry.Node.Token.ValueText, $"{Path.GetFileName(place.Path)}:{place.StartLinePosition.Line + 1}")
        );
    }

    [Fact]
    public void Code_examples_of_the_how_to_compile()
    {
        var examples = new HowToExamples().Files;
        // The compilations have errors even without the examples, since generated code is missing.
        // Errors that the same files had before are subtracted, and only new ones fail the test.
        var known = GetErrors(SourceCode.CompileWithTests([]), examples).ToHashSet();
        Assert.Equal([], GetErrors(SourceCode.CompileWithTests(examples), examples).Except(known));

        // Errors are described by file name and message without a line number, because inserted
        // code moves the lines below it and known errors would then look new.
        static IEnumerable<string> GetErrors(List<CSharpCompilation> compilations, Dictionary<string, string> files) =>
            from compilation in compilations
            from file in compilation.SyntaxTrees
            where files.ContainsKey(file.FilePath)
            from error in compilation.GetSemanticModel(file).GetDiagnostics()
            where error.Severity == DiagnosticSeverity.Error
            // Statements of a constructor are compiled in a method, which can't set readonly fields.
            where error.Id != "CS0191"
            // Members exist twice while somebody tries the examples.
            where error.Id is not ("CS0102" or "CS0111" or "CS0229")
            select $"{Path.GetFileName(file.FilePath)}: {error.GetMessage()}";
    }

    /// <summary>The translated texts whose keys are passed as arguments, by parameter.</summary>
    private static Dictionary<string, string> GetTexts(ArgumentListSyntax list, SemanticModel model) =>
        (
            from argument in list.Arguments
            let operation = model.GetOperation(argument) as IArgumentOperation
            let key = operation?.Value.ConstantValue.Value as string
            where key != null && TextsTests.English.ContainsKey(key)
            select (operation.Parameter!.Name, TextsTests.English[key])
        ).ToDictionary();

    /// <summary>
    /// Searches only the assemblies compiled from the projects, so a type from a library or from
    /// the tests makes Single throw. A type must be declared in exactly one project.
    /// </summary>
    private static INamedTypeSymbol FindType(Type type) =>
        SourceCode
            .Compilations.Select(compilation => compilation.Assembly.GetTypeByMetadataName(type.FullName!))
            .OfType<INamedTypeSymbol>()
            .Single();

    /// <summary>
    /// Roslyn counts constructors as methods, so their parameters are included. Inherited methods
    /// aren't. A name that fits no parameter gives an empty result, not an error.
    /// </summary>
    private static IEnumerable<ISymbol> FindParameters(Type type, string name) =>
        FindType(type)
            .GetMembers()
            .OfType<IMethodSymbol>()
            .SelectMany(static method => method.Parameters)
            .Where(parameter => parameter.Name == name);

    /// <summary>
    /// Findings start with their file name, so an entry of ReversedOnPurpose exempts its whole
    /// file.
    /// </summary>
    private static void AssertNone(IEnumerable<string> wrong) =>
        Assert.Equal([], wrong.Where(static line => !ReversedOnPurpose.Any(line.StartsWith)).Order());

    /// <summary>
    /// Sorting makes the message stable, as the parallel search delivers findings in varying order.
    /// The exempted files don't apply here.
    /// </summary>
    private static void AssertNone(IEnumerable<(string Text, string Place)> unknown) =>
        Assert.Equal([], unknown.Select(static text => $"{text.Place}: {text.Text}").Distinct().Order());
}
