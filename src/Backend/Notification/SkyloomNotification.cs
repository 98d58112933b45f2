/*
 * Represents a platform message in the client's own types and formats it for logs. FromResponse
 * builds the list for both requested and pushed messages, keeping their order.
 */
using System.Collections;
using Skyloom.Joybay.System;
using Skyloom.Proto;
using Skyloom.Protocol.Functional.Notification.V1;

namespace Skyloom.Joybay.Notification;

/// <summary>A message from the platform to the player.</summary>
public readonly record struct SkyloomNotification(
    string Id,
    JoybayTime CreatedAt,
    bool Persisted,
    string NotificationType,
    IReadOnlyDictionary<string, object?> Content
)
{
    internal static IReadOnlyList<SkyloomNotification> FromResponse(ListNotificationsResponse response) =>
        [
            .. response.Notifications.Select(notification => new SkyloomNotification(
                notification.Id,
                new JoybayTime(notification.CreatedAt),
                notification.Persisted,
                notification.NotificationType,
                notification.Content.ToDictionary()
            )),
        ];

    /// <summary>
    /// Replaces the record's generated text, which would show the type name of the Content
    /// dictionary instead of its entries.
    /// </summary>
    public override string ToString() =>
        $"SkyloomNotification {{ Id = \"{Id}\", CreatedAt = {CreatedAt}, Persisted = {Persisted}, "
        + $"NotificationType = \"{NotificationType}\", Content = {Text(Content)} }}";

    /// <summary>
    /// Formats nested values recursively. Strings and dictionaries are also enumerable, so their
    /// cases must come before IEnumerable. A field "a" with the list 1, "b" becomes { a: [ 1, "b" ]
    /// }.
    /// </summary>
    private static string? Text(object? value) =>
        value switch
        {
            null => "null",
            string text => $"\"{text}\"",
            IReadOnlyDictionary<string, object?> fields =>
                $"{{ {string.Join(", ", fields.Select(field => $"{field.Key}: {Text(field.Value)}"))} }}",
            IEnumerable items => $"[ {string.Join(", ", items.Cast<object?>().Select(Text))} ]",
            _ => value.ToString(),
        };
}
