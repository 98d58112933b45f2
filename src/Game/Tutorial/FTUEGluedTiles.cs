namespace Lexora.FTUE;

/// <summary>Tutorial for glued tiles. It points at a glued group on the board.</summary>
public sealed class FTUEGluedTiles : SpotlightTutorial
{
    private FTUEGluedTiles()
        : base(LexoraKeys.GLUED_TILES_DESC) { }

    /// <summary>
    /// Outline of the smallest glued group. In the first levels with glued tiles, this is a pair, so the outline
    /// contains no other tile.
    /// </summary>
    protected override Cutout[] Places =>
        [
            .. WordManager
                .Instance.visibleWords.Where(static word => word.IsGlued)
                .GroupBy(static word => word.GluedGroupId)
                .OrderBy(static group => group.Count())
                .Take(1)
                .Select(static group =>
                    group
                        .Select(static word => BoardTutorial.GetCell(word.GridIndex))
                        .Aggregate(static (all, tile) => all.ExtendedTo(tile))
                ),
        ];

    public static SceneObject Build() => new FTUEGluedTiles().BuildTutorial();
}
