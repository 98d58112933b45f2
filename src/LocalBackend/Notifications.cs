using Google.Protobuf.WellKnownTypes;
using Skyloom.Protocol.Functional.Notification.V1;

namespace Lexora.LocalBackend;

/// <summary>
/// Stores the messages that the platform sends to a player, until they are deleted. New players start with three.
/// </summary>
internal sealed class Notifications : PlatformUnit
{
    private const string File = "notifications";

    private static readonly (string Type, string Title)[] WelcomeMessages =
    [
        ("welcome", "Welcome to Lexora"),
        ("news", "New words every week"),
        ("tournament", "The weekly tournament is open"),
    ];

    private PlatformProxy? observer;

    public Notifications(LocalPlatform platform)
        : base(platform, "joybay.Notification")
    {
        AddObserver("setNotificationsReceivedObserver", Proxy.NotificationsReceivedObserver, received =>
            observer = received
        );
        On<ListNotificationsRequest>("listNotificationsAsync", request =>
        {
            var types = request.Filter?.NotificationTypes ?? [];
            return new ListNotificationsResponse
            {
                Notifications =
                {
                    All().Where(notification => types.Count == 0 || types.Contains(notification.NotificationType)),
                },
            };
        });
        On<DeleteNotificationsRequest>("deleteNotificationsAsync", request =>
        {
            Save(All().ExceptBy(request.Ids, notification => notification.Id));
            return new DeleteNotificationsResponse();
        });
    }

    /// <summary>Sends all stored messages to the client, although it hasn't requested them.</summary>
    public void Push() =>
        observer?.Call("received", new ListNotificationsResponse { Notifications = { All() } }.ToByteArray());

    private IEnumerable<Notification> All() =>
        (Platform.Player.Files.Read<ListNotificationsResponse>(File) ?? Save(Welcome())).Notifications;

    private ListNotificationsResponse Save(IEnumerable<Notification> notifications)
    {
        var messages = new ListNotificationsResponse { Notifications = { notifications } };
        Platform.Player.Files.Write(File, messages);
        return messages;
    }

    private IEnumerable<Notification> Welcome() =>
        WelcomeMessages.Select(message => new Notification
        {
            Id = Guid.NewGuid().ToString(),
            CreatedAt = Platform.Now.ToTimestamp(),
            Persisted = true,
            NotificationType = message.Type,
            Content = new() { Fields = { ["title"] = Value.ForString(message.Title) } },
        });
}
