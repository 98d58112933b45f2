/*
 * Shows and withdraws notifications by calling the notification service on the session bus, and
 * turns the service's signals into Pressed and Closed. The public methods share one connection,
 * which Connect opens on first use. Open subscribes to the signals before it hands the connection
 * out, so they are already watched when the first notification is shown. Some failures drop the
 * shared connection, and the next call then opens a new one.
 */
using Tmds.DBus.Protocol;

namespace Lexora.Engine;

/// <summary>
/// Notifications on desktops with a message bus (D-Bus). Texts are passed as data and never interpreted as a command.
/// </summary>
public sealed class DBusNotifications : INotifications
{
    private const string Service = "org.freedesktop.Notifications";
    private const string Path = "/org/freedesktop/Notifications";

    /// <summary>Name of the action for pressing the notification itself.</summary>
    private const string Press = "default";

    /// <summary>
    /// Null before the first use and after a failure that dropped the connection. It holds the task
    /// rather than its result, so calls made while the connection is still opening await the same
    /// one.
    /// </summary>
    private Task<DBusConnection>? connecting;

    /// <summary>The latest token from the desktop that allows a program to come to the front.</summary>
    private string activationToken = "";

    public event Action<uint, string>? Pressed;

    public event Action<uint>? Closed;

    public async Task<bool> AreAvailable()
    {
        try
        {
            var bus = await Connect();
            // A service that isn't running yet also counts if the bus can start it on demand.
            return (await bus.ListServicesAsync()).Contains(Service)
                || (await bus.ListActivatableServicesAsync()).Contains(Service);
        }
        catch (Exception exception) when (IsUnavailable(exception))
        {
            connecting = null;
            return false;
        }
    }

    public async Task<uint?> Show(string title, string text, string icon)
    {
        try
        {
            var bus = await Connect();
            // The reply's body is one number, the notification's ID. Withdraw takes it, and both
            // events report it.
            return await bus.CallMethodAsync(Notify(bus, title, text, icon), static (message, _) =>
                message.GetBodyReader().ReadUInt32()
            );
        }
        catch (Exception exception) when (IsUnavailable(exception))
        {
            // An error reply means that the bus itself works, so keep the connection.
            if (exception is not DBusErrorReplyException)
            {
                connecting = null;
            }

            Log.Warning($"[DBusNotifications] This desktop can't show notifications: {exception.Message}");
            return null;
        }
    }

    public async Task Withdraw(uint notification)
    {
        try
        {
            var bus = await Connect();
            await bus.CallMethodAsync(Close(bus, notification));
        }
        catch (Exception exception) when (IsUnavailable(exception))
        {
            // Ignore the error: the notification, or the server that showed it, no longer exists.
        }
    }

    /// <summary>
    /// Failures that mean "no notifications here". Other exceptions pass through the callers'
    /// filters and reach their caller.
    /// </summary>
    private static bool IsUnavailable(Exception exception) =>
        exception
            is DBusExceptionBase
                or PlatformNotSupportedException
                or IOException
                or System.Net.Sockets.SocketException;

    private static MessageBuffer Notify(DBusConnection bus, string title, string text, string icon)
    {
        using var writer = bus.GetMessageWriter();
        // The signature fixes the type and order of the writes below: s is a string, u and i are
        // unsigned and signed integers, as is a string array and a{sv} a dictionary. Changing a
        // write means changing the signature too.
        writer.WriteMethodCallHeader(Service, Path, Service, "Notify", "susssasa{sv}i");
        writer.WriteString("Lexora");
        // Zero replaces no earlier notification, so each call shows a new one.
        writer.WriteUInt32(0);
        writer.WriteString(icon);
        writer.WriteString(title);

        // Notification servers may interpret markup, so escape it.
        writer.WriteString(
            text.Replace("&", "&amp;", StringComparison.Ordinal).Replace("<", "&lt;", StringComparison.Ordinal)
        );
        // Actions are pairs of key and label. This one pair makes a press on the notification
        // itself arrive as ActionInvoked.
        writer.WriteArray(new[] { Press, "" });
        writer.WriteDictionary(new Dictionary<string, VariantValue>());
        // Leaves the time until it expires to the server.
        writer.WriteInt32(-1);
        return writer.CreateMessage();
    }

    private static MessageBuffer Close(DBusConnection bus, uint notification)
    {
        using var writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, Path, Service, "CloseNotification", "u");
        writer.WriteUInt32(notification);
        return writer.CreateMessage();
    }

    /// <summary>
    /// A missing bus also ends up as a faulted task, because Open is async, so the next call tries
    /// again.
    /// </summary>
    private Task<DBusConnection> Connect() => connecting is { IsFaulted: false } known ? known : connecting = Open();

    private async Task<DBusConnection> Open()
    {
        var bus = new DBusConnection(
            DBusAddress.Session ?? throw new PlatformNotSupportedException("There is no message bus.")
        );
        await bus.ConnectAsync();
        // The token comes in its own signal ahead of the press, so it is stored here for the
        // ActionInvoked handler to pass on.
        await Watch(
            "ActivationToken",
            static (message, _) => ReadNotification(message),
            received => activationToken = received.Text
        );
        await Watch(
            "ActionInvoked",
            static (message, _) => ReadNotification(message),
            received =>
            {
                // Other action keys are ignored.
                if (received.Text == Press)
                {
                    Pressed?.Invoke(received.Notification, activationToken);
                }
            }
        );
        await Watch(
            "NotificationClosed",
            static (message, _) => message.GetBodyReader().ReadUInt32(),
            notification => Closed?.Invoke(notification)
        );
        return bus;

        // Handlers don't return to the captured context, so the events can be raised on any
        // thread.
        async Task Watch<T>(string signal, MessageValueReader<T> read, Action<T> handle) =>
            await bus.WatchSignalAsync(
                null,
                Path,
                Service,
                signal,
                read,
                received =>
                {
                    if (received.HasValue)
                    {
                        handle(received.Value);
                    }
                },
                ObserverFlags.None,
                emitOnCapturedContext: false
            );
    }

    /// <summary>
    /// ActivationToken and ActionInvoked both carry an ID followed by a string, and must be read in
    /// that order.
    /// </summary>
    private static (uint Notification, string Text) ReadNotification(Message message)
    {
        var reader = message.GetBodyReader();
        return (reader.ReadUInt32(), reader.ReadString());
    }
}
