namespace Lexora.Configs;

/// <summary>The names of the analytics events, and the services that receive them.</summary>
public sealed class AnalyticsEventNames : AbstractConfig
{
    public List<AnalyticsEventGroup> groups = [];
}

/// <summary>Events that are sent to the same services. Maps the event types to names.</summary>
public sealed class AnalyticsEventGroup
{
    public AnalyticsService services;
    public Dictionary<string, string> events = [];
}
