/*
 * Traces constant strings backwards from a set of target symbols to the expressions they come
 * from. Values indexes the assigned expressions of the source under the key of the symbol that
 * receives them, and is built at first use. FindTexts starts with the keys of its targets, splits
 * the assigned expressions into their possible sources, yields the constant strings and queues the
 * symbols that lead further back. The index and the search must both use GetKey, or a value
 * assigned in one project would not be found from another.
 */
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Operations;

namespace Lexora.Game.Tests.Source;

/// <summary>
/// Finds out which constant texts can reach a parameter or property, also through other parameters, properties, fields
/// and variables.
/// </summary>
public static class DataFlow
{
    /// <summary>
    /// Arguments count as assignments to their parameter, and returned expressions as assignments
    /// to their method or property. A lookup gives an empty sequence for an unknown key, so a
    /// target that nothing is assigned to just ends its path.
    /// </summary>
    private static readonly Lazy<ILookup<object, IOperation>> Values = new(() =>
        SourceCode
            .FindNodes<SyntaxNode>()
            .Select(static entry => GetAssignment(entry.Node, entry.Model))
            .Where(static assignment => assignment is { Target: not null, Value: not null })
            .ToLookup(static assignment => GetKey(assignment.Target!), static assignment => assignment.Value!)
    );

    /// <summary>The constant texts that reach a target, with their places in the source code.</summary>
    public static IEnumerable<(string Text, string Place)> FindTexts(IEnumerable<ISymbol> targets)
    {
        // Holds the keys that were ever queued, not only the open ones. Without it, two variables
        // assigned to each other would keep the loop running forever.
        var reached = targets.Select(GetKey).ToHashSet();
        var open = new Queue<object>(reached);
        while (open.TryDequeue(out var target))
        {
            foreach (var source in Values.Value[target].SelectMany(GetSources))
            {
                // A reference to a constant field also has a constant value, so the text is
                // reported where the constant is used and its declaration isn't visited. A
                // constant that isn't a string, such as null, fails this test and yields nothing
                // here.
                if (source.ConstantValue is { HasValue: true, Value: string text })
                {
                    var position = source.Syntax.GetLocation().GetLineSpan();
                    yield return (text, $"{Path.GetFileName(position.Path)}:{position.StartLinePosition.Line + 1}");
                }
                else if (GetSymbol(source) is { } symbol && GetKey(symbol) is var key && reached.Add(key))
                {
                    open.Enqueue(key);
                }
            }
        }
    }

    /// <summary>
    /// Other nodes give a pair of nulls, which the index filters out. A return statement in a
    /// lambda also has no target, so its value isn't credited to the surrounding method.
    /// </summary>
    private static (ISymbol? Target, IOperation? Value) GetAssignment(SyntaxNode node, SemanticModel model) =>
        node switch
        {
            ArgumentSyntax when model.GetOperation(node) is IArgumentOperation argument => (
                argument.Parameter,
                argument.Value
            ),
            AssignmentExpressionSyntax when model.GetOperation(node) is ISimpleAssignmentOperation assignment => (
                GetSymbol(assignment.Target),
                assignment.Value
            ),
            EqualsValueClauseSyntax when model.GetOperation(node) is ISymbolInitializerOperation initializer => (
                model.GetDeclaredSymbol(node.Parent!),
                initializer.Value
            ),
            ReturnStatementSyntax { Expression: { } result } => (GetMember(model, node), model.GetOperation(result)),
            ArrowExpressionClauseSyntax { Expression: var result } => (
                GetMember(model, node),
                model.GetOperation(result)
            ),
            _ => default,
        };

    /// <summary>Identifies a symbol in all projects. The compiler has a separate symbol for each project that uses it.</summary>
    private static object GetKey(ISymbol symbol) =>
        symbol is IParameterSymbol parameter
            ? (GetKey(parameter.ContainingSymbol), parameter.Ordinal)
            : symbol.OriginalDefinition.GetDocumentationCommentId() ?? (object)symbol;

    /// <summary>The method or property that contains a node. Null in a lambda.</summary>
    private static ISymbol? GetMember(SemanticModel model, SyntaxNode node) =>
        model.GetEnclosingSymbol(node.SpanStart) switch
        {
            IMethodSymbol { MethodKind: MethodKind.AnonymousFunction } => null,
            IMethodSymbol { AssociatedSymbol: { } property } => property,
            var member => member,
        };

    /// <summary>The values that an expression can have, such as both sides of a conditional expression.</summary>
    private static IEnumerable<IOperation> GetSources(IOperation value) =>
        value switch
        {
            { ConstantValue.HasValue: true } => [value],
            IConversionOperation conversion => GetSources(conversion.Operand),
            IParenthesizedOperation parenthesized => GetSources(parenthesized.Operand),
            IConditionalOperation { WhenFalse: { } otherwise } choice => GetSources(choice.WhenTrue)
                .Concat(GetSources(otherwise)),
            ICoalesceOperation coalesce => GetSources(coalesce.Value).Concat(GetSources(coalesce.WhenNull)),
            ISwitchExpressionOperation choice => choice.Arms.SelectMany(static arm => GetSources(arm.Value)),
            _ => [value],
        };

    /// <summary>
    /// Returns the symbol whose own assignments should be searched next. A call leads to the called
    /// method, under which its returned values are indexed. Original definitions make all
    /// constructions of a generic type or method share one key. Null ends the path, for example at
    /// an object creation.
    /// </summary>
    private static ISymbol? GetSymbol(IOperation value) =>
        value switch
        {
            IMemberReferenceOperation member => member.Member.OriginalDefinition,
            IParameterReferenceOperation parameter => parameter.Parameter.OriginalDefinition,
            ILocalReferenceOperation local => local.Local,
            IInvocationOperation call => call.TargetMethod.OriginalDefinition,
            _ => null,
        };
}
