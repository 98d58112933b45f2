namespace Lexora.Popups;

/// <summary>Introduces color levels in the lobby, once. Its button starts the first color level.</summary>
public sealed class ColorLevelSplashPopup : NewFeaturePopup
{
    protected override string NextStep => LocallyKeys.PLAY;

    public static SceneObject Build() =>
        new ColorLevelSplashPopup().WithFeature(
            Mode.Color,
            LocallyKeys.COLOR_LEVELS_HEADER,
            LocallyKeys.COLOR_LEVELS_BODY,
            PaintedTiles()
        );

    public override void AppearSound() => AudioService.PlaySFX("daily_goal_splash");

    /// <summary>Marks the popup as shown when it opens, so that it isn't shown again after a crash.</summary>
    protected override void OnEnabled()
    {
        base.OnEnabled();
        SaveManager.IsColorLevelSplashShown = true;
    }
}
