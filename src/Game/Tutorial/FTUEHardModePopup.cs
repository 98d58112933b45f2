namespace Lexora.FTUE;

/// <summary>Opens the first hard level, and waits for the player.</summary>
public sealed class FTUEHardModePopup : HardLevelPopup
{
    private static readonly AnimationPlan Plan = Scenery(delay: 0, StateSpeeds.FTUEHardModeAppear);

    protected override AnimationPlan Clips => Plan;

    public static SceneObject Build() => new FTUEHardModePopup().BuildHard(FootLine.Build());

    public override void AppearSound() => AudioService.PlaySFX("welcome_appear");
}
