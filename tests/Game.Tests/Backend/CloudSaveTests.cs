namespace Lexora.Game.Tests.Backend;

/// <summary>The whole game with its backend: what it keeps of the player, and what happens when it doesn't do as it should.</summary>
public sealed class CloudSaveTests : IDisposable
{
    private readonly OwnFiles files = new();

    [Fact]
    public void Progress_comes_back_when_the_device_has_lost_it()
    {
        using (var game = new PlayedGame())
        {
            game.Win();
            SaveManager.Coins = 70;
        }

        LoseLocalSave();
        using (var game = new PlayedGame())
        {
            Assert.Equal((2, 70), (PlayedGame.Level, SaveManager.Coins));
            Assert.Empty(game.Errors);
        }
    }

    [Theory]
    [InlineData(PlayedGame.Unreachable)]
    [InlineData(PlayedGame.Silent)]
    [InlineData(PlayedGame.Late)]
    public void A_new_device_never_overwrites_what_it_could_not_see(string trouble)
    {
        using (var game = new PlayedGame())
        {
            game.Open(5);
        }

        LoseLocalSave();
        PlayedGame.SetFault("listMyStatesRawAsync", trouble);
        bool hasSeen;
        using (var game = new PlayedGame())
        {
            // A late answer can still be in time on a slow machine.
            hasSeen = trouble == PlayedGame.Late && PlayedGame.Level == 5;
            Assert.Equal(hasSeen ? 5 : 1, PlayedGame.Level);
            game.Win();
        }

        PlayedGame.SetBackend(PlayedGame.PromptBackend);
        using (new PlayedGame())
        {
            Assert.Equal(hasSeen ? 6 : 5, PlayedGame.Level);
        }
    }

    public void Dispose()
    {
        PlayedGame.SetBackend(PlayedGame.PromptBackend);
        files.Dispose();
    }

    private void LoseLocalSave()
    {
        files.LoseValues();

        // A player who is asked for the language gives the backend time.
        Locally.SaveDeviceLanguageCode("en");
    }
}
