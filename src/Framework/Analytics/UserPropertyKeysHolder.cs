namespace Vex.Numbers;

/// <summary>The properties of a player that analytics knows, and where a service has another name for one.</summary>
public sealed class UserPropertyKeysHolder : AbstractConfig
{
    public List<UserPropertyKey> userPropertyKeys = [];

    /// <summary>The name under which a service gets a property.</summary>
    public string GetKey(AnalyticsService service, string key) =>
        userPropertyKeys.Find(row => row.key == key)?.services.Find(name => name.service == service)?.key ?? key;
}

/// <summary>A property of a player.</summary>
public sealed class UserPropertyKey
{
    public string key = "";
    public List<UserPropertyKeyPerService> services = [];
}

/// <summary>The name that one service has for a property.</summary>
public sealed class UserPropertyKeyPerService
{
    public AnalyticsService service;
    public string key = "";
}
