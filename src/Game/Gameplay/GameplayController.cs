/*
 * Links level and category events to what the player sees on the gameplay screen. Show activates
 * the screen and announces the level; this class then receives its own announcement, stores the
 * level's index and type, and picks the title from them. LevelLoadedEvent applies the level's
 * colors and decides whether the remaining moves are visible. The number of remaining categories
 * is stored when a category is found but displayed on other events, so the counter can follow the
 * animations on the board.
 */
namespace Lexora.Gameplay;

/// <summary>Shows and hides the gameplay screen, and updates its title and counters.</summary>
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
    /// <summary>
    /// Latest count from CategoriesInitializedEvent or CategoryFoundEvent, which can be ahead of
    /// the counter on screen. For example, with 4 left, a found event carrying 3 sets this to 3
    /// while the counter stays at 4; the next CategoryUIUpdateEvent or PictureCategoryFoundEvent
    /// then shows 3.
    /// </summary>
    private int remainingCategories;
    private GameType currentGameType;
    private int currentLevelIndex;

    private GridController gridController => field ??= Find<GridController>();

    private CategoryStatusUI categoryStatusUI => field ??= Find<CategoryStatusUI>();

    private GameplayTitleView titleView => field ??= Find<GameplayTitleView>();

    private EnergyTopUIView energyTopUIView => field ??= Find<EnergyTopUIView>();

    /// <summary>Opens the screen and starts the level chosen in the lobby, or the player's current one.</summary>
    public void Show()
    {
        // Comes before the event because GameplayTitleView resets its title to None when enabled,
        // which would wipe a title chosen earlier.
        Object.Active = true;
        var gameType = GameManager.Instance.CurrentGameType;
        // A lobby choice counts only in the main game and only if it is above 0. With LevelToLoad
        // at 7, the main game starts level 7, while another game type starts its own current
        // level.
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

    /// <summary>
    /// The parameter hides the field of the same name, so a call changes the counter on screen but
    /// not the stored count.
    /// </summary>
    public void UpdateCategoryStatus(int remainingCategories, int totalCategories, bool playAnimation) =>
        categoryStatusUI.UpdateCategoryStatus(remainingCategories, totalCategories, playAnimation);

    /// <summary>Shows or hides the title. Levels with limited moves show the number of moves in its place.</summary>
    public void RefreshTitle()
    {
        // Unlocked moves take priority over the level's own title mode: they give None, which
        // reaches the default branch and hides the title.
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
        // Ignores the press once all categories are found, so the pause menu can't open over a
        // finished level.
        if (CategoryManager.Instance.AllCategoriesFound)
        {
            return;
        }

        AnalyticsHelpers.SendScreenShownAnalyticsEvent(TransitionScreenType.PauseMenu, "");
        PopUpsManager.ShowPopUp(PopUpType.Pause);
    }

    public void OnShopButtonClicked() => GameManager.Instance.ShowShopPopup();

    /// <summary>Offers to restart the level. No button calls this, because no level has an invalid board.</summary>
    [Unused]
    public void ShowWrongLevelPopup() => PopUpsManager.ShowPopUp(PopUpType.WrongLevel);

    public void OnNotify(LevelSelectedEvent selected)
    {
        // Both values must be stored before RefreshTitle, which would otherwise choose the title
        // for the previous level.
        currentLevelIndex = selected.levelIndex;
        currentGameType = selected.gameType;
        RefreshTitle();
    }

    public void OnNotify(CategoriesInitializedEvent initialized)
    {
        UpdateCategoryStatus(initialized.remainingCategories, initialized.totalCategories, playAnimation: false);
        remainingCategories = initialized.remainingCategories;
    }

    public void OnNotify(FTUECategoryStartedEvent started) => titleView.Hide();

    /// <summary>
    /// Works the title out again from the stored level, so it stays hidden if moves are unlocked.
    /// </summary>
    public void OnNotify(FTUECategoryCompletedEvent completed) => RefreshTitle();

    public void OnNotify(LevelLoadedEvent loaded)
    {
        Log.Info($"[GameplayController] Level loaded: {loaded.level}");
        // Both conditions are needed: a total of 0 still shows the moves, a negative total hides
        // them.
        energyTopUIView.Object.Active = EnergyManager.Instance is { Unlocked: true, TotalEnergy: >= 0 };
        var levelMode = LevelManager.Instance.GetCurrentLevelModeUI(levelComplete: false);
        gridController.UpdateBackground((int)levelMode);
        categoryStatusUI.UpdateBackground((int)levelMode);
        titleView.ApplyTheme(Mode.Of(levelMode));
        energyTopUIView.ApplyTheme(Mode.Of(levelMode));
    }

    /// <summary>
    /// Shows the event's own count at once and leaves the stored one unchanged.
    /// </summary>
    public void OnNotify(CategoryRevealedEvent revealed) => CountFound(revealed.remainingCategories);

    public void OnNotify(CategoryFoundEvent found) => remainingCategories = found.remainingCategories;

    /// <summary>Updates the counter when the category's title appears on its row.</summary>
    public void OnNotify(CategoryUIUpdateEvent updated) => CountFound(remainingCategories);

    /// <summary>Updates the counter when the picture appears, while the board is still being refilled.</summary>
    public void OnNotify(PictureCategoryFoundEvent found) => CountFound(remainingCategories);

    protected override void OnStarted() => Log.Info("[GameplayController] Starting initialization");

    protected override void OnEnabled() => Log.Info("[GameplayController] Subscribed to EventManager events");

    protected override void OnDisabled() => Log.Info("[GameplayController] Unsubscribed from EventManager events");

    private void CountFound(int remaining) =>
        UpdateCategoryStatus(remaining, CategoryManager.Instance.TotalCategoryCount, playAnimation: true);

    /// <summary>
    /// Includes inactive objects because a view, such as the one for the moves, may be switched off
    /// when it is first needed.
    /// </summary>
    private T Find<T>()
        where T : class => Object.Find<T>(includeInactive: true)!;
}
