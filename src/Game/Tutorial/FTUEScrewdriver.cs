namespace Lexora.FTUE;

/// <summary>Introduces planks and the screwdrivers that take them off, by those of the board.</summary>
public sealed class FTUEScrewdriver : SpotlightTutorial
{
    private FTUEScrewdriver()
        : base(LexoraKeys.SCREWDRIVERS_DESC, things: 2) { }

    /// <summary>A screwdriver and the planks that it is for.</summary>
    protected override SKRect[] Places =>
        WordManager.Instance.visibleWords.Find(static word => word.HasScrewdriver) is { } carrier
        && WordManager.Instance.GetWordBySequenceIndex(carrier.TargetBoardedWordIndex) is { } boarded
            ? [carrier.Box.CanvasRect, boarded.Box.CanvasRect]
            : [];

    public static SceneObject Build() => new FTUEScrewdriver().BuildTutorial();
}
