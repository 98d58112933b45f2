namespace Lexora.Managers;

/// <content>Drawing order of the rows.</content>
public sealed partial class CategoryManager
{
    /// <summary>Draws completed rows behind the others while tiles fall past them.</summary>
    public void RenderCompletedCategoriesToBottom()
    {
        for (var row = 0; row < sharedState.GridDimensions.rows; row++)
        {
            if (WordManager.Instance.IsRowRevealed(row))
            {
                gridController!.GetRow(row).MoveToBack();
            }
        }

        Tween.Delay(Timing.wordMoveDownAnimationDuration + 0.1f, ResetCategoryOrder, this);
    }

    public void ResetCategoryOrder() => gridController?.ResetRowOrderLayer();
}
