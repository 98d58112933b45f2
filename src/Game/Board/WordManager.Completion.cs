namespace Lexora.Managers;

/// <content>The one way of every completed category, whatever has completed it: it is announced, saved with the board, and then revealed.</content>
public sealed partial class WordManager
{
    /// <summary>What each category leaves of glue and planks, until that is shown.</summary>
    private readonly Dictionary<string, Release> releases = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>
    /// Announces what is complete now, if anything is, with the rows that fallen planks free, and saves the board: a level that is won is
    /// won before anything of it is shown. Answers all of it for <see cref="RevealCategories(IReadOnlyList{BoardCategoryCompleteResult})"/>,
    /// which comes next, as soon as the tiles lie as the rules know them.
    /// </summary>
    /// <param name="isMove">Whether the player has moved or painted. Who hasn't keeps the moves that are saved.</param>
    /// <param name="follow">Lets the tiles follow the rules before the board is saved.</param>
    public IReadOnlyList<BoardCategoryCompleteResult> CompleteCategories(
        IReadOnlyList<BoardCategoryCompleteResult> completions,
        bool isMove = true,
        Action? follow = null
    )
    {
        if (isMove && completions.Count > 0)
        {
            RecordMove(completions);
        }

        List<BoardCategoryCompleteResult> found = [.. completions];
        for (var index = 0; index < found.Count; index++)
        {
            var completion = found[index];
            var isFromMove = isMove && index < completions.Count;
            Log.Info(
                isFromMove
                    ? $"[CategoryManager] [BoardModel] Analytics fired at swap time: category='{completion.Category}' "
                        + $"({(completion.Merge == null ? "normal reveal" : "picture merge")}, row={completion.CompletedRow}, {index + 1}/{completions.Count})."
                    : $"[WordManager] [BoardModel] Category completed by screwdriver unlock: {completion.Category}"
            );
            CategoryManager.Instance.RaiseCategoryCompleteAnalyticsEvent(completion, isExtraCategory: false);
            var (groups, planks) = ReleaseObstacles(completion.Category);
            releases[completion.Category] = new(groups, planks, !isFromMove);
            found.AddRange(FindUnlockedRows());
        }

        follow?.Invoke();
        SaveManager.Instance.UpdatePlayerSequenceFromBoardModel(
            GameManager.Instance.CurrentGameType,
            isMove ? EnergyManager.Instance.CurrentEnergy : null
        );
        return found;
    }

    /// <summary>Completes what fallen planks have freed.</summary>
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

        Log.Info(
            $"[BoardModel] Final shadow state after {completions.Count} completion(s):{BoardLogFormatter.Dump(BoardModel)}"
        );
        Log.Info($"{BoardLogFormatter.Progress(BoardModel!, "Category progress after swap")}");
        if (
            completions.Count(completion => completion.Kind == BoardCategoryCompleteKind.PictureMerge)
            is > 0
                and var merges
        )
        {
            SetPendingLegacyMerges(merges);
        }
    }

    /// <summary>The obstacles that are left after a category, and whether fallen planks have completed it.</summary>
    private readonly record struct Release(List<GluedGroupData> Groups, ScrewdriverLevelData Planks, bool IsFromPlanks);
}
