namespace Vex.SystemBack;

/// <summary>
/// Sends each press of the Escape key to a single handler: the one with the highest priority, or the newest of several.
/// </summary>
public static class SystemBackManager
{
    private static readonly List<SystemBackHandler> Handlers = [];

    public static void RegisterHandler(SystemBackHandler handler)
    {
        if (!Handlers.Contains(handler))
        {
            Handlers.Add(handler);
        }
    }

    public static void RemoveHandler(SystemBackHandler handler) => Handlers.Remove(handler);

    internal static void Back() => Enumerable.Reverse(Handlers).MaxBy(static handler => handler.Priority)?.Back();
}
