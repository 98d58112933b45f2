/*
 * Shows the solved board for debugging. The tiles are first sorted into one row per category, then
 * the model is marked as completed, and finally tiles and category strips play their reveal. It
 * bypasses the normal reveal flow and raises no CategoryRevealedEvent, which is what keeps the
 * level from being won.
 */
namespace Lexora.Managers;

/// <content>Debug command that shows the solved board.</content>
public sealed partial class CategoryManager
{
    /// <summary>Arranges the board by category and shows every category as found, without winning the level.</summary>
    public void DebugRevealAllCategoriesWithoutCompletion()
    {
        if (Board is not { } board)
        {
            Log.Warning("[CategoryManager] Debug reveal failed: BoardModel is null.");
            return;
        }

        // Must come first: the loop below uses the index of a category as the index of its strip,
        // so the tiles have to be in that row already.
        DebugArrangeVisibleTilesByCategoryRows(board.AllCategories);
        board.DebugMarkAllCategoriesCompleted();
        foreach (var (row, category) in board.AllCategories.Index())
        {
            // A category without a color is skipped completely, so its tiles and strip stay as
            // they are.
            if (GetCategoryColorInfo(category) is not { } color)
            {
                continue;
            }

            var words = WordManager.Instance.GetWordsInCategory(category);
            foreach (var word in words)
            {
                word.Reveal(
                    color.color,
                    Colors.GetColorInfo(ColorSetting.RevealedWordTextColor),
                    isMerge: false,
                    isLastCategory: false
                );
                word.UpdateTextColorForReveal();
            }

            // With more categories than strips, the tiles of the surplus categories are still
            // revealed, but no name appears.
            if (row < wordCategories.Count)
            {
                var first = words.FirstOrDefault();
                wordCategories[row].UpdateView(category, color);
                wordCategories[row]
                    .PlayRevealAnimation(
                        GetRevealDirection(first),
                        GetOrderedWordsForReveal(words, first),
                        startWordCompleteAnimation: null
                    );
            }
        }

        EventManager.Instance.Notify(new CategoryUIUpdateEvent());
        Log.Info("[CategoryManager] Debug reveal finished without level completion flow.");
    }

    /// <summary>
    /// Moves the tiles of each category to one row and fills gaps with the remaining tiles. Changes only the view, not
    /// the board model.
    /// </summary>
    private void DebugArrangeVisibleTilesByCategoryRows(IReadOnlyList<string> categories)
    {
        var (rows, columns) = sharedState.GridDimensions;
        // Tiles not yet assigned to a row, in grid order. Each row takes its tiles out, so no tile
        // is placed twice.
        var left = WordManager.Instance.visibleWords.OrderBy(static word => word.GridIndex).ToList();
        var arranged = new List<WordItem>();
        for (var row = 0; row < rows; row++)
        {
            // Null for rows beyond the last category.
            var category = categories.ElementAtOrDefault(row);
            // Tiles of the category sort first, and the stable sort keeps the others in grid
            // order. With 4 columns and 3 matching tiles, the fourth place goes to the first other
            // tile left, even if it belongs to a later category. Matching tiles beyond the row's
            // width stay for later rows.
            var taken = left.OrderByDescending(word => word.IsOfCategory(category)).Take(columns).ToList();
            arranged.AddRange(taken);
            left.RemoveAll(taken.Contains);
        }

        // The position in the list is the grid index: with 4 columns, the second tile of row 1
        // goes to 5.
        foreach (var (place, word) in arranged.Index())
        {
            gridController!.PlaceWordAtIndex(
                word,
                place,
                playAnimation: false,
                WordMoveAnimationType.Place,
                TileSwapDirection.Down
            );
        }
    }
}
