namespace Lexora.FTUE;

/// <summary>Opens every later hard level, and closes by itself.</summary>
public sealed class HardModeSplashPopup : HardLevelPopup
{
    private static readonly AnimationPlan Plan = Scenery(delay: 0, StateSpeeds.HardModeAppear);

    protected override AnimationPlan Clips => Plan;

    protected override float StayTime =>
        ConfigController.Instance.GetConfig<AnimationConfig>().animationData.hardModeSplashAnimationDisappearDelay;

    public static SceneObject Build() => new HardModeSplashPopup().BuildHard();

    public override void AppearSound() => AudioService.PlaySFX("hard_mode_splash_screen");
}
