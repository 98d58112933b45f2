namespace Lexora.Services;

/// <summary>The reminders, of which one after another has its turn.</summary>
public sealed class LocalNotificationConfigs : AbstractConfig
{
    public bool notificationsEnabled;
    public List<LocalNotificationData> notifications = [];
}

public sealed class LocalNotificationData
{
    public string titleKey = "";
    public string textKey = "";

    /// <summary>How long after the player has left it comes.</summary>
    public float hours;
}
