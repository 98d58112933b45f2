using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>Nothing that a network throws reaches its caller.</summary>
internal static class SafeCall
{
    public static bool Try(Action call, string what) =>
        GetOrDefault(
            () =>
            {
                call();
                return true;
            },
            false,
            what
        );

    public static T GetOrDefault<T>(Func<T> question, T otherwise, string what)
    {
        try
        {
            return question();
        }
        catch (Exception exception)
        {
            Log.Warning($"[Mediation] {what} threw: {exception.WithStackTrace()}");
            return otherwise;
        }
    }
}
