namespace Lexora.FTUE;

/// <summary>Introduces the moves that a level has.</summary>
public sealed class FTUEEnergyPopup : PointingLesson
{
    private FTUEEnergyPopup()
        : base(LocallyKeys.FTUE_ENERGY)
    {
    }

    protected override Box Thing => Object.Stage!.FindAll<EnergyTopUIView>().First().Box;

    public static SceneObject Build() => new FTUEEnergyPopup().BuildLesson();
}
