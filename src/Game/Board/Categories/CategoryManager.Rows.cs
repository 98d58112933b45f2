namespace Lexora.Managers;

/// <content>Which rows are drawn in front.</content>
public sealed partial class CategoryManager
{
    /// <summary>Lets tiles that fall past finished rows pass in front of them.</summary>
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
