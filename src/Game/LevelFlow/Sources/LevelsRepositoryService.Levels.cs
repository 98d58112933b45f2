namespace Lexora.Services;

/// <content>Selects the level to play, and validates saved boards.</content>
public sealed partial class LevelsRepositoryService
{
    /// <summary>
    /// Validates the saved board once the cloud save is loaded. If another validation becomes necessary in the
    /// meantime, for example after a language change, it replaces this one.
    /// </summary>
    private Action? validation;

    private static PlayerSave Save => PlayerSave.Instance;

    /// <summary>Loads the player's current level in the main game. Returns null on failure.</summary>
    public Task<Level?> GetCurrentLevelAsync() => GetMainLevelAsync(Save.CurrentLevel);

    /// <summary>Loads a level of the main game by the player's level number. Returns null on failure.</summary>
    public async Task<Level?> GetMainLevelAsync(int overallLevel)
    {
        while (_levelsRepository is { } repository)
        {
            var level = await GetLevelAsync(repository, total => ResolvePackLevel(overallLevel, total));
            if (repository == _levelsRepository)
            {
                return level;
            }

            // Missing levels have arrived in the meantime, or the language has changed. Select the level again.
        }

        LogService.LogWarning("[LevelsRepositoryService] Levels repository not initialized");
        return null;
    }

    public Task<Level?> GetDailyChallengeLevelAsync(int index) =>
        GetLoopedLevelAsync(_dailyChallengesRepository, "Daily Challenges", index);

    public Task<Level?> GetSeasonEventLevelAsync(int index) =>
        GetLoopedLevelAsync(_seasonEventRepository, "Season event", index);

    /// <summary>Replaces an unplayable downloaded level with a shipped one.</summary>
    /// <returns>Whether the level was replaced and loading can be retried.</returns>
    public async Task<bool> TryUseShippedLevelsAsync(int packLevel, GameType gameType)
    {
        var repository = gameType switch
        {
            GameType.DailyChallenge => _dailyChallengesRepository,
            GameType.SeasonEvent => _seasonEventRepository,
            _ => _levelsRepository,
        };
        return repository != null && await repository.TryUseShippedLevelsAsync(packLevel);
    }

    /// <summary>
    /// Called when a level of the main game was won and the player's level number has increased. If they played an old
    /// level because a new one was unavailable at the start, ensures that the new level comes next.
    /// </summary>
    /// <param name="packLevel">Which level of the pack was won.</param>
    public void OnMainLevelWon(int overallLevel, int packLevel)
    {
        if (
            GetLoop(FullPackSize) is { Shift: not 0 } loop
            && loop.IsNew(overallLevel)
            && loop.IndexOf(overallLevel, isStarted: false) != packLevel
        )
        {
            Save.LoopNewContentShift--;
        }

        if (AreLevelsMissing)
        {
            RetryMissingLevels().Forget();
        }
        else if (Save.BoardSetAside.level > 0)
        {
            ValidateCurrentBoard().Forget();
        }
    }

    /// <summary>
    /// Returns the types of the levels near the given one, for the path in the lobby: "color" for color levels, and the
    /// difficulty for all others.
    /// </summary>
    public async Task<Dictionary<int, string>> GetLevelTypeAroundAsync(int currentLevelNumber)
    {
        const int NeighborRange = 10;
        var types = new Dictionary<int, string>();
        if (_levelsRepository is not { } repository)
        {
            return types;
        }

        var total = repository.TotalLevels;
        var mapped = Enumerable
            .Range(currentLevelNumber - NeighborRange, 2 * NeighborRange + 1)
            .Where(static level => level > 0)
            .ToDictionary(static level => level, level => GetMappedNormalIndexForDifficulty(level, total));
        var packTypes = new Dictionary<int, string>();
        foreach (var index in mapped.Values)
        {
            // Load the types around each level whose type is still missing. The player's next levels can be far apart
            // in the pack, for example if the player has completed all levels and starts again with the first one.
            if (!packTypes.ContainsKey(index))
            {
                foreach (var (number, type) in await repository.GetLevelTypeAroundAsync(index, forceStreamingAssets))
                {
                    packTypes[number] = type;
                }
            }
        }

        foreach (var (level, index) in mapped)
        {
            if (packTypes.TryGetValue(index, out var type))
            {
                types[level] = type;
            }
        }

        return types;
    }

    /// <summary>
    /// Converts the player's level number to a level number of the pack. Returns -1 if it is invalid. Doesn't change
    /// the saved mapping.
    /// </summary>
    public int GetMappedNormalIndexForDifficulty(int overallLevel, int totalNormal) =>
        overallLevel < 1 ? -1 : GetPackLevel(GetLoop(totalNormal), overallLevel);

    [Unused]
    public int GetMappedLevelIndex(int normalIndex, int totalNormal) => LevelLoop.Wrap(normalIndex, totalNormal);

    /// <summary>Whether the player has completed all levels and this one is a repetition.</summary>
    public bool IsLoopedLevel(int overallLevel, GameType gameType) =>
        gameType == GameType.DailyChallenge
            ? TotalDailyChallengeLevels < overallLevel
            : GetLoop(TotalLevels).IsRepeated(overallLevel, Save.HasBoardState(overallLevel));

    /// <summary>Discards a saved board if its level's words have changed. Waits for the cloud save first.</summary>
    public void TryValidateBoardState(Level? level, int levelIndex, GameType gameType)
    {
        PlayerSave.OnCloudDataSync -= validation;
        validation = Validate;
        if (ServicesController.Instance.LoadedServices.HasFlag(LoadedServices.CloudSave))
        {
            Validate();
        }
        else
        {
            PlayerSave.OnCloudDataSync += validation;
        }

        void Validate()
        {
            PlayerSave.OnCloudDataSync -= validation;
            ValidateBoardState(level, levelIndex, gameType);
        }
    }

    private void ValidateBoardState(Level? level, int levelIndex, GameType gameType)
    {
        if (Save.BoardSetAside is { level: > 0 } aside)
        {
            // If the player has repeated other levels in the meantime, the board's level has a higher number now.
            var isReadable = IsBoardOfLevel(aside, level);
            if (isReadable && (aside.level == levelIndex || !Save.HasBoardState(levelIndex)))
            {
                aside.level = levelIndex;
                Save.BoardState = aside;
            }

            // Keep the board while the player is still playing a substitute for its level.
            if (isReadable || (aside.level != levelIndex && !AreLevelsMissing && !Save.HasBoardState(levelIndex)))
            {
                Save.BoardSetAside = null;
            }
        }

        var board = Save.BoardState;
        if (board.level != levelIndex || board.playerSequence is not { Count: > 0 })
        {
            return;
        }

        if (string.IsNullOrEmpty(board.levelWordsSHA))
        {
            LogService.LogWarning(
                $"[LevelsRepositoryService] Board state exists but no SHA saved for level {levelIndex}. Skipping validation."
            );
            return;
        }

        if (level == null)
        {
            LogService.LogWarning("[LevelsRepositoryService] Cannot validate SHA - current level data is null");
            return;
        }

        if (!IsBoardOfLevel(board, level))
        {
            Log.Info(
                $"[LevelsRepositoryService] SHA mismatch detected for {levelIndex}. Saved SHA: {board.levelWordsSHA}, "
                    + $"Current SHA: {LevelsIO.ComputeLevelWordsSHA(level.wordsRaw)}. Level pack has changed. Clearing board state to prevent data corruption."
            );

            // Discard the saved board. Keep a copy if it only seems invalid because its level currently can't be read.
            Save.BoardState = null;
            Save.BoardSetAside = AreLevelsMissing ? board : null;
            Save.ResetLevelStatistics(gameType);
        }
    }

    private static bool IsBoardOfLevel(BoardState board, Level? level) =>
        LevelsIO.ComputeLevelWordsSHA(level?.wordsRaw).Equals(board.levelWordsSHA, StringComparison.OrdinalIgnoreCase);

    /// <summary>
    /// Whether the player gets other levels than usual in this session, because some can't be read or downloaded.
    /// </summary>
    private bool AreLevelsMissing => unreadableLanguage.Length > 0 || TotalLevels < FullPackSize;

    /// <summary>Number of levels in the full pack, including those that aren't available offline.</summary>
    private static int FullPackSize =>
        ConfigController.Instance.GetConfig<LevelCollectionConfig>().GetTotalLevelsForLanguage(WordsLanguage);

    /// <summary>
    /// Whether the saved <see cref="LevelLoop"/> belongs to the current language of the levels. False while English
    /// levels temporarily replace unreadable levels of another language.
    /// </summary>
    private static bool HasLoopForLanguage => Save.LoopLanguage == WordsLanguage;

    private static LevelLoop GetLoop(int total) =>
        HasLoopForLanguage ? new(total, Save.LoopBaseTotalNormalLevels, Save.LoopNewContentShift) : new(total, 0, 0);

    /// <summary>Whether the player has started this level, unless they will get back an earlier board of it.</summary>
    private static bool IsStarted(int overallLevel) =>
        Save.HasBoardState(overallLevel) && Save.BoardSetAside.level != overallLevel;

    /// <summary>
    /// Returns which level of the pack the player gets at the given level number. A started level stays the same.
    /// </summary>
    private static int GetPackLevel(LevelLoop loop, int overallLevel)
    {
        var isStarted = IsStarted(overallLevel);
        return isStarted && Save.BoardState.packLevel is > 0 and var started && started <= loop.Total
            ? started
            : loop.IndexOf(overallLevel, isStarted);
    }

    /// <summary>
    /// Returns which level of the pack the player gets at the given level number. Updates the saved
    /// <see cref="LevelLoop"/> when the player starts to repeat the pack, or when levels were added to it.
    /// </summary>
    private static int ResolvePackLevel(int overallLevel, int total)
    {
        var isStarted = IsStarted(overallLevel);
        var loop = GetLoop(total);
        if (HasLoopForLanguage && loop is { Base: < 1 } && overallLevel > total)
        {
            // Use the size of the full pack, because a failed download can lower the total for this session below the
            // number of levels that the player has completed.
            Save.LoopBaseTotalNormalLevels = Math.Min(overallLevel - 1, FullPackSize);
        }
        else if (loop is { Shift: 0 } && !isStarted && loop.HasGrownFor(overallLevel))
        {
            // Levels were added to the pack, so continue with the first of them. If the shift is 0, the player
            // hasn't repeated any old level yet, so reset the base as if they had never completed the pack.
            loop = loop with { Shift = loop.Base - overallLevel + 1 };
            loop = loop.Shift == 0 ? loop with { Base = 0 } : loop;
            Save.LoopBaseTotalNormalLevels = loop.Base;
            Save.LoopNewContentShift = loop.Shift;
        }

        var index = GetPackLevel(loop, overallLevel);
        Log.Info(
            $"[LevelsRepositoryService] GetCurrentLevelAsync overallLevel: {overallLevel}, normalIndex: {overallLevel}, "
                + $"totalNormal: {total}, Actual index: {index}, alreadyStarted: {isStarted}, "
                + $"loopBaseTotal: {loop.Base}, loopNewContentShift: {loop.Shift}"
        );
        return index;
    }

    /// <summary>
    /// Switches to the saved level mapping of the current language, because it depends on the size of the pack.
    /// Otherwise, a larger pack in the new language would be mistaken for a pack to which levels were added.
    /// </summary>
    private void SwitchLoopToLanguage()
    {
        if (unreadableLanguage.Length > 0 || HasLoopForLanguage)
        {
            return;
        }

        var others = Save.LoopsOfOtherLanguages;
        others.RemoveAll(static other => other.language == Save.LoopLanguage);
        others.Add(
            new()
            {
                language = Save.LoopLanguage,
                baseTotalNormalLevels = Save.LoopBaseTotalNormalLevels,
                newContentShift = Save.LoopNewContentShift,
            }
        );
        var loop = others.Find(static other => other.language == WordsLanguage) ?? new();
        Save.LoopBaseTotalNormalLevels = loop.baseTotalNormalLevels;
        Save.LoopNewContentShift = loop.newContentShift;
        Save.LoopLanguage = WordsLanguage;

        // The saved board belongs to a level of the previous language.
        Save.BoardState.packLevel = 0;
    }

    private async Task<Level?> GetLoopedLevelAsync(LevelsRepository? repository, string name, int index)
    {
        if (repository is not { TotalLevels: > 0 })
        {
            LogService.LogWarning($"[LevelsRepositoryService] {name} repository not initialized");
            return null;
        }

        return await GetLevelAsync(repository, total => (index - 1) % Math.Max(1, total) + 1);
    }

    /// <summary>
    /// Loads a level. If the pack turns out to have fewer levels, which can happen offline, selects another level and
    /// tries again.
    /// </summary>
    private async Task<Level?> GetLevelAsync(LevelsRepository repository, Func<int, int> levelOfPack)
    {
        for (var total = -1; total != repository.TotalLevels; )
        {
            total = repository.TotalLevels;
            if (await repository.GetLevelAsync(levelOfPack(total), forceStreamingAssets) is { } level)
            {
                return level;
            }
        }

        return null;
    }
}
