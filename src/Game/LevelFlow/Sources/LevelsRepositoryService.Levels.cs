namespace Lexora.Services;

/// <content>Which level is played, and whether its saved board still fits.</content>
public sealed partial class LevelsRepositoryService
{
    /// <summary>The check that waits for the cloud. One at most: after a change of the language the last one no longer fits.</summary>
    private Action? validation;

    private static PlayerSave Save => PlayerSave.Instance;

    /// <summary>The level that the player has come to in the main game; none when it can't be loaded.</summary>
    public Task<Level?> GetCurrentLevelAsync() => GetMainLevelAsync(Save.CurrentLevel);

    /// <summary>The main game's level of this number; none when it can't be loaded.</summary>
    public async Task<Level?> GetMainLevelAsync(int overallLevel)
    {
        if (_levelsRepository is not { } repository)
        {
            LogService.LogWarning("[LevelsRepositoryService] Levels repository not initialized");
            return null;
        }

        return await GetLevelAsync(repository, total => ResolvePackLevel(overallLevel, total));
    }

    public Task<Level?> GetDailyChallengeLevelAsync(int index) =>
        GetLoopedLevelAsync(_dailyChallengesRepository, "Daily Challenges", index);

    public Task<Level?> GetSeasonEventLevelAsync(int index) =>
        GetLoopedLevelAsync(_seasonEventRepository, "Season event", index);

    /// <summary>Lets a shipped level take the place of a downloaded one for which no board can be set up.</summary>
    /// <returns>Whether there is another level to try now.</returns>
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
    /// New levels that couldn't be had when it was their turn come next time: the player has met an old one in the place of
    /// the next of them.
    /// </summary>
    public void OnMainLevelWon(int overallLevel)
    {
        if (
            GetLoop(FullPackSize) is { Shift: not 0 } whole
            && whole.IsNew(overallLevel)
            && !GetLoop(TotalLevels).IsNew(overallLevel)
        )
        {
            Save.LoopNewContentShift--;
        }
    }

    /// <summary>"color", or the difficulty, of the main levels around one, for the lobby's path.</summary>
    public async Task<Dictionary<int, string>> GetLevelTypeAroundAsync(int currentLevelNumber)
    {
        const int Neighbours = 10;
        var types = new Dictionary<int, string>();
        if (_levelsRepository is not { } repository)
        {
            return types;
        }

        var total = repository.TotalLevels;
        var mapped = Enumerable
            .Range(currentLevelNumber - Neighbours, 2 * Neighbours + 1)
            .Where(static level => level > 0)
            .ToDictionary(static level => level, level => GetMappedNormalIndexForDifficulty(level, total));
        var packTypes = new Dictionary<int, string>();
        foreach (var index in mapped.Values)
        {
            // Where the path goes round or enters new levels, its levels lie far apart in the pack.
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

    /// <summary>The pack's level behind one of the player's levels, or -1. Looking changes nothing.</summary>
    public int GetMappedNormalIndexForDifficulty(int overallLevel, int totalNormal) =>
        overallLevel < 1 ? -1 : GetLoop(totalNormal).IndexOf(overallLevel, Save.HasBoardState(overallLevel));

    public int GetMappedLevelIndex(int normalIndex, int totalNormal) => LevelLoop.Wrap(normalIndex, totalNormal);

    /// <summary>Whether the player has come past the end of the levels and meets this one again.</summary>
    public bool IsLoopedLevel(int overallLevel, GameType gameType) =>
        gameType == GameType.DailyChallenge
            ? TotalDailyChallengeLevels < overallLevel
            : GetLoop(TotalLevels).IsRepeated(overallLevel, Save.HasBoardState(overallLevel));

    /// <summary>Forgets a saved board whose words are no longer those of its level, as soon as the cloud has had its say.</summary>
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
        if (Save.BoardSetAside is { level: > 0 } aside && (aside.level != levelIndex || IsBoardOfLevel(aside, level)))
        {
            (Save.BoardState, Save.BoardSetAside) = (aside.level == levelIndex ? aside : Save.BoardState, null);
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

            // The words of a language that only can't be read just now come back.
            (Save.BoardState, Save.BoardSetAside) = (null, unreadableLanguage.Length > 0 ? board : null);
            Save.ResetLevelStatistics(gameType);
        }
    }

    private static bool IsBoardOfLevel(BoardState board, Level? level) =>
        LevelsIO.ComputeLevelWordsSHA(level?.wordsRaw).Equals(board.levelWordsSHA, StringComparison.OrdinalIgnoreCase);

    /// <summary>How many levels there are when all of them can be had.</summary>
    private static int FullPackSize =>
        ConfigController.Instance.GetConfig<LevelCollectionConfig>().GetTotalLevelsForLanguage(WordsLanguage);

    /// <summary>Whether the way round is kept for this language: not while another one stands in for a short time.</summary>
    private static bool HasLoopForLanguage => Save.LoopLanguage == WordsLanguage;

    private static LevelLoop GetLoop(int total) =>
        HasLoopForLanguage ? new(total, Save.LoopBaseTotalNormalLevels, Save.LoopNewContentShift) : new(total, 0, 0);

    /// <summary>Also notes when the player first goes round, and when the player first meets new levels after that.</summary>
    private static int ResolvePackLevel(int overallLevel, int total)
    {
        var isStarted = Save.HasBoardState(overallLevel);
        var loop = GetLoop(total);
        if (HasLoopForLanguage && loop is { Base: < 1 } && overallLevel > total)
        {
            // When a failed download has lowered the total for this run, the player has already played more.
            Save.LoopBaseTotalNormalLevels = Math.Min(overallLevel - 1, FullPackSize);
        }
        else if (loop is { Shift: 0 } && !isStarted && loop.HasGrownFor(overallLevel))
        {
            // Who is just at the first new level has gone round none yet, and a shift of 0 would bring that level twice.
            loop = loop with { Shift = loop.Base - overallLevel + 1 };
            loop = loop.Shift == 0 ? loop with { Base = 0 } : loop;
            (Save.LoopBaseTotalNormalLevels, Save.LoopNewContentShift) = (loop.Base, loop.Shift);
        }

        var index = loop.IndexOf(overallLevel, isStarted);
        Log.Info(
            $"[LevelsRepositoryService] GetCurrentLevelAsync overallLevel: {overallLevel}, normalIndex: {overallLevel}, "
                + $"totalNormal: {total}, Actual index: {index}, alreadyStarted: {isStarted}, "
                + $"loopBaseTotal: {loop.Base}, loopNewContentShift: {loop.Shift}"
        );
        return index;
    }

    /// <summary>
    /// Packs of two languages differ in size, and the smaller one must not make the larger one look as if it had grown: the
    /// player would be led back to levels that are long done.
    /// </summary>
    private void ResetLoopOfOtherLanguage()
    {
        if (unreadableLanguage.Length == 0 && !HasLoopForLanguage)
        {
            (Save.LoopBaseTotalNormalLevels, Save.LoopNewContentShift, Save.LoopLanguage) = (0, 0, WordsLanguage);
        }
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

    /// <summary>Offline a pack can turn out to be smaller than it was said to be; then the player goes round in that one.</summary>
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
