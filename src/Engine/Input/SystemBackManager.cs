namespace Vex.SystemBack;

/// <summary>Gives each press of the Escape key to one receiver: the most important handler, the newest of several such.</summary>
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
