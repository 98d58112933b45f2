/*
 * Overrides settings or texts with empty, invalid, zero or contradictory values and checks what
 * the player then sees and owns. Overrides are written before the game is created, since they are
 * meant to affect its start. Tests about prices, offers and gifts use Play, which gives a known
 * level, balance and hint count, so the expected totals can be worked out from there. The test for
 * missing levels instead builds its own boot scene with NoLevels in it.
 */
namespace Lexora.Game.Tests.Scenes;

/// <summary>Tests that the game can be played with mistakes in its settings.</summary>
public sealed class InvalidSettingsTests : IDisposable
{
    /// <summary>
    /// xUnit creates an instance of the class for each test case, so Dispose ends one case's
    /// overrides before they can reach the next.
    /// </summary>
    private readonly TestFiles files = new();

    [Theory]
    [InlineData(typeof(LanguagesReferenceConfig), """{ "languages": [] }""")]
    [InlineData(typeof(LevelCollectionConfig), """{ "levelCollectionConfigData": [] }""")]
    [InlineData(typeof(ColorConfig), """{ "categoryColorGroups": [], "colorSettings": [] }""")]
    [ExpectedErrors("it would leave the game without")]
    public void Game_starts_even_if_a_required_settings_list_is_empty(Type record, string json)
    {
        files.OverrideSettings(record, json);
        using var game = new TestGame();
        Assert.Contains("One category in each row", game.Texts);
    }

    [Theory]
    [InlineData(typeof(ContentHostSettings), """{ "delay": -1 }""")]
    [InlineData(typeof(LocalBackendSettings), """{ "hoursAhead": 2147483647, "faults": { "*": { "delay": 0 } } }""")]
    [InlineData(typeof(MediationSettings), """{ "latency": [], "revenue": [] }""")]
    public void Invalid_settings_of_the_local_services_do_not_prevent_the_start(Type record, string json)
    {
        files.OverrideSettings(record, json);
        using var game = new TestGame();
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Invalid_translation_does_not_affect_other_translations()
    {
        var texts = files.ReplaceContent("texts", "en.json");
        // The number for PLAY can't be used as a text and yields null, while LEVEL from the same
        // file must still load.
        File.WriteAllText(texts, """{ "PLAY": 5, "CATEGORY_IN_ROW": null, "LEVEL": "Stage" }""");
        var collection = new LocalizationCollection();
        collection.Init();
        Assert.Equal((null, "Stage"), (collection.GetValue("en", "PLAY"), collection.GetValue("en", "LEVEL")));
    }

    [Fact]
    [ExpectedErrors("powerUpsPrice: invalid value")]
    public void Invalid_value_in_a_settings_file_keeps_the_shipped_value()
    {
        // Only the invalid value is dropped: the price stays at the shipped 400, but the quantity
        // 3 from the same file counts. Buying once from 1000 coins and 0 hints therefore leaves
        // 600 coins and 3 hints.
        files.OverrideSettings(typeof(EconomyConfig), """{ "powerUpsPrice": -400, "powerUpsQuant": 3 }""");
        using var game = Play();
        game.Open<HintPurchasePopup>().Initialize(new());
        // Tapping by label also checks that the popup shows the shipped price.
        game.Tap("400");
        Assert.Equal((600, 3), (SaveManager.Coins, SaveManager.Hints));
    }

    [Fact]
    public void Price_of_zero_is_shown_as_free()
    {
        files.OverrideSettings(typeof(EconomyConfig), """{ "powerUpsPrice": 0 }""");
        files.OverrideSettings(typeof(EnergySystemSettings), """{ "coinPrice": 0 }""");
        using var game = Play();
        game.Open<HintPurchasePopup>().Initialize(new());
        game.Tap("Free");
        game.Wait(1);
        // Read just before the second popup opens, so that the comparison below shows the gain
        // from the free refill alone.
        var moves = EnergyManager.Instance.CurrentEnergy;
        game.Open<OutOfEnergyPopup>();
        game.Tap("Free");
        Assert.Equal(
            (1000, 2, true),
            (SaveManager.Coins, SaveManager.Hints, EnergyManager.Instance.CurrentEnergy > moves)
        );
    }

    [Fact]
    public void Offers_with_an_amount_of_zero_are_hidden()
    {
        files.OverrideSettings(typeof(GeneralSettings), """{ "extraEnergy": [0] }""");
        files.OverrideSettings(
            typeof(EconomyConfig),
            """{ "powerUpsQuant": 0, "rewardLevelNormal": 0, "rewardLevelHard": 0, "freeCoins": 0 }"""
        );
        files.OverrideSettings(typeof(GameplaySettings), """{ "hintsPerRewardedAd": 0 }""");
        using var game = Play();
        // Play sets this flag to true. It is cleared here so that the popup opens as it does
        // before the first out-of-moves has been completed.
        SaveManager.IsFirstOutOfMovesCompleted = false;
        game.Open<OutOfEnergyPopup>();
        Assert.Contains("Restart", game.Texts);
        AssertNone("+0", "500", "Watch", "Play on");
        PopUpsManager.CurrentPopUp!.Closed();

        game.Wait(1);
        ShopRouter.OpenShop();
        game.Wait(1);
        // A visible price shows that the shop has its products, so the missing labels below are
        // not just the result of an empty popup.
        Assert.Contains("$0.99", game.Texts);
        AssertNone("+0", "Free coins");
        PopUpsManager.CurrentPopUp!.Closed();

        game.Win();
        // Both level rewards are 0, so winning must leave the 1000 coins from Play unchanged.
        Assert.Equal(1000, SaveManager.Coins);

        // Compares whole texts, so a label counts as present only if it equals one of the
        // arguments exactly.
        void AssertNone(params string[] texts) => Assert.Empty(texts.Intersect(game.Texts));
    }

    [Fact]
    public void Coins_are_neither_sold_nor_shown_before_they_are_unlocked()
    {
        // Coins unlock at level 9, and Play opens level 7. The balance of 1000, displayed as
        // "1,000", must therefore stay hidden until the level is raised below.
        files.OverrideSettings(typeof(GameplaySettings), """{ "coinEconomy": 9, "languagesPopupEnabled": 0 }""");
        using var game = Play();
        ShopRouter.OpenShop();
        game.Wait(0.5);
        Assert.True(PopUpsManager.IsOpen<ShopPopup>());
        Assert.DoesNotContain("1,000", game.Texts);
        PopUpsManager.CurrentPopUp!.Closed();

        // Check that the settings popup can be opened more than once if the language popup is disabled.
        game.GoTo(ScreenType.MainMenu);
        for (var attempt = 0; attempt < 2; attempt++)
        {
            game.Open(PopUpType.Settings).Closed();
            game.Wait(0.5);
        }

        Assert.DoesNotContain("1,000", game.Texts);
        SaveManager.CurrentLevel = 9;
        // Leaves the main menu and enters it again, so that it is checked after the change to
        // level 9.
        game.GoTo(ScreenType.Gameplay);
        game.GoTo(ScreenType.MainMenu);
        Assert.Contains("1,000", game.Texts);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Gift_without_an_entry_in_the_reward_table_is_skipped()
    {
        // Level 7 is past both unlock levels. Reward 99, at index 0, has no entry in the reward
        // table, so the sync must move on to reward 1 and leave index 1 pending.
        files.OverrideSettings(
            typeof(ProgressBarGiftCollection),
            """{ "rewards": [{ "rewardID": 99, "unlockLevel": 4, "kind": 0 }, { "rewardID": 1, "unlockLevel": 5, "kind": 0 }] }"""
        );
        files.OverrideSettings(typeof(GameplaySettings), """{ "progressBarGift": 4 }""");
        // With no days configured, the welcome-back feature must count as disabled, which the last
        // assertion checks.
        files.OverrideSettings(typeof(WelcomeBackCollection), """{ "welcomeBackDays": [] }""");
        using var game = Play();
        var gifts = ProgressBarGiftManager.Instance;
        gifts.SaveData.baselineApplied = true;
        gifts.SyncPendingRewardFromLevelProgress();
        Assert.Equal((1, true), (gifts.CurrentRewardIndex, gifts.HasPendingReward));
        Assert.False(WelcomeBackManager.Instance.IsEnabled);
    }

    [Fact]
    [ExpectedErrors("[SkyloomRemoteConfigs]", "ConfigsLoadException")]
    public void Missing_levels_are_reported_and_loading_can_be_retried()
    {
        Locally.SaveDeviceLanguageCode(Locally.DefaultLanguage);
        files.OverrideSettings(typeof(ContentHostSettings), """{ "isOff": true }""");
        var levels = new NoLevels();
        var boot = BootScene.Build();
        // Added before the game is created, so that the level list is already empty when the game
        // first loads it.
        boot.Add(levels);
        using var game = new TestGame(boot);
        // Two rounds show that a retry that fails again ends in the same popup and not in a dead
        // end.
        for (var attempt = 0; attempt < 2; attempt++)
        {
            game.WaitForPopup();
            Assert.Contains("Something went wrong", game.Texts);
            game.Tap("Try again");
            game.Wait(0.5);
        }

        // Gives the levels back while the game is running, so reaching the board proves recovery
        // without a restart.
        levels.Destroy();
        game.GoToBoard();
    }

    public void Dispose() => files.Dispose();

    /// <summary>
    /// Returns a game at level 7 with 1000 coins and no hints, numbers on which the tests' expected
    /// totals depend. Override settings before calling it. The caller must dispose the game.
    /// </summary>
    private static TestGame Play()
    {
        var game = new TestGame();
        game.Open(7);
        SaveManager.Coins = 1000;
        SaveManager.Hints = 0;
        SaveManager.IsFirstOutOfMovesCompleted = true;
        return game;
    }

    /// <summary>Removes all levels from the settings until this component is destroyed.</summary>
    private sealed class NoLevels : Component
    {
        private List<Configs.LevelCollectionData> shipped = [];

        private static LevelCollectionConfig Settings => ConfigController.Instance.GetConfig<LevelCollectionConfig>();

        protected override void OnCreated()
        {
            // Must come before the list is emptied, or OnDestroyed would restore an empty list and
            // the levels would stay missing.
            shipped = Settings.levelCollectionConfigData;
            Settings.levelCollectionConfigData = [];
        }

        protected override void OnDestroyed() => Settings.levelCollectionConfigData = shipped;
    }
}
