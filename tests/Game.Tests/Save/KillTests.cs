namespace Lexora.Game.Tests.Save;

/// <summary>Kills the game at random times. The next start must find everything that was reported as saved.</summary>
public sealed class KillTests : SaveTest
{
    private const string Started = "Child game started with ";
    private const string Saved = "Child game saved ";

    private readonly Random random = TestRandom.Create();

    [Fact]
    public void Killing_the_game_loses_no_saved_progress()
    {
        if (ChildGame.IsChildProcess())
        {
            PlayUntilKilled();
        }

        // If the game was always killed before its first save, continue with up to 12 more attempts.
        var lastSaved = 0;
        for (var kills = ChildGame.GetKillCount(4); kills > (lastSaved > 0 ? 0 : -12); kills--)
        {
            using var childGame = new ChildGame(
                GetType(),
                nameof(Killing_the_game_loses_no_saved_progress),
                random.Next()
            );
            var found = childGame.ReadNumber(Started) ?? -1;
            Assert.InRange(found, lastSaved, lastSaved + 1);
            lastSaved = found;
            Thread.Sleep(random.Next(50));
            childGame.Kill();
            while (childGame.ReadNumber(Saved) is { } received)
            {
                lastSaved = received;
            }
        }

        Assert.True(lastSaved > 0, "The game was always killed before its first save");
    }

    /// <summary>Changes coins, hints, level and board in every frame, and reports when they are saved.</summary>
    private void PlayUntilKilled()
    {
        Start();
        var move = SaveManager.Coins;
        var board = Save.BoardState;
        var isInconsistent =
            move > 0
            && (SaveManager.Hints, SaveManager.CurrentLevel, board.energy, board.playerSequence![0])
                != (move % 7, move / 9 + 1, move % 30, move);
        Console.WriteLine(Started + (isInconsistent ? "inconsistent values" : move));
        while (true)
        {
            move++;
            SaveManager.Coins = move;
            SaveManager.Hints = move % 7;
            SaveManager.CurrentLevel = move / 9 + 1;
            Save.BoardState = new()
            {
                energy = move % 30,
                playerSequence = [move, .. Enumerable.Range(0, random.Next(99))],
            };
            Run();
            Console.WriteLine(Saved + move);
        }
    }
}
