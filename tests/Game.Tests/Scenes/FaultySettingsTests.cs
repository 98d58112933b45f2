namespace Lexora.Game.Tests.Scenes;

/// <summary>People edit the settings, and a slip there must not leave the player before a splash for ever.</summary>
public sealed class FaultySettingsTests : IDisposable
{
    private readonly OwnFiles files = new();
    private string changed = "";

    [Fact]
    public void A_game_without_languages_speaks_english()
    {
        Change<LanguagesReferenceConfig>("""{ "languages": [] }""");
        using var game = new PlayedGame();
        Assert.Contains("One category in each row", game.Texts);
    }

    [Fact]
    public void A_game_without_levels_says_so_and_tries_again()
    {
        Change<LevelCollectionConfig>("""{ "levelCollectionConfigData": [] }""");
        using var game = new PlayedGame(BootScene.Build());
        for (var attempt = 0; attempt < 2; attempt++)
        {
            game.WaitForPopup();
            Assert.Contains("Something went wrong", game.Texts);
            game.Tap("Try again");
            game.Wait(0.5);
        }

        Change<LevelCollectionConfig>("");
        ConfigController.Instance.GetConfig<LevelCollectionConfig>().levelCollectionConfigData =
            ConfigController.GetEditorConfig<LevelCollectionConfig>().levelCollectionConfigData;
        game.GoToBoard();
    }

    public void Dispose()
    {
        Environment.SetEnvironmentVariable(changed, null);
        files.Dispose();
    }

    /// <summary>Lays a text over the shipped settings.</summary>
    private void Change<T>(string json) => Environment.SetEnvironmentVariable(changed = $"LEXORA_{typeof(T).Name}", json);
}
