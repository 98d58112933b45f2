namespace Lexora.FTUE;

/// <summary>Introduces the moves that a level has.</summary>
public sealed class FTUEEnergyPopup : SpotlightTutorial
{
    private FTUEEnergyPopup()
        : base(LocallyKeys.FTUE_ENERGY) { }

    protected override SKRect[] Places => [Spotlight.PlaceOf(Object.Stage!.FindAll<EnergyTopUIView>().First().Object)];

    public static SceneObject Build() => new FTUEEnergyPopup().BuildTutorial();
}
