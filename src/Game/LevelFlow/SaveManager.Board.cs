namespace Lexora.Gameplay;

/// <content>The boards in play, one for each kind of play. The rules say how the words lie, never the tiles.</content>
public partial class SaveManager : IEventObserver<LevelLoadedEvent>, IEventObserver<EnergyChangedEvent>
{
    public BoardState GetBoardState(GameType gameType) => GameMode.Of(gameType).Board;

    /// <summary>The board of this level and arrangement, if it is the one that was left.</summary>
    public BoardState? GetBoardState(int sequenceIndex, int level, GameType gameType) =>
        GetBoardState(gameType) is { } board && board.level == level && board.sequence == sequenceIndex ? board : null;

    public bool HasBoardState(int level, GameType gameType) => GetBoardState(gameType).level == level;

    /// <summary>The arrangement that the board was started with.</summary>
    public int GetSequenceIndex(GameType gameType) => GetBoardState(gameType).sequence;

    /// <summary>Keeps a board, or none.</summary>
    public void SaveBoardState(BoardState? boardState, GameType gameType)
    {
        if (Enabled)
        {
            GameMode.Of(gameType).Board = boardState;
        }
    }

    /// <summary>Keeps a fresh board as soon as it lies there, so that no move on it can be lost, and nothing of the one before it.</summary>
    public void OnNotify(LevelLoadedEvent loaded)
    {
        if (loaded.isContinued || GetWordOrder() is not { } order)
        {
            return;
        }

        var levels = LevelManager.Instance;
        var stamp = LevelsIO.ComputeLevelWordsSHA(levels.CurrentLoadedLevel?.wordsRaw);
        Log.Info($"[SaveManager]: Save SHA = {stamp}");
        SaveBoardState(
            new()
            {
                level = loaded.level,
                levelType = levels.GetCurrentLevelType().ToAnalyticsString(),
                sequence = levels.SequenceIndex(loaded.gameType),
                playerSequence = order,
                levelWordsSHA = stamp,
                energy = EnergyManager.Instance.CurrentEnergy,
            },
            loaded.gameType
        );
    }

    public void OnNotify(EnergyChangedEvent changed) =>
        ChangeBoard(GameManager.Instance.CurrentGameType, board => board.energy = changed.currentEnergy);

    /// <summary>Notes how the words lie now, and the moves left if they have changed.</summary>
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
                (board.playerSequence, board.energy, board.isWon) = (order, energy ?? board.energy, isWon)
            );
            Log.Info(
                $"[SaveManager] [BoardModel] Player sequence persisted from BoardModel. gameType={gameType}, "
                    + $"energy={energy?.ToString() ?? "unchanged"}, count={order.Count}, sequence=[{string.Join(",", order)}]"
            );
        }
    }

    public void LevelCompleted(LevelCompletedEvent completed) => ClearLevelProgress(completed.gameType);

    /// <summary>Forgets the level in play and what was counted in it.</summary>
    public void ClearLevelProgress(GameType gameType)
    {
        SaveBoardState(null, gameType);
        Save.ResetLevelStatistics(gameType);
    }

    /// <summary>Begins a new attempt: hints and paint go, and what was counted for the last one.</summary>
    public void LevelRestarted(GameType gameType)
    {
        if (!Enabled)
        {
            return;
        }

        ChangeBoard(gameType, static board =>
            (board.categoryColorStates, board.markerStates, board.hintedWordsIndices, board.addedMoves) = (
                null,
                null,
                null,
                new()
            )
        );
        SetSwipesMade(gameType, 0);
        SetHintUsedInLevel(gameType, 0);
        SetColorLevelResetsCount(gameType, 0);
        SetEnergySpentInLevelAttempt(gameType, 0);
        SetEnergyAddedInLevelAttempt(gameType, 0);
        SetOutOfEnergyAdsWatchedInLevelAttempt(gameType, 0);
    }

    /// <summary>Notes what the player adds to the moves of the attempt at hand.</summary>
    public void CountAddedMoves(GameType gameType, Action<AddedMoves> count) =>
        ChangeBoard(gameType, board => count(board.addedMoves));

    /// <summary>The words as they lie, place by place. None without a board: an empty order must never replace a saved one.</summary>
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
