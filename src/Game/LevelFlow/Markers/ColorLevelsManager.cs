namespace Lexora.Managers;

/// <summary>Whether the game has colour levels, and from which level on.</summary>
public sealed class ColorLevelsManager : SceneSingleton<ColorLevelsManager>
{
    public static bool IsColorLevelsEnabled => UnlockLevel > 0;

    public static int UnlockLevel => ConfigController.Instance.GetConfig<GameplaySettings>().ColorLevels_UnlockLevel;
}
