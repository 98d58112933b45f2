namespace Lexora.FTUE;

/// <summary>Introduces the first hard level. It stays until the player clicks.</summary>
public sealed class FTUEHardModePopup : HardLevelPopup
{
    private static readonly AnimationStateMachine StateMachine = BuildSceneryClips(
        delay: 0,
        AnimationSpeeds.FTUEHardModeAppear
    );

    protected override AnimationStateMachine Clips => StateMachine;

    public static SceneObject Build() => new FTUEHardModePopup().BuildHard(TapToContinueLabel.Build());

    public override void AppearSound() => AudioService.PlaySFX("welcome_appear");
}
