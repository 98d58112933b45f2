/*
 * Starts the game with empty or missing settings and checks that the player still gets to play.
 * Overrides are laid over the settings before the game is created. For missing levels, a component
 * in the boot scene empties the level list and gives it back when destroyed, so the same running
 * game can fail first and recover later.
 */
namespace Lexora.Game.Tests.Scenes;

/// <summary>People edit the settings, and a slip there must not leave the player before a splash for ever.</summary>
public sealed class FaultySettingsTests : IDisposable
{
    private readonly OwnFiles files = new();

    [Theory]
    [InlineData(typeof(LanguagesReferenceConfig), """{ "languages": [] }""")]
    [InlineData(typeof(LevelCollectionConfig), """{ "levelCollectionConfigData": [] }""")]
    [InlineData(typeof(ColorConfig), """{ "categoryColorGroups": [], "colorSettings": [] }""")]
    public void An_empty_list_of_what_the_game_needs_does_not_count(Type record, string json)
    {
        files.LayOver(record, json);
        using var game = new PlayedGame();
        Assert.Contains("One category in each row", game.Texts);
    }

    [Fact]
    public void A_game_without_levels_says_so_and_tries_again()
    {
        Locally.SaveDeviceLanguageCode(Locally.DefaultLanguage);
        files.LayOver(typeof(ContentHostSettings), """{ "isOff": true }""");
        var levels = new NoLevels();
        var boot = BootScene.Build();
        boot.Add(levels);
        using var game = new PlayedGame(boot);
        // The second round proves that a failed retry brings the popup back.
        for (var attempt = 0; attempt < 2; attempt++)
        {
            game.WaitForPopup();
            Assert.Contains("Something went wrong", game.Texts);
            game.Tap("Try again");
            game.Wait(0.5);
        }

        // Destroying the component restores the levels, without which the board could not be
        // reached.
        levels.Destroy();
        game.GoToBoard();
    }

    public void Dispose() => files.Dispose();

    /// <summary>Keeps the game's levels from it as long as it lives.</summary>
    private sealed class NoLevels : Component
    {
        private List<Configs.LevelCollectionData> shipped = [];

        private static LevelCollectionConfig Settings => ConfigController.Instance.GetConfig<LevelCollectionConfig>();

        /// <summary>
        /// The right side is evaluated first, so shipped receives the old list before the setting
        /// becomes empty.
        /// </summary>
        protected override void OnCreated() => (shipped, Settings.levelCollectionConfigData) = (Settings.levelCollectionConfigData, []);

        protected override void OnDestroyed() => Settings.levelCollectionConfigData = shipped;
    }
}
