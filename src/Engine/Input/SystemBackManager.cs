namespace Vex.SystemBack;

/// <summary>
/// Sends each press of the Escape key to the handler with the highest priority. If several have the same priority, the
/// newest one receives it.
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
