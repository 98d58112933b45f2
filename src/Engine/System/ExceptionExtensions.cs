namespace Lexora.Engine;

public static class ExceptionExtensions
{
    /// <summary>The message, followed by the types and stack traces of the exception and its causes.</summary>
    public static string WithStackTrace(this Exception exception) => $"{exception.Message}\n{exception}";
}
