namespace Lexora.Services;

/// <summary>The reminder notifications. They are sent one after the other, and start over after the last one.</summary>
public sealed class LocalNotificationConfigs : AbstractConfig
{
    public bool notificationsEnabled;
    public List<LocalNotificationData> notifications = [];
}

public sealed class LocalNotificationData
{
    public string titleKey = "";
    public string textKey = "";

    /// <summary>Hours between the player leaving the game and the reminder.</summary>
    public float hours;
}
