/*
 * Runs a delegate under a catch-all handler, logs the message of a thrown exception and returns a
 * substitute; Try is expressed through Ask.
 */
using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>Nothing that a network throws reaches its caller.</summary>
internal static class Guard
{
    public static bool Try(Action call, string what) =>
        Ask(
            () =>
            {
                call();
                // Reached only if the call didn't throw, so a result of false means an exception.
                return true;
            },
            false,
            what
        );

    public static T Ask<T>(Func<T> question, T otherwise, string what)
    {
        try
        {
            return question();
        }
        catch (Exception exception)
        {
            Log.Warning($"[Mediation] {what} threw: {exception.Message}");
            return otherwise;
        }
    }
}
