namespace Lexora.Game.Tests.Scenes;

public sealed class PlaythroughTests : IDisposable
{
    private readonly OwnFiles files = new();

    [Fact]
    public void The_first_thirty_levels_can_be_played_through()
    {
        using var game = new PlayedGame();
        for (var level = 1; level <= 30; level++)
        {
            Assert.Equal(level, PlayedGame.Level);
            game.Win();
        }

        Assert.Empty(game.Errors);
    }

    public void Dispose() => files.Dispose();
}
