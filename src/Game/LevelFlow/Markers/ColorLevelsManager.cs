namespace Lexora.Managers;

/// <summary>Whether color levels are enabled, and at which level they unlock.</summary>
public sealed class ColorLevelsManager : SceneSingleton<ColorLevelsManager>
{
    public static bool IsColorLevelsEnabled => UnlockLevel > 0;

    public static int UnlockLevel => ConfigController.Instance.GetConfig<GameplaySettings>().ColorLevels_UnlockLevel;
}
