using Lexora.Engine;

namespace Lexora.Mediation;

/// <summary>Calls an ad network and logs its exceptions instead of passing them on.</summary>
internal static class SafeCall
{
    public static bool Try(Action call, string name) =>
        GetOrDefault(
            () =>
            {
                call();
                return true;
            },
            false,
            name
        );

    public static T GetOrDefault<T>(Func<T> call, T fallback, string name)
    {
        try
        {
            return call();
        }
        catch (Exception exception)
        {
            Log.Warning($"[Mediation] {name} threw: {exception.WithStackTrace()}");
            return fallback;
        }
    }
}
