namespace Lexora.Managers;

/// <summary>Determines whether color levels are enabled, and which level unlocks them.</summary>
public sealed class ColorLevelsManager : SceneSingleton<ColorLevelsManager>
{
    public static bool IsColorLevelsEnabled => UnlockLevel > 0;

    public static int UnlockLevel => ConfigController.Instance.GetConfig<GameplaySettings>().ColorLevels_UnlockLevel;
}
