namespace Lexora.Configs;

/// <summary>All scheduled season events.</summary>
public sealed class ThematicEventCollection : AbstractConfig
{
    public List<ThematicEventDto?> thematicEvents = [];

    public override void ApplyJson(string json) => OverwriteList(json, nameof(thematicEvents));
}

/// <summary>A scheduled event. Dates are UTC in the format "yyyy-MM-dd HH:mm:ss".</summary>
public sealed class ThematicEventDto
{
    public int id;
    public string name = "";

    /// <summary>Catalog key of the event's art.</summary>
    public string addressablesKey = "";

    public string startDateUtc = "";
    public string endDateUtc = "";

    /// <summary>The event's gifts as JSON.</summary>
    public string rewards = "";
}
