namespace Lexora.FTUE;

/// <summary>Opens the first hard level, and waits for the player.</summary>
public sealed class FTUEHardModePopup : HardLevelPopup
{
    public static SceneObject Build() => new FTUEHardModePopup().BuildHard(FootLine.Build());

    public override void AppearSound() => AudioService.PlaySFX("welcome_appear");
}
