namespace Lexora.Managers;

/// <content>A look at the solved board, for those who work on the game.</content>
public sealed partial class CategoryManager
{
    /// <summary>Sorts the board and shows every category as found, without winning the level.</summary>
    public void DebugRevealAllCategoriesWithoutCompletion()
    {
        if (Board is not { } board)
        {
            Log.Warning("[CategoryManager] Debug reveal failed: BoardModel is null.");
            return;
        }

        DebugArrangeVisibleTilesByCategoryRows(board.AllCategories);
        board.DebugMarkAllCategoriesCompleted();
        foreach (var (row, category) in board.AllCategories.Index())
        {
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

            if (row < wordCategories.Count)
            {
                var first = words.FirstOrDefault();
                wordCategories[row].UpdateView(category, color);
                wordCategories[row]
                    .PlayRevealAnimation(GetRevealDirection(first), GetOrderedWordsForReveal(words, first), () =>
                        words.ForEach(static word => word.PlayCategoryCompleteAnimation())
                    );
            }
        }

        EventManager.Instance.Notify(new CategoryUIUpdateEvent());
        Log.Info("[CategoryManager] Debug reveal finished without level completion flow.");
    }

    /// <summary>Lays the tiles of each category on a row of its own and fills gaps with what is left. The rules are not told.</summary>
    private void DebugArrangeVisibleTilesByCategoryRows(IReadOnlyList<string> categories)
    {
        var (rows, columns) = sharedState.GridDimensions;
        var left = WordManager.Instance.visibleWords.OrderBy(static word => word.GridIndex).ToList();
        var arranged = new List<WordItem>();
        for (var row = 0; row < rows; row++)
        {
            var category = categories.ElementAtOrDefault(row);
            var taken = left.OrderByDescending(word => word.IsOfCategory(category)).Take(columns).ToList();
            arranged.AddRange(taken);
            left.RemoveAll(taken.Contains);
        }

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
