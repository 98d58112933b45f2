namespace Lexora.Services;

/// <summary>Opens the level collections for the player's language and selects the level to play.</summary>
public sealed partial class LevelsRepositoryService : SceneSingleton<LevelsRepositoryService>, IService
{
    private LevelsRepository? _levelsRepository;
    private LevelsRepository? _dailyChallengesRepository;
    private LevelsRepository? _seasonEventRepository;

    /// <summary>A language whose levels couldn't be loaded in this session, or an empty string.</summary>
    private string unreadableLanguage = "";

    private bool isRetrying;

    public event Action? OnInitialized;

    public event Action? OnFailedToInitialize;

    /// <summary>Whether to use only the levels shipped with the game.</summary>
    public bool forceStreamingAssets { get; init; }

    /// <summary>Start time of the last initialization, in seconds of <see cref="Clock.Real"/>.</summary>
    public double LoadingStartTime { get; set; }

    public int TotalLevels => _levelsRepository?.TotalLevels ?? 0;

    public int TotalDailyChallengeLevels => _dailyChallengesRepository?.TotalLevels ?? 0;

    [Unused]
    public int TotalSeasonEventLevels => _seasonEventRepository?.TotalLevels ?? 0;

    public bool IsDailyChallengeCollectionAvailable => _dailyChallengesRepository != null;

    public bool IsSeasonEventCollectionAvailable => _seasonEventRepository != null;

    /// <summary>Language of the words on the board: the player's language, or English if it has no levels.</summary>
    public static string WordsLanguage => ResolveLanguage(ConfigController.Instance.GetConfig<LevelCollectionConfig>());

    private GameplaySettings Settings => ConfigController.ConfigNullChecker(ref field);

    /// <summary>Asks new players for their language first, because the levels depend on it.</summary>
    public void Initialize()
    {
        var isChosen =
            Locally.GetDeviceSavedLanguageCode().Length > 0
            || (Settings.LanguagesPopupNotEnglishOnly && Locally.SelectedLanguage == Locally.DefaultLanguage);
        if (
            Settings.LanguagesPopupEnabled
            && !isChosen
            && LanguageSelectPopup.HasMultipleLanguages
            && PopUpsManager.ShowPopUp<LanguageSelectPopup>() is { } popup
        )
        {
            popup.Initialize(TransitionScreenType.Loading, null, OnLanguageSelected);
            return;
        }

        OnLanguageSelected();
    }

    /// <summary>Opens the collections for the selected language, at startup and after a language change.</summary>
    public async Task InitializeLevelsRepository()
    {
        LoadingStartTime = Clock.Real;
        unreadableLanguage = "";
        try
        {
            await Task.WhenAll(InitializeDailyChallenges(), InitializeNormalLevels(), InitializeSeasonEvent());
        }
        catch (Exception exception)
        {
            OnFailedToInitialize?.Invoke();
            LogService.LogWarning(
                $"[LevelsRepositoryService] LevelsRepositoryService failed to initialize: {exception.WithStackTrace()}"
            );
            return;
        }

        OnInitialized?.Invoke();
        Log.Info("[LevelsRepositoryService] LevelsRepositoryService initialized");
        AnalyticsHelpers.Send<ConfigLoadedAnalyticsEvent, ConfigLoadedEventData>(() =>
            new(
                "language_changed",
                (float)(Clock.Real - LoadingStartTime),
                ServicesController.IsFirstLaunch,
                GetRemoteLevelsUrl()
            )
        );
    }

    public string GetIconTooltip(string key, int currentLevel) =>
        (_levelsRepository?.GetIconTooltip(key, currentLevel) ?? key).ToUpperInvariant();

    public string GetRemoteLevelsUrl() =>
        ConfigController.Instance.GetConfig<LevelCollectionConfig>().GetUrlForLanguage(WordsLanguage);

    protected override void OnEnabled() =>
        Subscribe(
            OnNetworkChanged,
            on => NetworkManager.OnNetworkChanged += on,
            off => NetworkManager.OnNetworkChanged -= off
        );

    private void OnNetworkChanged(bool isNetworkAvailable)
    {
        if (isNetworkAvailable)
        {
            RetryMissingLevels().Forget();
        }
    }

    private void OnLanguageSelected()
    {
        Log.Info($"[LevelsRepositoryService] OnLanguageSelected:{Locally.SelectedLanguage}");
        InitializeLevelsRepository().Forget();
    }

    private async Task InitializeNormalLevels()
    {
        // Read the player's level first, because progress from another device can change it during the waits.
        var overallLevel = Save.CurrentLevel;
        var level = await OpenNormalLevels(overallLevel);
        if (level == null && WordsLanguage != Locally.DefaultLanguage)
        {
            LogService.LogWarning(
                $"[LevelsRepositoryService] Levels for '{WordsLanguage}' can't be read; falling back to English"
            );
            unreadableLanguage = WordsLanguage;
            level = await OpenNormalLevels(overallLevel);
        }

        if (level == null)
        {
            throw new InvalidDataException($"[LevelsRepositoryService] No level can be read in '{WordsLanguage}'.");
        }

        TryValidateBoardState(level, overallLevel, GameType.MainGame);
    }

    private async Task<Level?> OpenNormalLevels(int overallLevel)
    {
        _levelsRepository = Open<LevelCollectionConfig>("levels")
            ?? throw new InvalidDataException(
                $"[LevelsRepositoryService] Level collection is missing for language '{Locally.SelectedLanguage}'."
            );
        SwitchLoopToLanguage();
        return await GetMainLevelAsync(overallLevel);
    }

    /// <summary>
    /// Tries again to download later levels after a failure. Meanwhile, the player repeats shipped levels. A level that
    /// they have already started stays the same until they win it.
    /// </summary>
    private async Task RetryMissingLevels()
    {
        if (
            isRetrying
            || _levelsRepository is not { TotalLevels: > 0 } repository
            || repository.TotalLevels >= FullPackSize
            || Open<LevelCollectionConfig>("levels") is not { } complete
        )
        {
            return;
        }

        isRetrying = true;
        try
        {
            await complete.GetLevelTypeAroundAsync(repository.TotalLevels + 1, forceStreamingAssets);
        }
        finally
        {
            isRetrying = false;
        }

        if (
            complete.TotalLevels > repository.TotalLevels
            && _levelsRepository == repository
            && !Save.HasBoardState(Save.CurrentLevel)
        )
        {
            _levelsRepository = complete;
            await ValidateCurrentBoard();
        }
    }

    /// <summary>Restores the board of the player's level if it was set aside.</summary>
    private async Task ValidateCurrentBoard()
    {
        var overallLevel = Save.CurrentLevel;
        TryValidateBoardState(await GetMainLevelAsync(overallLevel), overallLevel, GameType.MainGame);
    }

    private async Task InitializeDailyChallenges()
    {
        _dailyChallengesRepository = null;
        if (!Settings.IsDailyChallengesEnabled)
        {
            Log.Info(
                "[LevelsRepositoryService] Daily challenges are not enabled. Skipping emoji levels repository initialization."
            );
            return;
        }

        _dailyChallengesRepository = Open<EmojiLevelCollectionConfig>("emoji_levels");
        if (!IsDailyChallengeCollectionAvailable)
        {
            LogService.LogWarning(
                $"[LevelsRepositoryService] Emoji levels collection is missing for language '{Locally.SelectedLanguage}' so disabling daily challenges."
            );
            return;
        }

        await GetDailyChallengeLevelAsync(1);
    }

    /// <summary>Opens the levels of the current season event, at startup and when another event starts.</summary>
    public async Task InitializeSeasonEvent()
    {
        _seasonEventRepository = null;
        if (!Settings.IsThematicEventEnabled)
        {
            Log.Info(
                "[LevelsRepositoryService] Thematic event is not enabled. Skipping season event levels repository initialization."
            );
            return;
        }

        _seasonEventRepository = Open<ThematicLevelsCollection>(EventFolder);
        if (!IsSeasonEventCollectionAvailable)
        {
            LogService.LogWarning(
                $"[LevelsRepositoryService] Season event levels collection is missing for language '{Locally.SelectedLanguage}' so disabling the season event."
            );
            return;
        }

        await GetSeasonEventLevelAsync(1);
    }

    /// <summary>Folder of the current event's levels, for example "season_levels/harvest".</summary>
    private static string EventFolder
    {
        get
        {
            var collections = ConfigController.Instance.GetConfig<ThematicLevelsCollection>();
            return
                Path.GetDirectoryName(collections.GetUrlForLanguage(ResolveLanguage(collections)))
                    is { Length: > 0 } folder
                ? folder
                : "season_levels";
        }
    }

    /// <summary>
    /// Opens the collection in the player's language or in English. Returns null if there is neither.
    /// </summary>
    private LevelsRepository? Open<T>(string folder)
        where T : LevelCollections, new()
    {
        var collections = ConfigController.Instance.GetConfig<T>();
        var language = ResolveLanguage(collections);
        if (!collections.HasLevels(language))
        {
            return null;
        }

        var source = new ChunkedLevelCollectionSource(
            collections.GetUrlForLanguage(language),
            language,
            folder,
            collections.GetTotalLevelsForLanguage(language),
            Settings.totalLevelsToDownloadInChunk,
            collections.LastUpdateTime
        );
        source.LateChunkCached += () => RetryMissingLevels().Forget();
        return new(source);
    }

    /// <summary>Returns the player's language if the collections support it, otherwise English.</summary>
    public static string ResolveLanguage(LevelCollections collections) =>
        Locally.SelectedLanguage != Instance.unreadableLanguage && collections.HasLevels(Locally.SelectedLanguage)
            ? Locally.SelectedLanguage
            : Locally.DefaultLanguage;
}
