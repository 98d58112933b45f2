namespace Lexora.FTUE;

/// <summary>Leads to the first category that turns into a picture.</summary>
public sealed class FTUEMergePopup : DragTutorial
{
    public const int From = 3;
    public const int To = 7;

    private FTUEMergePopup()
        : base(From, To, "", LocallyKeys.FTUE_MERGE_TILE_DESC) { }

    public static SceneObject BuildTutorial() => new FTUEMergePopup().Build();

    /// <summary>The picture lies where the last of its words was dropped, and has its name with it.</summary>
    protected override SKRect GetResultRect() => WordIconTooltipUI.GetBoundsWithLabel(GetCellRect(To));
}
