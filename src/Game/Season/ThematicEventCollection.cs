namespace Lexora.Configs;

/// <summary>The season events that are planned.</summary>
public sealed class ThematicEventCollection : AbstractConfig
{
    public List<ThematicEventDto?> thematicEvents = [];

    public override void ApplyJson(string json) => OverwriteList(json, nameof(thematicEvents));
}

/// <summary>One planned event. Its dates are UTC, written "yyyy-MM-dd HH:mm:ss".</summary>
public sealed class ThematicEventDto
{
    public int id;
    public string name = "";

    /// <summary>Where its art is found.</summary>
    public string addressablesKey = "";

    public string startDateUtc = "";
    public string endDateUtc = "";

    /// <summary>The gifts, as a JSON text of their own.</summary>
    public string rewards = "";
}
