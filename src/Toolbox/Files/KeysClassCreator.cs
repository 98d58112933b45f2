/*
 * Builds the source text of a class in memory and writes it only after all names have passed the
 * check, so a rejected name leaves an existing file as it was. Keys must stay distinct once
 * upper-cased, because each becomes a constant's name.
 */
using System.Text;
using System.Text.RegularExpressions;

namespace Vex.Core.Utils;

/// <summary>Generates a C# class with a constant for each key. For development tools.</summary>
public static partial class KeysClassCreator
{
    public static Task CreateKeysClass(
        string folderPath,
        string namespaceName,
        string className,
        IReadOnlyList<string> keys
    )
    {
        // The pattern allows no dots, so "A.B" is checked as "A" and "B".
        foreach (var name in namespaceName.Split('.').Append(className).Concat(keys))
        {
            if (!Name().IsMatch(name))
            {
                throw new ArgumentException($"'{name}' isn't a valid identifier.");
            }
        }

        var text = new StringBuilder($"namespace {namespaceName}\n{{\n    public abstract class {className}\n    {{\n");
        foreach (var key in keys)
        {
            text.Append($"        public const string {key.ToUpperInvariant()} = \"{JsonEncodedText.Encode(key)}\";\n");
        }

        var names = string.Join(", ", keys.Select(static key => $"\"{key.ToUpperInvariant()}\""));
        text.Append(
                $"\n        private static readonly System.Collections.Generic.List<string> _keys = new() {{ {names} }};\n"
            )
            .Append(
                "\n        public static System.Collections.Generic.IReadOnlyList<string> Keys => _keys;\n    }\n}\n"
            );
        return File.WriteAllTextAsync(Path.Combine(folderPath, $"{className}.cs"), text.ToString());
    }

    [GeneratedRegex(@"^[\p{L}_][\p{L}\p{Nd}_]*$")]
    private static partial Regex Name();
}
