namespace Lexora.DLC;

/// <summary>An event with art of its own.</summary>
public sealed class DLCEventDefinition
{
    public string eventId = "";
    public DLCEventType eventType;

    /// <summary>Where the art is found on the content host.</summary>
    public string atlasCatalogKey = "";

    /// <summary>Of several events of a type, the one with the most shows its art.</summary>
    public int priority;

    /// <summary>Brings the art at once.</summary>
    public bool preloadOnRegister;

    public bool IsValid =>
        !string.IsNullOrWhiteSpace(eventId)
        && eventType != DLCEventType.Unknown
        && !string.IsNullOrWhiteSpace(atlasCatalogKey);
}
