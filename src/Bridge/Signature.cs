/*
 * Walks a signature's parameter text from left to right and consumes one type per argument.
 * Accepts cuts out each type, Fits compares it with the argument's runtime type, and Names
 * compares class names.
 */
namespace Lexora.Bridge;

/// <summary>Checks whether arguments match a JNI method signature, such as <c>(ILjava/lang/String;[B)V</c>.</summary>
internal static class Signature
{
    public static bool Accepts(string signature, object?[] arguments)
    {
        var parameters = signature[1..signature.IndexOf(')')];
        foreach (var argument in arguments)
        {
            var element = parameters.AsSpan().IndexOfAnyExcept('[');
            if (element < 0)
            {
                return false;
            }

            // A class type ends at its semicolon, any other after one letter; leading brackets
            // stay included. "ILjava/lang/String;[B" yields "I", "Ljava/lang/String;" and "[B".
            var end = parameters[element] == 'L' ? parameters.IndexOf(';') + 1 : element + 1;
            if (!Fits(parameters[..end], argument))
            {
                return false;
            }

            parameters = parameters[end..];
        }

        // Text left over means too few arguments.
        return parameters.Length == 0;
    }

    /// <summary>
    /// Null fits classes and arrays, but not an int.
    /// </summary>
    private static bool Fits(string type, object? argument) =>
        argument switch
        {
            null => type[0] is 'L' or '[',
            int => type == "I",
            byte[] => type == "[B",
            string => type == "Ljava/lang/String;",
            string[] => type == "[Ljava/lang/String;",
            PlatformObject value => Names(type, value.ClassName),
            PlatformProxy proxy => Names(type, proxy.Interface),
            _ => false,
        };

    private static bool Names(string type, string className) =>
        type[0] == 'L' && type[1..^1].Replace('/', '.') == className;
}
