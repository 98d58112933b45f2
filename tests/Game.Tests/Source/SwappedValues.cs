using System.Text.RegularExpressions;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Lexora.Game.Tests.Source;

/// <summary>
/// Finds values that seem to be passed to the wrong parameter, property or key, by comparing their names.
/// </summary>
public static partial class SwappedValues
{
    /// <summary>Words with the same meaning in names.</summary>
    private static readonly Dictionary<string, string> Synonyms = new()
    {
        ["desc"] = "text",
        ["description"] = "text",
        ["message"] = "text",
        ["body"] = "text",
        ["header"] = "title",
        ["w"] = "width",
        ["h"] = "height",
        ["quantity"] = "amount",
        ["count"] = "amount",
    };

    /// <summary>Words that don't tell two values apart, or that are often reversed on purpose.</summary>
    private static readonly string[] IgnoredWords = ["from", "to", "get", "left", "right", "top", "bottom"];

    private static IEnumerable<List<NamedValue>> Calls =>
        SourceCode.FindNodes<BaseArgumentListSyntax>().Select(static list => GetArguments(list.Node, list.Model));

    private static IEnumerable<List<NamedValue>> Initializers =>
        SourceCode
            .FindNodes<InitializerExpressionSyntax>()
            .Select(static list => GetAssignments(list.Node, list.Model));

    /// <summary>
    /// Finds pairs of arguments or initialized values in which the name of each value matches the target of the other.
    /// </summary>
    public static IEnumerable<string> FindPairs() =>
        from values in Calls.Concat(Initializers)
        from first in values.Index()
        from second in values.Skip(first.Index + 1)
        let one = first.Item
        let swapped = (One: Compare(one.Value, second.Name), Two: Compare(second.Value, one.Name))
        let unswapped = (One: Compare(one.Value, one.Name), Two: Compare(second.Value, second.Name))
        where
            GetName(one.Value).Length > 0
            && GetName(second.Value).Length > 0
            && swapped.One >= unswapped.One
            && swapped.Two >= unswapped.Two
            && swapped != unswapped
            && Fits(one.Value, second.Type)
            && Fits(second.Value, one.Type)
        select $"{one}, {second}";

    /// <summary>
    /// Finds initialized values such as <c>level = data.levelId</c>, although <c>data</c> has a member <c>level</c> of a
    /// fitting type.
    /// </summary>
    public static IEnumerable<string> FindWrongMembers() =>
        from values in Initializers
        from value in values
        let member = value.Value as IMemberReferenceOperation
        let words = GetWords(value.Name)
        where
            member is { Instance.Type: not null, SemanticModel: not null }
            && words.Count > 0
            && !words.SetEquals(GetWords(member.Member.Name))
            && GetMembers(member!.Instance!.Type!)
                .Any(other =>
                    words.SetEquals(GetWords(other.Name))
                    && GetType(other) is { } type
                    && Convert(member.SemanticModel!, type, value.Type)
                )
        select $"{value}";

    /// <summary>
    /// Finds controls with the handler of another one, such as <c>soundToggle = AddSwitch(…, SwitchMusic)</c> in a class
    /// that also has a method <c>SwitchSound</c>. Also compares text keys with the handler in the same call.
    /// </summary>
    public static IEnumerable<string> FindWrongHandlers() =>
        from argument in SourceCode.FindNodes<ArgumentSyntax>()
        where
            argument.Node.Parent is BaseArgumentListSyntax
            && argument.Node.Expression is (NameSyntax or MemberAccessExpressionSyntax)
        let handler = argument.Model.GetSymbolInfo(argument.Node.Expression).Symbol as IMethodSymbol
        where handler != null
        from name in GetControlNames(argument.Node, argument.Model)
        let words = GetControlWords(name)
        where
            words.Count > 0
            && !words.Overlaps(GetControlWords(handler.Name))
            && handler
                .ContainingType.GetMembers()
                .OfType<IMethodSymbol>()
                .Any(other => other.ReturnsVoid && words.SetEquals(GetControlWords(other.Name)))
        select $"{Describe(argument.Node)} {name}: {handler.Name}";

    /// <summary>
    /// Finds deconstructed values in variables with the names of other parts, such as
    /// <c>var (sound, music) = GetPreferences()</c> for a record whose first part is <c>MusicEnabled</c>.
    /// </summary>
    public static IEnumerable<string> FindSwappedVariables() =>
        from entry in SourceCode.FindNodes<AssignmentExpressionSyntax>()
        let declaration = entry.Node.Left as DeclarationExpressionSyntax
        where declaration?.Designation is ParenthesizedVariableDesignationSyntax
        let variables = ((ParenthesizedVariableDesignationSyntax)declaration.Designation).Variables
        let parts = GetPartNames(entry.Node, entry.Model).Select(GetWords).ToList()
        from variable in variables.Index()
        let words = GetWords($"{variable.Item}")
        where words.Count > 0 && parts.Exists(words.IsSubsetOf) && !words.Overlaps(parts[variable.Index])
        select $"{Describe(entry.Node)} {variable.Item}";

    /// <summary>The names of the values into which a record or a tuple is deconstructed.</summary>
    private static IEnumerable<string> GetPartNames(AssignmentExpressionSyntax deconstruction, SemanticModel model) =>
        model.GetDeconstructionInfo(deconstruction).Method is { } method
            ? method.Parameters.Where(static part => part.RefKind == RefKind.Out).Select(static part => part.Name)
        : model.GetTypeInfo(deconstruction.Right).Type is INamedTypeSymbol { IsTupleType: true } tuple
            ? tuple.TupleElements.Select(static part => part.Name)
        : [];

    /// <summary>The variable to which a created control is assigned, and the text keys in the same call.</summary>
    private static IEnumerable<string> GetControlNames(ArgumentSyntax handler, SemanticModel model)
    {
        var call = handler.Parent!.Parent!;
        if (call.Parent is AssignmentExpressionSyntax assignment)
        {
            yield return assignment.Left.ToString();
        }

        foreach (var argument in ((BaseArgumentListSyntax)handler.Parent!).Arguments)
        {
            if (model.GetSymbolInfo(argument.Expression).Symbol is IFieldSymbol { IsConst: true } key)
            {
                yield return key.Name;
            }
        }
    }

    /// <summary>The words of a control's or a handler's name that tell it apart from others.</summary>
    private static HashSet<string> GetControlWords(string name) =>
        [.. GetWords(name).Except(["on", "click", "clicked", "button", "toggle", "switch", "event", "row"])];

    private static IEnumerable<ISymbol> GetMembers(ITypeSymbol type) =>
        type.GetMembers().Concat(type.BaseType is { } parent ? GetMembers(parent) : []);

    private static ITypeSymbol? GetType(ISymbol member) =>
        member switch
        {
            IPropertySymbol { Parameters.Length: 0 } property => property.Type,
            IFieldSymbol { IsImplicitlyDeclared: false } field => field.Type,
            _ => null,
        };

    private static List<NamedValue> GetArguments(BaseArgumentListSyntax list, SemanticModel model) =>
        [
            .. from argument in list.Arguments
            let operation = model.GetOperation(argument) as IArgumentOperation
            let parameter = operation?.Parameter
            where parameter != null
            select new NamedValue(parameter.Name, parameter.Type, Unwrap(operation!.Value)),
        ];

    /// <summary>The assigned properties of an object, or the keys of a dictionary with their values.</summary>
    private static List<NamedValue> GetAssignments(InitializerExpressionSyntax list, SemanticModel model) =>
        [
            .. from expression in list.Expressions.OfType<AssignmentExpressionSyntax>()
            let assignment = model.GetOperation(expression) as ISimpleAssignmentOperation
            where assignment is { Target.Type: not null }
            select new NamedValue(GetName(assignment.Target), assignment.Target.Type!, Unwrap(assignment.Value)),
            .. from entry in list.Expressions.OfType<InitializerExpressionSyntax>()
            where entry.Expressions.Count == 2
            let key = model.GetConstantValue(entry.Expressions[0]).Value as string
            let value = model.GetOperation(entry.Expressions[1])
            where key != null && value?.Type != null
            select new NamedValue(key, value.Type!, Unwrap(value)),
        ];

    private static IOperation Unwrap(IOperation value) =>
        value switch
        {
            IConversionOperation conversion => Unwrap(conversion.Operand),
            IParenthesizedOperation parenthesized => Unwrap(parenthesized.Operand),
            _ => value,
        };

    private static bool Fits(IOperation value, ITypeSymbol type) =>
        value is { Type: not null, SemanticModel: { } model } && Convert(model, value.Type, type);

    private static bool Convert(SemanticModel model, ITypeSymbol from, ITypeSymbol to) =>
        model.Compilation.ClassifyCommonConversion(from, to).IsImplicit;

    private static string GetName(IOperation value) =>
        value switch
        {
            IMemberReferenceOperation member => member.Member.Name,
            IParameterReferenceOperation parameter => parameter.Parameter.Name,
            ILocalReferenceOperation local => local.Local.Name,
            IInvocationOperation call => call.TargetMethod.Name,
            _ => "",
        };

    /// <summary>The place of a node, for example "Card.cs:12".</summary>
    private static string Describe(SyntaxNode node)
    {
        var place = node.GetLocation().GetLineSpan();
        return $"{Path.GetFileName(place.Path)}:{place.StartLinePosition.Line + 1}";
    }

    /// <summary>How similar the names of a value and of a target are, from 0 to 1.</summary>
    private static double Compare(IOperation value, string target)
    {
        var words = GetWords(GetName(value));
        var others = GetWords(target);
        return 2.0 * words.Intersect(others).Count() / Math.Max(1, words.Count + others.Count);
    }

    private static HashSet<string> GetWords(string name) =>
        [
            .. Word()
                .Matches(name)
                .Select(static word => word.Value.ToLowerInvariant().TrimEnd('s'))
                .Select(static word => Synonyms.GetValueOrDefault(word, word))
                .Except(IgnoredWords),
        ];

    /// <summary>Matches the words of a name, without single letters such as coordinates.</summary>
    [GeneratedRegex("[A-Z]?[a-z]+(?<=..)|[A-Z]{2,}(?![a-z])")]
    private static partial Regex Word();

    /// <summary>A value with the parameter, property or key that receives it.</summary>
    private readonly record struct NamedValue(string Name, ITypeSymbol Type, IOperation Value)
    {
        /// <summary>Describes the value with its place, for example "Card.cs:12 title: text".</summary>
        public override string ToString() => $"{Describe(Value.Syntax)} {Name}: {Value.Syntax}";
    }
}
