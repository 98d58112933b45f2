namespace Lexora.Managers;

/// <content>Loads levels and sets up the board.</content>
public sealed partial class LevelManager
{
    private const int DefaultEnergy = 5;

    /// <summary>Seconds from loading a level to its start. The tiles appear during this time.</summary>
    private const double StartDelay = 1.1;

    /// <summary>Canceled when the attempt ends, even if the level is still starting.</summary>
    private CancellationTokenSource attempt = new();

    /// <summary>Whether the board was resumed and had started without planks.</summary>
    private bool isResumedWithoutPlanks;

    /// <summary>
    /// Loads a level and sets up the board. On failure, sends a <see cref="LevelErrorEvent"/> and returns false.
    /// </summary>
    public async Task<bool> LoadLevel(int levelOrder, GameType gameType)
    {
        Log.Info($"[LevelManager] Attempting to load level at index: {levelOrder}");
        var token = StartAttempt();
        try
        {
            var level = await GameMode.Of(gameType).GetLevel(levelOrder);
            if (token.IsCancellationRequested)
            {
                return false;
            }

            CurrentLoadedLevel = levels[gameType] = level;
            MainLevelIndexAtLoad = gameType == GameType.MainGame ? levelOrder : MainLevelIndexAtLoad;
            if (level == null)
            {
                NotifyLevelError($"Failed to load level at index {levelOrder} from collection", levelOrder);
                return false;
            }

            InitializeLevelSystems(level, levelOrder, SequenceIndex(gameType));
            Log.Info($"[LevelManager] Level {level.levelNumber} initialization complete");
            return true;
        }
        catch (Exception exception)
        {
            LogService.LogException(exception);
            if (token.IsCancellationRequested)
            {
                return false;
            }

            if (
                CurrentLoadedLevel is { } level
                && await LevelsRepositoryService.Instance.TryUseShippedLevelsAsync(level.levelNumber, gameType)
            )
            {
                GameManager.Instance.CurrentGameState = GameState.Normal;
                return await LoadLevel(levelOrder, gameType);
            }

            NotifyLevelError($"Failed to set up level at index {levelOrder}: {exception.Message}", levelOrder);
            return false;
        }
    }

    public void InitializeLevelSystems(Level? currentLevel, int levelIndex, int currentSequenceIndex)
    {
        if (currentLevel is not { } level)
        {
            Log.Error("[LevelManager] Cannot initialize level systems - current level is null");
            return;
        }

        var gameType = GameType;
        var initSequence = GetSequence(level, currentSequenceIndex, out var chosenSequenceIndex);
        var playerSequence = initSequence;
        var energy = level.energy == 0 ? DefaultEnergy : level.energy;
        var totalEnergy = energy;
        var board = SaveManager.Instance.GetBoardState(gameType);
        var isContinued = IsBoardOfLevel(board, level, levelIndex, currentSequenceIndex);
        if (isContinued && !IsBoardValid(board, level))
        {
            isContinued = false;
            EventManager.Instance.Notify(new SaveDamagedEvent());
        }

        isResumedWithoutPlanks = isContinued && board.startedWithoutPlanks;
        if (isContinued)
        {
            GameManager.Instance.LoadingLevelFromSave();
            playerSequence = board.playerSequence;
            energy = board.energy;
            totalEnergy = energy == EnergyManager.Unlimited ? EnergyManager.Unlimited : totalEnergy;
            KeepSavedType(level, board);
        }

        var levelType = GetLevelType(level.type, gameType);
        var grid = GetGridDimensions(level);
        var words = level.GetWords();
        var shiftKey = StartingSequences.ComputeShiftKey(level);
        WordManager.Instance.InitializeWords(
            words,
            initSequence,
            playerSequence,
            GetPictureCategories(level),
            grid,
            gameType,
            levelType,
            GetLevelModeUI(level, gameType, levelComplete: false),
            GluedTilesManager.Instance.GetGluedData(level, chosenSequenceIndex, playerSequence, grid.columns, shiftKey),
            ScrewdriverManager.Instance.GetScrewdriverData(
                IsScrewdriverLevel(level) ? level : null,
                chosenSequenceIndex,
                shiftKey
            )
        );
        CategoryManager.Instance.InitializeCategories(words, gameType, levelIndex, levelType);
        EnergyManager.Instance.Initialize(energy, totalEnergy);
        EventManager.Instance.Notify(
            new LevelLoadedEvent(levelIndex, isContinued, level.levelDifficulty ?? "", gameType)
        );
        if (isContinued)
        {
            RaiseLevelContinuedEvent();
        }
        else
        {
            RaiseLevelStartEvent();
        }

        NotifyLevelStarted(level, levelIndex, currentSequenceIndex, energy, initSequence, gameType, attempt.Token)
            .Forget();
    }

    /// <summary>Switches back to the player's level in the main game.</summary>
    public async Task ReassignCurrentLevel()
    {
        var token = StartAttempt();
        GameManager.Instance.CurrentGameType = GameType.MainGame;
        var level = await LevelsRepositoryService.Instance.GetCurrentLevelAsync();
        if (!token.IsCancellationRequested)
        {
            CurrentLoadedLevel = levels[GameType.MainGame] = level;
        }
    }

    /// <summary>Preloads the player's current level in each game mode.</summary>
    private async Task FetchCurrentLevels()
    {
        foreach (var gameType in Enum.GetValues<GameType>())
        {
            if (GameMode.Of(gameType) is { IsPlayable: true, CurrentLevel: > 0 } mode)
            {
                var level = await mode.GetLevel(mode.CurrentLevel);

                // Stop if the game was closed while the level was loading.
                Destruction.ThrowIfCancellationRequested();
                levels[gameType] = GetCurrentLevel(gameType) ?? level;
            }
        }

        CurrentLoadedLevel ??= GetCurrentLevel(GameType.MainGame);
    }

    /// <summary>Whether a saved board belongs to this level, and the level's words haven't changed.</summary>
    private static bool IsBoardOfLevel(BoardState board, Level level, int levelIndex, int sequenceIndex) =>
        board.level == levelIndex
        && board.sequence == sequenceIndex
        && board.playerSequence is { Count: > 0 }
        && (
            string.IsNullOrEmpty(board.levelWordsSHA)
            || board.levelWordsSHA.Equals(
                LevelsIO.ComputeLevelWordsSHA(level.wordsRaw),
                StringComparison.OrdinalIgnoreCase
            )
        );

    /// <summary>
    /// Whether a saved board is valid: it contains every word exactly once, except for those that were merged into a
    /// picture.
    /// </summary>
    private static bool IsBoardValid(BoardState board, Level level)
    {
        var order = board.playerSequence!;
        var words = level.GetWords();
        var merged = SaveManager.GetMergedPictures(level, order).ToHashSet(StringComparer.OrdinalIgnoreCase);
        return board.energy >= EnergyManager.Unlimited
            && order.Distinct().Count() == order.Count
            && order.TrueForAll(index => index >= 0 && index < words.Count)
            && words.Index().All(word => order.Contains(word.Index) || merged.Contains(word.Item.GetCategoryText()));
    }

    /// <summary>
    /// Loads a color level as a normal level if its saved board was started as a normal level, before color levels were
    /// unlocked.
    /// </summary>
    private static void KeepSavedType(Level level, BoardState board)
    {
        if (
            COLOR_TYPE.Equals(level.type, StringComparison.OrdinalIgnoreCase)
            && !COLOR_TYPE.Equals(board.levelType, StringComparison.OrdinalIgnoreCase)
        )
        {
            level.type = BASIC_TYPE;
            Log.Info(
                $"[LevelManager] Level {level.levelId} is a color level but the save manager is not a color level, "
                    + "setting the level type to basic"
            );
        }
    }

    private static void NotifyLevelError(string errorMessage, int attemptedLevelIndex)
    {
        Log.Error($"[LevelManager] {errorMessage}");
        EventManager.Instance.Notify(new LevelErrorEvent(errorMessage, attemptedLevelIndex));
    }

    private async Task NotifyLevelStarted(
        Level level,
        int levelIndex,
        int sequence,
        int energy,
        List<int> wordSequence,
        GameType gameType,
        CancellationToken token
    )
    {
        await Frame.Delay(StartDelay, Time.Unscaled, token);
        EventManager.Instance.Notify(
            new LevelStartedEvent(
                levelIndex,
                sequence,
                energy,
                wordSequence,
                GameManager.Instance.IsLoadingSave,
                GetLevelType(level.type, gameType).ToAnalyticsString(),
                gameType
            )
        );
    }

    private CancellationToken StartAttempt()
    {
        attempt.Cancel();
        attempt = new();
        return attempt.Token;
    }
}
