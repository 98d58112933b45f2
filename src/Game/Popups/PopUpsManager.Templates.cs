namespace OrreryGames.PopUps;

/// <content>All popups of the game.</content>
public static partial class PopUpsManager
{
    public static IReadOnlyList<PopUpTemplate> CachedPopUpPrefabs { get; } =
    [
        new(typeof(LevelCompletePopup), PopUpType.LevelComplete, LevelCompletePopup.Build),
        new(typeof(PlainPopup), PopUpType.Pause, PlainPopup.BuildPause),
        new(typeof(PlainPopup), PopUpType.OutOfEnergy, PlainPopup.BuildOutOfEnergy),
        new(typeof(ColorLevelSplashPopup), PopUpType.None, ColorLevelSplashPopup.Build),
        new(typeof(WrongLevelPopup), PopUpType.WrongLevel, WrongLevelPopup.Build),
    ];
}
