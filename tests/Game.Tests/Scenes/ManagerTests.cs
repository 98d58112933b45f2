/*
 * Plays through a win, level 8, a hint, painting and a restart while Listen collects the log lines
 * that start with "[Core]", and fails with those lines if there are any.
 */
namespace Lexora.Game.Tests.Scenes;

public sealed class ManagerTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly List<string> missing = [];

    /// <summary>
    /// Managers must not be created on first use, because they would miss earlier events and have no configured values.
    /// </summary>
    [Fact]
    public void Every_manager_singleton_is_included_in_its_scene()
    {
        // Listening starts before the game is built and ends after the using block has disposed
        // it, so lines from startup and shutdown count too.
        Log.LineWritten += Listen;
        using (var game = new TestGame())
        {
            game.Win();
            game.Open(8);
            HintsManager.Instance.SetHints(1, "Gift");
            WordManager.Instance.ShowHint();
            game.Paint(WordManager.Instance.BoardModel!.AllCategories[0]);
            game.Rest();
            EventManager.Instance.Notify(new LevelRestartEvent(LevelOverType.Restart, GameType.MainGame));
            game.Rest();
        }

        Log.LineWritten -= Listen;
        Assert.True(missing.Count == 0, string.Join('\n', missing));
    }

    public void Dispose() => files.Dispose();

    private void Listen(LogLevel level, string line)
    {
        if (line.StartsWith("[Core]", StringComparison.Ordinal))
        {
            missing.Add(line);
        }
    }
}
