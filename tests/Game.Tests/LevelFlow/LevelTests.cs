using Lexora.Gameplay;
using Lexora.Managers;
using Lexora.Observer;

namespace Lexora.Game.Tests.LevelFlow;

public sealed class LevelTests : FlowTest
{
    [Fact]
    public void A_level_is_on_the_board_at_once_and_begins_a_moment_later()
    {
        StartGame();
        var (loaded, started) = (Hear<LevelLoadedEvent>(), Hear<LevelStartedEvent>());

        Select(1);

        Assert.Equal([new(1, false, Levels.CurrentLoadedLevel!.levelDifficulty!, GameType.MainGame)], loaded);
        Assert.Equal(Levels.TotalWords, WordManager.Instance.words.Count);
        Run(1);
        Assert.Empty(started);
        Run(0.2);
        Assert.Equal((1, 0, false, "basic"), (started.Single().level, started[0].sequence, started[0].isContinued, started[0].levelType));
        Assert.Equal(1, SaveManager.GetLevelAttempts(GameType.MainGame));
    }
}
