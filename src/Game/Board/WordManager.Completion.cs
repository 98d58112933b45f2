namespace Lexora.Managers;

/// <content>The one way of every completed category, whatever has completed it: it is announced, saved with the board, and then revealed.</content>
public sealed partial class WordManager
{
    /// <summary>
    /// Announces what is complete now, if anything is, and saves the board. <see cref="RevealCategories(IReadOnlyList{BoardCategoryCompleteResult})"/>
    /// comes next, as soon as the tiles lie as the rules know them.
    /// </summary>
    /// <param name="isMove">Whether the player has moved or painted. Who hasn't keeps the moves that are saved.</param>
    /// <param name="follow">Lets the tiles follow the rules before the board is saved.</param>
    public void CompleteCategories(IReadOnlyList<BoardCategoryCompleteResult> completions, bool isMove = true, Action? follow = null)
    {
        if (isMove && completions.Count > 0)
        {
            NoteMove(completions);
        }

        foreach (var (index, completion) in completions.Index())
        {
            Log.Info(isMove
                ? $"[CategoryManager] [BoardModel] Analytics fired at swap time: category='{completion.Category}' "
                    + $"({(completion.Merge == null ? "normal reveal" : "picture merge")}, row={completion.CompletedRow}, {index + 1}/{completions.Count})."
                : $"[WordManager] [BoardModel] Category completed by screwdriver unlock: {completion.Category}");
            CategoryManager.Instance.RaiseCategoryCompleteAnalyticsEvent(completion, isExtraCategory: false);
        }

        follow?.Invoke();
        SaveManager.Instance.UpdatePlayerSequenceFromBoardModel(
            GameManager.Instance.CurrentGameType, isMove ? EnergyManager.Instance.CurrentEnergy : null);
    }

    private void NoteMove(IReadOnlyList<BoardCategoryCompleteResult> completions)
    {
        foreach (var (index, completion) in completions.Index())
        {
            Log.Info($"[BoardModel] Category completion #{index + 1}/{completions.Count} — {BoardText.Describe(completion)}");
        }

        Log.Info($"[BoardModel] Final shadow state after {completions.Count} completion(s):{BoardText.Dump(BoardModel)}");
        Log.Info($"{BoardText.Progress(BoardModel!, "Category progress after swap")}");
        if (completions.Count(completion => completion.Kind == BoardCategoryCompleteKind.PictureMerge) is > 0 and var merges)
        {
            SetPendingLegacyMerges(merges);
        }
    }
}
