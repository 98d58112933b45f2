namespace Lexora.FTUE;

/// <summary>Tutorial for planks and screwdrivers. It points at a screwdriver and the plank that it removes.</summary>
public sealed class FTUEScrewdriver : SpotlightTutorial
{
    private FTUEScrewdriver()
        : base(LexoraKeys.SCREWDRIVERS_DESC, maxTargets: 2) { }

    /// <summary>Outlines of a tile with a screwdriver and of the tile whose plank it removes.</summary>
    protected override Cutout[] Places =>
        WordManager.Instance.visibleWords.Find(static word => word.HasScrewdriver) is { } carrier
        && WordManager.Instance.GetWordBySequenceIndex(carrier.TargetBoardedWordIndex) is { } boarded
            ? [BoardTutorial.GetCell(carrier.GridIndex), BoardTutorial.GetCell(boarded.GridIndex)]
            : [];

    public static SceneObject Build() => new FTUEScrewdriver().BuildTutorial();
}
