using System.Text;
using System.Text.RegularExpressions;
using Acornima.Ast;
using Jint;

namespace PlayableLevel.Pages;

/// <summary>
/// The engine looks at the limits of a page between two statements and when a function begins. In a single long expression a page could do
/// anything meanwhile, so that its script gets such looks within its expressions too.
/// </summary>
internal static partial class ExpressionLooks
{
    /// <summary>So much may happen between two looks.</summary>
    private const int Often = 4;

    /// <summary>Not every place takes a look.</summary>
    private const int Latest = 100;

    private static readonly ScriptPreparationOptions Bare = new() { FoldConstants = false, StaticAnalysis = false };

    /// <summary>The function that looks and gives back what it got. No script can know its name, to put another in its place.</summary>
    public static string Name { get; } = $"look{Guid.NewGuid():N}";

    /// <summary>Reading one takes longer than all the rest, and nothing ends it midway.</summary>
    [GeneratedRegex("(?<![0-9_])(?>[0-9_]{1000,})n")]
    private static partial Regex EndlessNumber { get; }

    /// <summary>The same script with looks in it. Its lines keep their numbers.</summary>
    public static string Add(string script)
    {
        if (EndlessNumber.IsMatch(script))
        {
            throw new PageLimitException("a number is too long");
        }

        var places = new List<(int Place, bool IsBeginning)>();
        foreach (var (start, end) in Find(Engine.PrepareScript(script, options: Bare).Program!))
        {
            places.AddRange([(start, true), (end, false)]);
        }

        var text = new StringBuilder(script.Length + 30 * places.Count);
        var done = 0;
        foreach (var (place, isBeginning) in places.Order())
        {
            text.Append(script, done, place - done).Append(isBeginning ? $" {Name}((" : "))");
            done = place;
        }

        return text.Append(script, done, script.Length - done).ToString();
    }

    /// <summary>Goes through the script in the order in which it runs. A script may be nested deeper than a stack.</summary>
    private static IEnumerable<(int Start, int End)> Find(Node script)
    {
        var way = new Stack<(Node Node, bool IsFixed, bool IsPart, bool IsDone)>([(script, false, false, false)]);
        var counts = new Stack<int>([0]);
        while (way.TryPop(out var step))
        {
            var (node, isFixed, isPart, isDone) = step;
            var hasOwnLooks = node is Statement or IFunction or StaticBlock;
            if (!isDone)
            {
                if (node is BigIntLiteral or WithStatement)
                {
                    throw new PageLimitException($"{node.Type} isn't allowed");
                }

                if (hasOwnLooks)
                {
                    counts.Push(0);
                }

                way.Push(step with { IsDone = true });
                foreach (var child in node.ChildNodes.Reverse())
                {
                    way.Push((child, IsFixed(child, node, isFixed), node is TemplateLiteral && child is not TemplateElement, false));
                }
            }
            else if (hasOwnLooks)
            {
                counts.Pop();
            }
            else if (isPart || node is CallExpression or NewExpression or TaggedTemplateExpression or NonLogicalBinaryExpression
                or AssignmentExpression { Operator: not Acornima.Operator.Assignment })
            {
                var count = counts.Pop() + 1;
                if (count > Latest)
                {
                    throw new PageLimitException("an expression is too long");
                }

                var isPlace = count >= Often && !isFixed;
                counts.Push(isPlace ? 0 : count);
                if (isPlace)
                {
                    yield return (node.Start, node.End);
                }
            }
        }
    }

    /// <summary>Whether brackets around a part would change what the whole means.</summary>
    private static bool IsFixed(Node part, Node whole, bool isWholeFixed) => whole switch
    {
        ChainExpression => true,
        NewExpression made => made.Callee == part,
        MemberExpression member => isWholeFixed && member.Object == part,
        CallExpression call => isWholeFixed && call.Callee == part,
        TaggedTemplateExpression tagged => tagged.Quasi == part || isWholeFixed,
        _ => false,
    };
}
