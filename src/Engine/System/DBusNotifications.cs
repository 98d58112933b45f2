using Tmds.DBus.Protocol;

namespace Lexora.Engine;

/// <summary>The notices of desktops that have a message bus. The texts are data to it: nothing reads them as a command.</summary>
public sealed class DBusNotifications : INotifications
{
    private const string Service = "org.freedesktop.Notifications";
    private const string Path = "/org/freedesktop/Notifications";

    /// <summary>What a press on the notice itself is called.</summary>
    private const string Press = "default";

    private Task<DBusConnection>? connecting;

    /// <summary>What the desktop gave out last for coming to the front.</summary>
    private string right = "";

    public event Action<uint, string>? Pressed;

    public event Action<uint>? Closed;

    public async Task<bool> AreAvailable()
    {
        try
        {
            var bus = await Connect();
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
            return await bus.CallMethodAsync(Notify(bus, title, text, icon), static (message, _) =>
                message.GetBodyReader().ReadUInt32()
            );
        }
        catch (Exception exception) when (IsUnavailable(exception))
        {
            if (exception is not DBusErrorReplyException)
            {
                connecting = null; // A bus that answers, if only that nobody shows notices, is still there.
            }

            Log.Warning($"[Notices] No notice can be shown on this desktop: {exception.Message}");
            return null;
        }
    }

    public async Task Withdraw(uint notice)
    {
        try
        {
            var bus = await Connect();
            await bus.CallMethodAsync(Close(bus, notice));
        }
        catch (Exception exception) when (IsUnavailable(exception))
        {
            // It is gone already, and so may be who showed it.
        }
    }

    private static bool IsUnavailable(Exception exception) =>
        exception
            is DBusExceptionBase
                or PlatformNotSupportedException
                or IOException
                or System.Net.Sockets.SocketException;

    private static MessageBuffer Notify(DBusConnection bus, string title, string text, string icon)
    {
        using var writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, Path, Service, "Notify", "susssasa{sv}i");
        writer.WriteString("Lexora");
        writer.WriteUInt32(0);
        writer.WriteString(icon);
        writer.WriteString(title);

        // The text may have markup, so what looks like some must not be.
        writer.WriteString(
            text.Replace("&", "&amp;", StringComparison.Ordinal).Replace("<", "&lt;", StringComparison.Ordinal)
        );
        writer.WriteArray(new[] { Press, "" });
        writer.WriteDictionary(new Dictionary<string, VariantValue>());
        writer.WriteInt32(-1);
        return writer.CreateMessage();
    }

    private static MessageBuffer Close(DBusConnection bus, uint notice)
    {
        using var writer = bus.GetMessageWriter();
        writer.WriteMethodCallHeader(Service, Path, Service, "CloseNotification", "u");
        writer.WriteUInt32(notice);
        return writer.CreateMessage();
    }

    private Task<DBusConnection> Connect() => connecting is { IsFaulted: false } known ? known : connecting = Open();

    private async Task<DBusConnection> Open()
    {
        var bus = new DBusConnection(
            DBusAddress.Session ?? throw new PlatformNotSupportedException("There is no message bus.")
        );
        await bus.ConnectAsync();
        await Watch(
            "ActivationToken",
            static (message, _) => ReadNotification(message),
            received => right = received.Text
        );
        await Watch(
            "ActionInvoked",
            static (message, _) => ReadNotification(message),
            received =>
            {
                if (received.Text == Press)
                {
                    Pressed?.Invoke(received.Notice, right);
                }
            }
        );
        await Watch(
            "NotificationClosed",
            static (message, _) => message.GetBodyReader().ReadUInt32(),
            notice => Closed?.Invoke(notice)
        );
        return bus;

        async Task Watch<T>(string signal, MessageValueReader<T> read, Action<T> take) =>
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
                        take(received.Value);
                    }
                },
                ObserverFlags.None,
                emitOnCapturedContext: false
            );
    }

    private static (uint Notice, string Text) ReadNotification(Message message)
    {
        var reader = message.GetBodyReader();
        return (reader.ReadUInt32(), reader.ReadString());
    }
}
