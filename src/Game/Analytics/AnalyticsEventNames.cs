namespace Lexora.Configs;

/// <summary>The names of the analytics events, and the services that receive them.</summary>
public sealed class AnalyticsEventNames : AbstractConfig
{
    public List<AnalyticsEventGroup> groups = [];
}

/// <summary>The names of the analytics events that are sent to the same services, by event type.</summary>
public sealed class AnalyticsEventGroup
{
    public AnalyticsService services;
    public Dictionary<string, string> events = [];
}
