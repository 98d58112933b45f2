using System.Text.RegularExpressions;

namespace Lexora.Game.Tests.Effects;

/// <summary>
/// Plays like a new player, and compares what happens in each level and while the game isn't in front with the reviewed
/// table progress.txt.
/// </summary>
public sealed partial class ProgressTableTests : IDisposable
{
    private readonly TestFiles files = new();
    private readonly List<string> table = [];
    private readonly HashSet<string> known = [];
    private readonly TestGame game;
    private readonly EffectRecorder recorder;

    public ProgressTableTests()
    {
        TextKeys.Show(files);
        game = new(BootScene.Build()) { IsNewPlayer = true };
        game.ClosePopupsUntil(PopUpsManager.IsOpen<FTUEFirstOpenPopup>, "the first level");
        game.Wait(1);
        recorder = new(game);
    }

    [Fact]
    public void New_player_sees_and_saves_what_the_table_says()
    {
        game.PlayTutorial();
        Add("Level 1");
        game.GoToBoard();
        while (TestGame.Level <= 21)
        {
            var level = TestGame.Level;
            game.Solve();
            game.WaitFor(() => TestGame.Level > level, $"the end of level {level}");
            Add($"Level {level}");
            game.GoToBoard();
            Add($"On the way to level {TestGame.Level}");
        }

        ReviewedTable.AssertMatches("progress.txt", table);
    }

    public void Dispose()
    {
        recorder.Dispose();
        game.Dispose();
        files.Dispose();
    }

    /// <summary>
    /// Adds what has happened for the first time. Leaves out numbers, parameters and a sound that depend on the level's
    /// words.
    /// </summary>
    private void Add(string when)
    {
        var effects = recorder
            .Take()
            .Split("; ")
            .Select(static effect => Detail().Replace(effect, ""))
            .Where(effect => effect != "energy_low_power" && known.Add(effect))
            .Order(StringComparer.Ordinal)
            .ToList();
        if (effects.Count > 0)
        {
            table.AddRange(effects.Select(static effect => $"    {effect}").Prepend(when));
        }
    }

    [GeneratedRegex(@" [+-]\d+$|=.*(?<!\))$|(?<=^(level_|currency_).*)\(.*")]
    private static partial Regex Detail();
}
