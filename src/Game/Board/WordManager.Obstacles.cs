/*
 * Transfers the state of glue, planks and screwdrivers to the tiles, which are found by the
 * sequence index of their word. Both Apply methods take the complete remaining state, not a
 * change: they set up the tiles that are listed and clear all others. When a category is
 * completed, ReleaseObstacles updates the two obstacle managers and returns such a state.
 * HydrateBoardModelFromSave does the same repeatedly for a restored board, and needs BoardModel to
 * be set.
 */
namespace Lexora.Managers;

/// <content>
/// Sets up and removes glue, planks and screwdrivers, and finds the completed categories of a restored board.
/// </content>
public sealed partial class WordManager : IObstacles
{
    /// <summary>Categories that were already complete on a restored board. Null on a new board.</summary>
    public BoardHydrationResult? LastHydrationResult { get; private set; }

    /// <summary>
    /// An empty list removes the glue from all tiles. The group id is only the position in the
    /// list, so it can change between calls: if the first of two groups is gone, the second changes
    /// from 1 to 0.
    /// </summary>
    public void ApplyGlueDirectionsToWords(IReadOnlyList<GluedGroupData> groups, bool instant, bool waitForLevelStart)
    {
        var glued = new HashSet<WordItem>();
        foreach (var (groupId, group) in groups.Index())
        {
            foreach (var tile in group.tiles)
            {
                // Words without a tile are skipped, but their index is still passed to the other
                // tiles of the group.
                if (GetWordBySequenceIndex(tile.sequenceIndex) is { } word)
                {
                    glued.Add(word);
                    // Each tile gets the indices of its partners without its own: in a group of 3,
                    // 4 and 8, tile 4 gets 3 and 8. The directions are copied, so later changes to
                    // the group's list don't reach the tile.
                    word.SetGluedRuntimeData(
                        groupId,
                        group.SequenceIndices.Where(index => index != tile.sequenceIndex),
                        [.. tile.directions],
                        instant,
                        waitForLevelStart
                    );
                }
            }
        }

        foreach (var word in words.Where(word => !glued.Contains(word)))
        {
            word.ClearGluedRuntimeData(instant);
        }
    }

    /// <summary>
    /// Works in three passes: planks, screwdrivers, then clearing. The planks come first, so that a
    /// target tile has its plank places before the second pass asks it for a plank target.
    /// </summary>
    public void ApplyScrewdriverDataToWords(
        ScrewdriverLevelData screwdriverData,
        bool init,
        bool instant,
        bool waitForLevelStart
    )
    {
        var boarded = new HashSet<WordItem>();
        var withScrewdriver = new HashSet<WordItem>();
        foreach (var data in screwdriverData.boardedWords)
        {
            if (GetWordBySequenceIndex(data.sequenceIndex) is { } word)
            {
                boarded.Add(word);
                // Selects the screwdrivers that aim at this word. If screwdrivers 0 and 2 target
                // word 7 and screwdriver 1 targets word 9, word 7 gets places for 0 and 2.
                word.SetPlankPlaces(
                    screwdriverData
                        .screwdrivers.Where(screwdriver => screwdriver.targetBoardedWordIndex == data.sequenceIndex)
                        .Select(static screwdriver => screwdriver.screwdriverIndex)
                );
                word.SetBoardedRuntimeData(
                    data.remainingPlanks,
                    data.screwdriverSequenceIndices,
                    init,
                    instant,
                    waitForLevelStart
                );
            }
        }

        // Three numbers are easy to mix up here: sequenceIndex is the word that carries the
        // screwdriver, targetBoardedWordIndex is the word behind the planks, and screwdriverIndex
        // tells the screwdrivers apart.
        foreach (var screwdriver in screwdriverData.screwdrivers)
        {
            if (GetWordBySequenceIndex(screwdriver.sequenceIndex) is not { } word)
            {
                continue;
            }

            if (screwdriver.isCollected)
            {
                // Only slots in the visible part of the grid supply an anchor. With 20 visible
                // cells, index 19 gets one and index 20 gets null.
                word.SetScrewdriverAnchor(
                    word.GridIndex < Grid.VisibleCells
                        ? Grid.GetPlaceholderCellAtIndex(word.GridIndex)?.ScrewdriverAnchor
                        : null
                );
            }
            else if (GetWordBySequenceIndex(screwdriver.targetBoardedWordIndex) is { } target)
            {
                withScrewdriver.Add(word);
                word.SetScrewdriverRuntimeData(
                    screwdriver.targetBoardedWordIndex,
                    screwdriver.screwdriverIndex,
                    target.GetPlankTarget(screwdriver.screwdriverIndex),
                    instant,
                    waitForLevelStart
                );
            }
        }

        foreach (var word in words)
        {
            if (!boarded.Contains(word))
            {
                word.ClearBoardedRuntimeData(init: instant, instant: false);
            }

            // Also applies to words whose screwdriver is collected or whose target has no tile,
            // because neither was added to the set above.
            if (!withScrewdriver.Contains(word))
            {
                word.ClearScrewdriverRuntimeData(instant);
            }
        }
    }

    /// <summary>Removes the plank that belongs to a screwdriver.</summary>
    public void TryUnboardWord(int screwdriverIndex, int targetBoardedWordIndex) =>
        GetWordBySequenceIndex(targetBoardedWordIndex)?.TryUnboard(screwdriverIndex);

    /// <summary>
    /// Returns the directions from a screwdriver to the tile whose plank it removes, for example up and left.
    /// </summary>
    public List<GridDirection> GetScrewdriverDirections(WordItem screwdriverWord, int targetBoardedWordIndex) =>
        GetWordBySequenceIndex(targetBoardedWordIndex) is { } target
            ? GetRelativeDirections(screwdriverWord, target)
            : [];

    /// <summary>
    /// Compares rows before columns, so the list holds at most one vertical and one horizontal
    /// direction, in that order. It is empty if both tiles have the same grid index.
    /// </summary>
    public List<GridDirection> GetRelativeDirections(WordItem word1, WordItem word2)
    {
        var (row1, column1) = Grid.GetRowAndColumnFromGridIndex(word1.GridIndex);
        var (row2, column2) = Grid.GetRowAndColumnFromGridIndex(word2.GridIndex);
        var directions = new List<GridDirection>();
        if (row1 != row2)
        {
            directions.Add(row1 < row2 ? GridDirection.Up : GridDirection.Down);
        }

        if (column1 != column2)
        {
            directions.Add(column1 < column2 ? GridDirection.Left : GridDirection.Right);
        }

        return directions;
    }

    /// <summary>
    /// Answers from the state of the manager, not from the tiles, so the result doesn't depend on
    /// whether the tiles were already updated.
    /// </summary>
    bool IObstacles.IsSequenceIndexGlued(int sequenceIndex) =>
        GluedTilesManager.Instance.IsSequenceIndexGlued(sequenceIndex);

    bool IObstacles.IsSequenceIndexBoarded(int sequenceIndex) =>
        ScrewdriverManager.Instance.IsSequenceIndexBoarded(sequenceIndex);

    /// <summary>
    /// Removes the glue of a found category, and the planks that belong to its screwdrivers. Returns the remaining glue
    /// and planks.
    /// </summary>
    private static (List<GluedGroupData> Groups, ScrewdriverLevelData Planks) ReleaseObstacles(string category) =>
        (
            GluedTilesManager.Instance.UpdateAfterCategoryCompletion(category),
            ScrewdriverManager.Instance.UpdateAfterCategoryCompletion(category)
        );

    /// <summary>
    /// Finds the categories that are already complete on a restored board. Repeats the search, because the screwdrivers
    /// of found categories can remove planks and thereby complete more rows. Returns the remaining obstacles.
    /// </summary>
    private (List<GluedGroupData> Groups, ScrewdriverLevelData Planks) HydrateBoardModelFromSave(
        List<GluedGroupData> groups,
        ScrewdriverLevelData planks
    )
    {
        var found = BoardModel!.HydrateCompletionsFromCurrentState();
        Log.Info(
            $"[BoardModel] Hydration from save: normal-completion rows={found.NormalRows.Count} [{string.Join(",", found.NormalRows)}], "
                + $"normal categories=[{BoardLogFormatter.List(found.NormalCategories)}], picture-merge categories=[{BoardLogFormatter.List(found.PictureMergeCategories)}]. "
                + $"Total inferred completions={found.TotalCompletions}."
        );
        Log.Info(
            $"{BoardLogFormatter.Progress(BoardModel, "Post-hydration category progress")}{BoardLogFormatter.Dump(BoardModel)}"
        );
        var all = found;
        // Ends only when a search finds nothing, so it relies on the board model not reporting the
        // same category again. For example, the first search finds A, releasing A removes a plank,
        // the second search finds B, and the third finds nothing.
        while (!found.IsEmpty)
        {
            List<string> completed = [.. found.NormalCategories, .. found.PictureMergeCategories];
            // Each call replaces the previous result, so the state after the last category
            // remains. If nothing was complete, the loop is skipped and the method returns its
            // arguments unchanged.
            completed.ForEach(category => (groups, planks) = ReleaseObstacles(category));
            Log.Info(
                $"[WordManager] [BoardModel] Glue hydration applied from completed categories: [{BoardLogFormatter.List(completed)}]."
            );
            found = BoardModel.HydrateCompletionsFromCurrentState();
            if (!found.IsEmpty)
            {
                Log.Info(
                    $"[WordManager] [BoardModel] Screwdriver-unlocked completions recovered on resume: "
                        + $"normal=[{BoardLogFormatter.List(found.NormalCategories)}], picture=[{BoardLogFormatter.List(found.PictureMergeCategories)}]."
                );
                // Builds a new result from both, because found is overwritten by each search and
                // would otherwise lose the earlier rounds.
                all = new(
                    [.. all.NormalRows, .. found.NormalRows],
                    [.. all.NormalCategories, .. found.NormalCategories],
                    [.. all.PictureMergeCategories, .. found.PictureMergeCategories]
                );
            }
        }

        // Set even if nothing was found, so an empty result means a restored board without
        // completed categories, while null means that no restore took place.
        LastHydrationResult = all;
        return (groups, planks);
    }
}
