namespace Lexora.Gameplay;

/// <content>
/// Saves the board of the unfinished level in each game mode. Word positions come from the board model, never from the
/// tiles.
/// </content>
public partial class SaveManager : IEventObserver<LevelLoadedEvent>, IEventObserver<EnergyChangedEvent>
{
    public BoardState GetBoardState(GameType gameType) => GameMode.Of(gameType).Board;

    /// <summary>Returns the saved board if it belongs to this level and starting layout, otherwise null.</summary>
    [Unused]
    public BoardState? GetBoardState(int sequenceIndex, int level, GameType gameType) =>
        GetBoardState(gameType) is { } board && board.level == level && board.sequence == sequenceIndex ? board : null;

    public bool HasBoardState(int level, GameType gameType) => GetBoardState(gameType).level == level;

    /// <summary>Returns the index of the layout that the board was started with.</summary>
    public int GetSequenceIndex(GameType gameType) => GetBoardState(gameType).sequence;

    /// <summary>Replaces the saved board. Null clears it.</summary>
    public void SaveBoardState(BoardState? boardState, GameType gameType)
    {
        if (Enabled)
        {
            GameMode.Of(gameType).Board = boardState;
        }
    }

    /// <summary>
    /// Saves a new board as soon as it is loaded, so that the first moves can't be lost and no data of the previous
    /// board remains.
    /// </summary>
    public void OnNotify(LevelLoadedEvent loaded)
    {
        if (loaded.isContinued || GetWordOrder() is not { } order)
        {
            return;
        }

        var levels = LevelManager.Instance;
        var wordsHash = LevelsIO.ComputeLevelWordsSHA(levels.CurrentLoadedLevel?.wordsRaw);
        Log.Info($"[SaveManager]: Save SHA = {wordsHash}");
        SaveBoardState(
            new()
            {
                level = loaded.level,
                packLevel = levels.CurrentLoadedLevel?.levelNumber ?? 0,
                levelType = levels.GetCurrentLevelType().ToAnalyticsString(),
                sequence = levels.SequenceIndex(loaded.gameType),
                playerSequence = order,
                startedWithoutPlanks = !levels.IsScrewdriverLevel(levels.CurrentLoadedLevel),
                levelWordsSHA = wordsHash,
                energy = EnergyManager.Instance.CurrentEnergy,
            },
            loaded.gameType
        );
    }

    public void OnNotify(EnergyChangedEvent changed) =>
        ChangeBoard(GameManager.Instance.CurrentGameType, board => board.energy = changed.currentEnergy);

    /// <summary>Saves the current word positions.</summary>
    /// <param name="energy">The moves left, or null if they haven't changed.</param>
    public void UpdatePlayerSequenceFromBoardModel(GameType gameType, int? energy)
    {
        if (GetBoardState(gameType).playerSequence == null)
        {
            Log.Warning("[SaveManager] [BoardModel] Player sequence not initialized — cannot persist from BoardModel.");
            return;
        }

        if (GetWordOrder() is { } order)
        {
            var isWon = CategoryManager.Instance.AllCategoriesFound;
            ChangeBoard(gameType, board =>
            {
                board.playerSequence = order;
                board.energy = energy ?? board.energy;
                board.isWon = isWon;
            });
            Log.Info(
                $"[SaveManager] [BoardModel] Player sequence persisted from BoardModel. gameType={gameType}, "
                    + $"energy={energy?.ToString() ?? "unchanged"}, count={order.Count}, sequence=[{string.Join(",", order)}]"
            );
        }
    }

    public void LevelCompleted(LevelCompletedEvent completed) => ClearLevelProgress(completed.gameType);

    /// <summary>Deletes the saved board and its statistics.</summary>
    public void ClearLevelProgress(GameType gameType)
    {
        SaveBoardState(null, gameType);
        Save.ResetLevelStatistics(gameType);
    }

    /// <summary>Resets hints, colors and statistics for a new attempt at the same level.</summary>
    public void LevelRestarted(GameType gameType)
    {
        if (!Enabled)
        {
            return;
        }

        ChangeBoard(gameType, static board =>
        {
            board.categoryColorStates = null;
            board.markerStates = null;
            board.hintedWordsIndices = null;
            board.addedMoves = new();
        });
        SetSwipesMade(gameType, 0);
        SetHintUsedInLevel(gameType, 0);
        SetColorLevelResetsCount(gameType, 0);
        SetEnergySpentInLevelAttempt(gameType, 0);
        SetEnergyAddedInLevelAttempt(gameType, 0);
        SetOutOfEnergyAdsWatchedInLevelAttempt(gameType, 0);
    }

    /// <summary>Updates the saved numbers of extra moves in this attempt.</summary>
    public void CountAddedMoves(GameType gameType, Action<AddedMoves> count) =>
        ChangeBoard(gameType, board => count(board.addedMoves));

    /// <summary>
    /// Returns the word in each grid position, or null if there is no board, so that a saved order is never replaced by
    /// an empty one.
    /// </summary>
    private static List<int>? GetWordOrder()
    {
        if (WordManager.Instance.BoardModel is { Cells.Count: > 0 } board)
        {
            return [.. board.Cells.OrderBy(static cell => cell.GridIndex).Select(static cell => cell.SequenceIndex)];
        }

        Log.Warning("[SaveManager] [BoardModel] BoardModel is null — save skipped. (Shadow not yet built?)");
        return null;
    }

    private void ChangeBoard(GameType gameType, Action<BoardState> change)
    {
        if (Enabled)
        {
            var board = GetBoardState(gameType);
            change(board);
            SaveBoardState(board, gameType);
        }
    }
}
