/*
 * Plays levels with a support log service on the stage and compares the lines of the log files
 * with the moves made. The daily challenge has its own log, while a season event writes to the
 * main one. StartPlay adds the service before it selects the level, so that the start is logged,
 * and ReadLog flushes pending writes before it reads.
 */
using Lexora.Game.Tests.LevelFlow;
using Lexora.Game.Tests.LevelFlow.Markers;

namespace Lexora.Game.Tests.Support;

public sealed class SupportLogTests : FlowTest
{
    [Fact]
    public void Support_log_contains_the_moves_of_the_current_attempt()
    {
        StartPlay(level: 7);
        var words = WordManager.Instance.visibleWords;
        // Build the expected line before the move, because the move can change the visible words.
        var swap = $"{words[0].WordText} -> {words[^1].WordText}";
        Move();
        var header = $"levelIndex=7 levelId={Levels.CurrentLoadedLevel!.levelId} gameType=MainGame seq=0";
        Assert.Equal([header, swap], ReadLog());

        // Starting the same level again continues its log: the header isn't repeated, only a
        // marker line is added.
        StartPlay(level: 7);
        Assert.Equal([header, swap, "[Resumed]"], ReadLog());

        Restart();
        Run(2);
        Assert.StartsWith("levelIndex=7 ", Assert.Single(ReadLog()));

        Win();
        Run(2);
        Assert.DoesNotContain(ReadLog(), line => line.StartsWith("levelIndex=7 "));
    }

    [Fact]
    public void Daily_challenge_has_its_own_support_log()
    {
        StartPlay(level: 1);
        foreach (var type in Enum.GetValues<GameType>())
        {
            EventManager.Instance.Notify(
                new LevelStartedEvent(3, 1, 20, [], type == GameType.DailyChallenge, "basic", type)
            );
        }

        Assert.Equal(["[Resumed]"], ReadLog(GameType.DailyChallenge));
        // Each log must react only to its own game types. A start with other level data replaces
        // the main log, so the header of level 1 is gone.
        Assert.Equal("levelIndex=3 levelId=0 gameType=SeasonEvent seq=1", Assert.Single(ReadLog()));

        // LogSwap gets no game type: the current one decides which log receives the line.
        Game.CurrentGameType = GameType.DailyChallenge;
        SupportLogService.Instance.LogSwap("APPLE", "PEAR");
        Assert.Equal(["[Resumed]", "APPLE -> PEAR"], ReadLog(GameType.DailyChallenge));
        EventManager.Instance.Notify(new LevelCompletedEvent(GameType.DailyChallenge));
        Assert.Empty(ReadLog(GameType.DailyChallenge));
        Assert.Single(ReadLog());
        TakeErrors();
    }

    private static string[] ReadLog(GameType type = GameType.MainGame)
    {
        Files.Flush();
        // A missing file reads as an empty log, so Assert.Empty holds for a deleted log too.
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

public sealed class ColorLevelSupportLogTests : ColorLevelTest
{
    [Fact]
    public void Support_log_contains_painted_words_and_hints()
    {
        Stage.Root.Add(new SceneObject("Support") { new SupportLogService() });
        LoadColorBoard("A1 B1 C1 D1 / A2 B2 C2 D2 / B3 A3 D3 C3 / C4 D4 B4 A4");
        Paint(2, "A1");

        // A double click would only count once.
        Run(1);
        // Painting the same word again removes the paint, which is logged with a minus.
        Paint(2, "A1");
        AskForHint();
        var log = File.ReadAllLines(SupportLogService.GetActiveLogFilePath()!);
        Assert.EndsWith(" colorLevel=true", log[0]);
        Assert.Equal(["+2 A1", "-2 A1"], log[1..3]);
        // The hint chooses the word, so check only the form, such as "+0 B1 (h)".
        Assert.Matches(@"^\+\d \w\d \(h\)$", log[3]);
    }
}
