namespace Lexora.Scenes;

/// <summary>
/// The lobby and the board with their managers. The managers receive events in the order in which they are listed here.
/// Managers that need the level that was just won must come before <see cref="LevelManager"/>, which advances to the
/// next level.
/// </summary>
public static class GameplayScene
{
    public static Scene Build()
    {
        var lobby = new MainMenuManager();
        var screen = GameplayScreen.Build();
        var cover = TransitionScreen.Build();
        return new("Gameplay")
        {
            new PresentationQueue(),
            new GluedTilesManager(),
            new ScrewdriverManager(),
            new WordManager { screwdriverUnlockRevealDelay = 0.7f },
            new CategoryManager(),
            new PictureCategoryManager(),
            new WordIconTooltipManager(),
            new UnseenRewards(),
            new EconomyManager(),
            new NoAdsManager(),
            new LevelCompleteRewardHandler(),
            new AdGracePeriodManager(),
            new AdBreakManager(),
            new HintsManager(),
            new FreeCoinsController(),
            new PurchaseHandler(),
            new ColorLevelsManager(),
            new MarkersManager(),
            new EnergyManager(),
            new FTUEManager(),
            new RatingService(),
            new DLCArtService(),
            new DailyChallengeManager(),
            new SeasonEventManager { Lobby = lobby },
            new HolidayOfferService(),
            new EventCalendar(),
            new WelcomeBackManager(),
            new GiftMilestoneManager(),
            new DailyGoalsManager(),
            new ProgressBarGiftManager(),
            new PendingRewardDelivery(),
            lobby,
            new ScreenTransitionManager
            {
                mainMenuScreen = lobby,
                gameplayScreen = screen.Get<GameplayController>()!,
                transitionScreen = cover.Get<TransitionScreen>()!,
            },
            new LevelManager(),
            new BonusLevelGameplayHooks(),
            new GameManager(),
            new AutoSolver(),
            new UpdatesManager(),
            BackgroundController.Build(),
            lobby.mainMenu,
            screen,
            BonusLevelLauncher.Build(),
            PopUpsCanvas.Build(),
            cover,
        };
    }
}
