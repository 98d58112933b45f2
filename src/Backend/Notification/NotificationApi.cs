/*
 * Lists and deletes the player's in-game messages on request and also passes on messages that the
 * platform pushes. Requests go through PlatformUnit and return an Outcome. Pushed messages arrive
 * at a listener that the constructor registers; it decodes the bytes and raises
 * NotificationsReceived. Both paths convert messages with SkyloomNotification.FromResponse, so
 * they yield the same type.
 */
using Skyloom.Joybay.Notification;
using Skyloom.Protocol.Functional.Notification.V1;

namespace Skyloom.Joybay
{
    /// <summary>Messages from the platform that are shown to the player inside the game.</summary>
    public interface INotificationApi
    {
        /// <summary>Raised when new messages have arrived. Called on the platform's thread.</summary>
        event Action<IReadOnlyList<SkyloomNotification>>? NotificationsReceived;

        /// <summary>Returns messages of the given types, or all if the list is empty.</summary>
        Task<Outcome<IReadOnlyList<SkyloomNotification>, ApiError>> ListNotifications(
            IReadOnlyList<string> notificationTypes
        );

        Task<Outcome<ApiError>> DeleteNotifications(IReadOnlyList<string> ids);
    }
}

namespace Skyloom.Joybay.Notification
{
    public sealed class NotificationApi : PlatformUnit, INotificationApi
    {
        /// <summary>
        /// Field initializers run before the constructor's body, so the listener exists when it is
        /// registered there.
        /// </summary>
        private readonly NotificationsReceivedListener receivedListener = new();

        /// <summary>
        /// Registers the listener before anyone can subscribe to the event. Messages that arrive
        /// before the first subscription are decoded and then dropped, so call ListNotifications to
        /// get existing ones.
        /// </summary>
        public NotificationApi(PlatformObject notification)
            : base(notification) => notification.CallByName("setNotificationsReceivedObserver", receivedListener);

        public event Action<IReadOnlyList<SkyloomNotification>>? NotificationsReceived
        {
            // Subscribers are stored in the listener, since that is the object the platform calls.
            add => receivedListener.NotificationsReceived += value;
            remove => receivedListener.NotificationsReceived -= value;
        }

        public async Task<Outcome<IReadOnlyList<SkyloomNotification>, ApiError>> ListNotifications(
            IReadOnlyList<string> notificationTypes
        )
        {
            var request = new ListNotificationsRequest();
            // Without types, the filter stays unset, which requests messages of all types.
            if (notificationTypes.Count > 0)
            {
                request.Filter = new() { NotificationTypes = { notificationTypes } };
            }

            return await Request(
                PlatformMethods.ListNotifications,
                [request],
                SkyloomNotification.FromResponse,
                ApiError.From
            );
        }

        public async Task<Outcome<ApiError>> DeleteNotifications(IReadOnlyList<string> ids) =>
            await Send(
                PlatformMethods.DeleteNotifications,
                [new DeleteNotificationsRequest { Ids = { ids } }],
                ApiError.From
            );

        private sealed class NotificationsReceivedListener : ClientProxy
        {
            public NotificationsReceivedListener()
                : base(JniConstants.Proxy.NotificationsReceivedObserver) =>
                On("received", arguments => Received((byte[])arguments[0]!));

            public event Action<IReadOnlyList<SkyloomNotification>>? NotificationsReceived;

            private void Received(byte[] bytes)
            {
                SkyloomEngineLogging.Info("Android notified about pending notifications");
                IReadOnlyList<SkyloomNotification> notifications;
                try
                {
                    // A push has the same message type as the reply to ListNotifications. If
                    // decoding fails, the error is logged and no subscriber is called.
                    notifications = SkyloomNotification.FromResponse(ListNotificationsResponse.Parser.ParseFrom(bytes));
                }
                catch (Exception exception)
                {
                    SkyloomEngineLogging.Exception(exception, "Failed to decode notification bytes: ");
                    return;
                }

                // Stands outside the try block so that a subscriber's exception isn't logged as a
                // decoding failure. It leaves this method instead, and subscribers after the one
                // that threw aren't called.
                NotificationsReceived?.Invoke(notifications);
            }
        }
    }
}
