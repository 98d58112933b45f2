namespace Lexora.FTUE;

/// <summary>Introduces glued tiles, by those of the board.</summary>
public sealed class FTUEGluedTiles : SpotlightTutorial
{
    private FTUEGluedTiles()
        : base(LexoraKeys.GLUED_TILES_DESC) { }

    /// <summary>The smallest group: it lies in one row or column, and nothing else between its tiles.</summary>
    protected override SKRect[] Places =>
        [
            .. WordManager
                .Instance.visibleWords.Where(static word => word.IsGlued)
                .GroupBy(static word => word.GluedGroupId)
                .OrderBy(static group => group.Count())
                .Take(1)
                .Select(static group => group.Select(static word => word.Box.CanvasRect).Aggregate(SKRect.Union)),
        ];

    public static SceneObject Build() => new FTUEGluedTiles().BuildTutorial();
}
