namespace Lexora.DLC;

/// <summary>An event with downloadable art.</summary>
public sealed class DLCEventDefinition
{
    public string eventId = "";
    public DLCEventType eventType;

    /// <summary>Key of the art pack on the content host.</summary>
    public string atlasCatalogKey = "";

    /// <summary>
    /// Priority among events of the same type. <see cref="DLCArtService.ResolveEventId"/> returns the event with the
    /// highest priority.
    /// </summary>
    public int priority;

    /// <summary>Whether to load the art as soon as the event is registered.</summary>
    public bool preloadOnRegister;

    public bool IsValid =>
        !string.IsNullOrWhiteSpace(eventId)
        && eventType != DLCEventType.Unknown
        && !string.IsNullOrWhiteSpace(atlasCatalogKey);
}
