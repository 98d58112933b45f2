namespace Lexora.FTUE;

/// <summary>Opens every later hard level, and closes by itself.</summary>
public sealed class HardModeSplashPopup : HardLevelPopup
{
    protected override float StayTime => ConfigController.Instance.GetConfig<AnimationConfig>().animationData.hardModeSplashAnimationDisappearDelay;

    public static SceneObject Build() => new HardModeSplashPopup().BuildHard();

    public override void AppearSound() => AudioService.PlaySFX("hard_mode_splash_screen");
}
