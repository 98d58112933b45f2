namespace Vex.Numbers;

/// <summary>The user properties, with the different names that some analytics services use for them.</summary>
public sealed class UserPropertyKeysHolder : AbstractConfig
{
    public List<UserPropertyKey> userPropertyKeys = [];

    /// <summary>Returns the name of a property in the given service.</summary>
    public string GetKey(AnalyticsService service, string key) =>
        userPropertyKeys.Find(row => row.key == key)?.services.Find(name => name.service == service)?.key ?? key;
}

/// <summary>A user property.</summary>
public sealed class UserPropertyKey
{
    public string key = "";
    public List<UserPropertyKeyPerService> services = [];
}

/// <summary>Name of a property in a single service.</summary>
public sealed class UserPropertyKeyPerService
{
    public AnalyticsService service;
    public string key = "";
}
