using Lexora.Game.Tests.LevelFlow;
using Lexora.Game.Tests.LevelFlow.Markers;

namespace Lexora.Game.Tests.Support;

public sealed class SupportLogTests : FlowTest
{
    [Fact]
    public void The_trace_tells_of_one_attempt_from_its_start_over_every_move_to_its_end()
    {
        StartPlay(level: 7);
        var words = WordManager.Instance.visibleWords;
        var swap = $"{words[0].WordText} -> {words[^1].WordText}";
        Move();
        var header = $"levelIndex=7 levelId={Levels.CurrentLoadedLevel!.levelId} gameType=MainGame seq=0";
        Assert.Equal([header, swap], Trace());

        StartPlay(level: 7);
        Assert.Equal([header, swap, "[Resumed]"], Trace());

        Restart();
        Run(2);
        Assert.StartsWith("levelIndex=7 ", Assert.Single(Trace()));

        Win();
        Run(2);
        Assert.DoesNotContain(Trace(), line => line.StartsWith("levelIndex=7 "));
    }

    [Fact]
    public void The_daily_challenge_has_a_trace_of_its_own()
    {
        StartPlay(level: 1);
        foreach (var type in Enum.GetValues<GameType>())
        {
            EventManager.Instance.Notify(
                new LevelStartedEvent(3, 1, 20, [], type == GameType.DailyChallenge, "basic", type)
            );
        }

        Assert.Equal(["[Resumed]"], Trace(GameType.DailyChallenge));
        Assert.Equal("levelIndex=3 levelId=0 gameType=SeasonEvent seq=1", Assert.Single(Trace()));

        Game.CurrentGameType = GameType.DailyChallenge;
        SupportLogService.Instance.LogSwap("APPLE", "PEAR");
        Assert.Equal(["[Resumed]", "APPLE -> PEAR"], Trace(GameType.DailyChallenge));
        EventManager.Instance.Notify(new LevelCompletedEvent(GameType.DailyChallenge));
        Assert.Equal((0, 1), (Trace(GameType.DailyChallenge).Length, Trace().Length));
        TakeErrors();
    }

    private static string[] Trace(GameType type = GameType.MainGame)
    {
        Files.Flush();
        return SupportLogService.GetLogFilePath(type) is var path && File.Exists(path) ? File.ReadAllLines(path) : [];
    }

    private void StartPlay(int level)
    {
        StartGame();
        Stage.Root.Add(new SceneObject("Support") { new SupportLogService() });
        SaveManager.CurrentLevel = level;
        Select(level);
        Run(2);
    }
}

public sealed class SupportLogOfColoursTests : ColorLevelTest
{
    [Fact]
    public void Paint_and_hints_are_in_the_trace()
    {
        Stage.Root.Add(new SceneObject("Support") { new SupportLogService() });
        LayColours("A1 B1 C1 D1 / A2 B2 C2 D2 / B3 A3 D3 C3 / C4 D4 B4 A4");
        Paint(2, "A1 A1");
        AskForHint();
        var trace = File.ReadAllLines(SupportLogService.GetActiveLogFilePath()!);
        Assert.EndsWith(" colorLevel=true", trace[0]);
        Assert.Equal(["+2 A1", "-2 A1"], trace[1..3]);
        Assert.Matches(@"^\+\d \w\d \(h\)$", trace[3]);
    }
}
