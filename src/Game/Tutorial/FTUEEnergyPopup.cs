namespace Lexora.FTUE;

/// <summary>Tutorial for the limited number of moves.</summary>
public sealed class FTUEEnergyPopup : SpotlightTutorial
{
    private FTUEEnergyPopup()
        : base(LocallyKeys.FTUE_ENERGY) { }

    protected override Cutout[] Places => [Cutout.Of(Object.Stage!.FindAll<EnergyTopUIView>().First().Object)];

    public static SceneObject Build() => new FTUEEnergyPopup().BuildTutorial();
}
