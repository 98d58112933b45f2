/*
 * Shows the hard level scenery without extra parts, with its own clips, sound and closing delay.
 * FTUEManager opens it on the first attempt at a hard level, unless the intro, hint or hard mode
 * tutorial was shown.
 */
namespace Lexora.FTUE;

/// <summary>Announces each hard level after the first one, and closes by itself.</summary>
public sealed class HardModeSplashPopup : HardLevelPopup
{
    private static readonly AnimationStateMachine StateMachine = BuildSceneryClips(
        delay: 0,
        AnimationSpeeds.HardModeAppear
    );

    protected override AnimationStateMachine Clips => StateMachine;

    protected override float AutoCloseDelay =>
        ConfigController.Instance.GetConfig<AnimationConfig>().animationData.hardModeSplashAnimationDisappearDelay;

    public static SceneObject Build() => new HardModeSplashPopup().BuildHard();

    public override void AppearSound() => AudioService.PlaySFX("hard_mode_splash_screen");
}
