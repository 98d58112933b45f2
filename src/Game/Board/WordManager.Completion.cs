namespace Lexora.Managers;

/// <content>
/// Handles completed categories. Every completion is first reported to analytics, then saved, then revealed.
/// </content>
public sealed partial class WordManager
{
    /// <summary>
    /// The glue and planks that remained after a category was completed, by category. An entry is removed when the
    /// reveal of its category starts.
    /// </summary>
    private readonly Dictionary<string, Release> releases = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Processes completed categories, including rows that are completed because planks were removed, and saves the
    /// board. A won level is therefore saved before its animations start. Pass the result to
    /// <see cref="RevealCategories(IReadOnlyList{BoardCategoryCompleteResult})"/> once the tiles match the board model.
    /// </summary>
    /// <param name="isMove">
    /// Whether a move of the player completed the categories. If not, the saved number of moves is kept.
    /// </param>
    /// <param name="updateTiles">Updates the tiles before the board is saved.</param>
    public IReadOnlyList<BoardCategoryCompleteResult> CompleteCategories(
        IReadOnlyList<BoardCategoryCompleteResult> completions,
        bool isMove = true,
        Action? updateTiles = null
    )
    {
        if (isMove && completions.Count > 0)
        {
            RecordMove(completions);
        }

        var cause = LevelManager.IsCurrentColorLevel() ? "paint-completion" : "swap";
        List<BoardCategoryCompleteResult> found = [.. completions];
        for (var index = 0; index < found.Count; index++)
        {
            var completion = found[index];
            var isFromMove = isMove && index < completions.Count;
            Log.Info(
                isFromMove
                    ? $"[CategoryManager] [BoardModel] Analytics fired at {cause} time: category='{completion.Category}' "
                        + $"({(completion.Merge == null ? "normal reveal" : "picture merge")}, row={completion.CompletedRow}, {index + 1}/{completions.Count})."
                    : $"[WordManager] [BoardModel] Category completed by screwdriver unlock: {completion.Category}"
            );
            CategoryManager.Instance.RaiseCategoryCompleteAnalyticsEvent(completion, isExtraCategory: false);
            var (groups, planks) = ReleaseObstacles(completion.Category);
            releases[completion.Category] = new(groups, planks, !isFromMove);
            found.AddRange(FindUnlockedRows());
        }

        updateTiles?.Invoke();
        SaveManager.Instance.UpdatePlayerSequenceFromBoardModel(
            GameManager.Instance.CurrentGameType,
            isMove ? EnergyManager.Instance.CurrentEnergy : null
        );
        return found;
    }

    /// <summary>Finds rows that are complete because planks were removed.</summary>
    private IReadOnlyList<BoardCategoryCompleteResult> FindUnlockedRows() =>
        ScrewdriverManager.Instance.Unlocked ? BoardModel!.DetectCompletionsAfterUnlock().CategoryCompletions : [];

    private void RecordMove(IReadOnlyList<BoardCategoryCompleteResult> completions)
    {
        foreach (var (index, completion) in completions.Index())
        {
            Log.Info(
                $"[BoardModel] Category completion #{index + 1}/{completions.Count} — {BoardLogFormatter.Describe(completion)}"
            );
        }

        Log.Detail(
            $"[BoardModel] Final shadow state after {completions.Count} completion(s):{BoardLogFormatter.Dump(BoardModel)}"
        );
        Log.Detail($"{BoardLogFormatter.Progress(BoardModel!, "Category progress after swap")}");
        if (
            completions.Count(completion => completion.Kind == BoardCategoryCompleteKind.PictureMerge)
            is > 0
                and var merges
        )
        {
            SetPendingLegacyMerges(merges);
        }
    }

    /// <summary>
    /// The obstacles that remain after a category was completed, and whether the removal of planks completed the
    /// category.
    /// </summary>
    private readonly record struct Release(List<GluedGroupData> Groups, ScrewdriverLevelData Planks, bool IsFromPlanks);
}
