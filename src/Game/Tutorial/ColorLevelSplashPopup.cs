namespace Lexora.Popups;

/// <summary>Introduces the colour levels in the lobby, once.</summary>
public sealed class ColorLevelSplashPopup : NewFeaturePopup
{
    /// <summary>It leads straight to the board.</summary>
    protected override string NextStep => LocallyKeys.PLAY;

    public static SceneObject Build() =>
        new ColorLevelSplashPopup().WithFeature(
            Mode.Color,
            LocallyKeys.COLOR_LEVELS_HEADER,
            LocallyKeys.COLOR_LEVELS_BODY,
            PaintedTiles()
        );

    public override void AppearSound() => AudioService.PlaySFX("daily_goal_splash");

    /// <summary>It doesn't come again, even if the game ends while it is open.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        SaveManager.IsColorLevelSplashShown = true;
    }
}
