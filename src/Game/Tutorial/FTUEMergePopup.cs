namespace Lexora.FTUE;

/// <summary>Tutorial for picture categories: one drag completes a category that turns into a picture.</summary>
public sealed class FTUEMergePopup : DragTutorial
{
    public const int From = 3;
    public const int To = 7;

    private FTUEMergePopup()
        : base(From, To, "", LocallyKeys.FTUE_MERGE_TILE_DESC) { }

    public static SceneObject BuildTutorial() => new FTUEMergePopup().Build();

    /// <summary>
    /// Outline of the picture and its label. The picture appears where the last word was dropped.
    /// </summary>
    protected override Cutout GetResult()
    {
        var tile = GetCell(To);
        return tile with { Area = WordIconTooltipUI.GetBoundsWithLabel(tile.Area) };
    }
}
