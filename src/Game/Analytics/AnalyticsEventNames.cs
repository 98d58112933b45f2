namespace Lexora.Configs;

/// <summary>The name of each analytics event, and the services that it goes to.</summary>
public sealed class AnalyticsEventNames : AbstractConfig
{
    public List<AnalyticsEventGroup> groups = [];
}

/// <summary>Events that go to the same services: the type of each and its name there.</summary>
public sealed class AnalyticsEventGroup
{
    public AnalyticsService services;
    public Dictionary<string, string> events = [];
}
