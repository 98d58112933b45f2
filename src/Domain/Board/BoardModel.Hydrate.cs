namespace Lexora.Gameplay.Domain;

public sealed partial class BoardModel
{
    /// <summary>
    /// Finds and marks the categories that are already completed on a restored board: rows of a single category, and
    /// picture categories without any remaining words. A complete row of picture words isn't marked, because it still
    /// has to merge.
    /// </summary>
    public BoardHydrationResult HydrateCompletionsFromCurrentState()
    {
        var rows = new List<int>();
        var categories = new List<string>();
        for (var row = 0; row < _rows; row++)
        {
            if (!IsRowCompleted(row) || RowCells(row).TrueForAll(cell => cell.IsPictureCategory))
            {
                continue;
            }

            RevealRowCells(row, []);
            var category = RowCells(row)[0].Category;
            if (IsCompleted(category))
            {
                continue;
            }

            _completedCategories.Add(category);
            categories.Add(category);
            rows.Add(row);
        }

        var merged = _allPictureCategories.FindAll(picture =>
            !IsCompleted(picture) && !_cells.Exists(cell => Same(cell.Category, picture))
        );
        _completedCategories.AddRange(merged);
        return new(rows, categories, merged);
    }
}
