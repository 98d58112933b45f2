namespace Lexora.Gameplay;

/// <summary>The screen around the board: it comes and goes with the level, and follows what happens in it.</summary>
public sealed class GameplayController
    : Component,
        IEventObserver<LevelSelectedEvent>,
        IEventObserver<CategoriesInitializedEvent>,
        IEventObserver<FTUECategoryStartedEvent>,
        IEventObserver<FTUECategoryCompletedEvent>,
        IEventObserver<LevelLoadedEvent>,
        IEventObserver<CategoryRevealedEvent>,
        IEventObserver<CategoryFoundEvent>,
        IEventObserver<PictureCategoryFoundEvent>,
        IEventObserver<CategoryUIUpdateEvent>
{
    private int remainingCategories;
    private GameType currentGameType;
    private int currentLevelIndex;

    private GridController gridController => field ??= Find<GridController>();

    private CategoryStatusUI categoryStatusUI => field ??= Find<CategoryStatusUI>();

    private GameplayTitleView titleView => field ??= Find<GameplayTitleView>();

    private EnergyTopUIView energyTopUIView => field ??= Find<EnergyTopUIView>();

    /// <summary>Begins the level that a button of the lobby has chosen, or else the one that the player has come to.</summary>
    public void Show()
    {
        Object.Active = true;
        var gameType = GameManager.Instance.CurrentGameType;
        var isChosen = gameType == GameType.MainGame && PlayButton.LevelToLoad > 0;
        EventManager.Instance.Notify(
            new LevelSelectedEvent(
                isChosen ? PlayButton.LevelToLoad : LevelManager.CurrentLevelIndex(gameType),
                gameType
            )
        );
        AnalyticsHelpers.SendScreenShownAnalyticsEvent(TransitionScreenType.Gameplay, "");
    }

    public void Hide() => Object.Active = false;

    public void UpdateCategoryStatus(int remainingCategories, int totalCategories, bool playAnimation) =>
        categoryStatusUI.UpdateCategoryStatus(remainingCategories, totalCategories, playAnimation);

    /// <summary>The title stands where the moves will be, so it only shows until these are counted.</summary>
    public void RefreshTitle()
    {
        switch (
            EnergyManager.Instance.Unlocked
                ? GameplayTitleMode.None
                : GameMode.Of(currentGameType).GetTitleMode(currentLevelIndex)
        )
        {
            case GameplayTitleMode.SeasonLevel:
                titleView.ShowSeasonLevel(currentLevelIndex);
                break;
            case GameplayTitleMode.Title:
                titleView.ShowTitle();
                break;
            default:
                titleView.Hide();
                break;
        }
    }

    public void OnSettingButtonClicked()
    {
        if (CategoryManager.Instance.AllCategoriesFound)
        {
            return;
        }

        AnalyticsHelpers.SendScreenShownAnalyticsEvent(TransitionScreenType.PauseMenu, "");
        PopUpsManager.ShowPopUp(PopUpType.Pause);
    }

    public void OnShopButtonClicked() => GameManager.Instance.ShowShopPopup();

    /// <summary>Offers a new start to a player whose board can't be solved.</summary>
    public void ShowWrongLevelPopup() => PopUpsManager.ShowPopUp(PopUpType.WrongLevel);

    public void OnNotify(LevelSelectedEvent selected)
    {
        (currentLevelIndex, currentGameType) = (selected.levelIndex, selected.gameType);
        RefreshTitle();
    }

    public void OnNotify(CategoriesInitializedEvent initialized)
    {
        UpdateCategoryStatus(initialized.remainingCategories, initialized.totalCategories, playAnimation: false);
        remainingCategories = initialized.remainingCategories;
    }

    public void OnNotify(FTUECategoryStartedEvent started) => titleView.Hide();

    public void OnNotify(FTUECategoryCompletedEvent completed) => RefreshTitle();

    public void OnNotify(LevelLoadedEvent loaded)
    {
        Log.Info($"[GameplayController] Level loaded: {loaded.level}");
        energyTopUIView.Object.Active = EnergyManager.Instance is { Unlocked: true, TotalEnergy: >= 0 };
        var kind = LevelManager.Instance.GetCurrentLevelModeUI(levelComplete: false);
        gridController.UpdateBackground((int)kind);
        categoryStatusUI.UpdateBackground((int)kind);
        titleView.ApplyTheme(Mode.Of(kind));
        energyTopUIView.ApplyTheme(Mode.Of(kind));
    }

    public void OnNotify(CategoryRevealedEvent revealed) => CountFound(revealed.remainingCategories);

    public void OnNotify(CategoryFoundEvent found) => remainingCategories = found.remainingCategories;

    /// <summary>The strip has landed on its row.</summary>
    public void OnNotify(CategoryUIUpdateEvent updated) => CountFound(remainingCategories);

    /// <summary>The picture has landed. The board goes on to fill up, but the player has done it now.</summary>
    public void OnNotify(PictureCategoryFoundEvent found) => CountFound(remainingCategories);

    protected override void OnStarted() => Log.Info("[GameplayController] Starting initialization");

    protected override void OnEnabled() => Log.Info("[GameplayController] Subscribed to EventManager events");

    protected override void OnDisabled() => Log.Info("[GameplayController] Unsubscribed from EventManager events");

    private void CountFound(int remaining) =>
        UpdateCategoryStatus(remaining, CategoryManager.Instance.TotalCategoryCount, playAnimation: true);

    private T Find<T>()
        where T : class => Object.Find<T>(includeInactive: true)!;
}
