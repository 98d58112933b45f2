namespace Lexora.FTUE;

/// <summary>Tutorial for glued tiles. It points at a glued group on the board.</summary>
public sealed class FTUEGluedTiles : SpotlightTutorial
{
    private FTUEGluedTiles()
        : base(LexoraKeys.GLUED_TILES_DESC) { }

    /// <summary>
    /// Bounds of the smallest glued group. Its tiles are in one row or column, so the bounds contain no other tile.
    /// </summary>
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
