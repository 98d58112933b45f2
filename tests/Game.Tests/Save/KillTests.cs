namespace Lexora.Game.Tests.Save;

/// <summary>The process ends at any moment, and the next start knows all that the one before had told of.</summary>
public sealed class KillTests : SaveTest
{
    private const string Started = "Victim started with ";
    private const string Kept = "Victim kept ";

    private readonly Random random = TestRandom.Create();

    [Fact]
    public void A_kill_loses_nothing_that_was_kept()
    {
        if (Victim.IsMe())
        {
            PlayUntilKilled();
        }

        var kept = 0;
        for (var kills = Victim.Kills(4); kills > (kept > 0 ? 0 : -12); kills--)
        {
            using var victim = new Victim(GetType(), nameof(A_kill_loses_nothing_that_was_kept), random.Next());
            var found = victim.ReadNumber(Started) ?? -1;
            Assert.InRange(found, kept, kept + 1);
            kept = found;
            Thread.Sleep(random.Next(50));
            victim.Kill();
            while (victim.ReadNumber(Kept) is { } received)
            {
                kept = received;
            }
        }

        Assert.True(kept > 0);
    }

    /// <summary>Changes coins, hints, level and board in every frame, and tells when they are safe.</summary>
    private void PlayUntilKilled()
    {
        Start();
        var move = SaveManager.Coins;
        var board = Save.BoardState;
        var isTorn =
            move > 0
            && (SaveManager.Hints, SaveManager.CurrentLevel, board.energy, board.playerSequence![0])
                != (move % 7, move / 9 + 1, move % 30, move);
        Console.WriteLine(Started + (isTorn ? "torn values" : move));
        while (true)
        {
            move++;
            (SaveManager.Coins, SaveManager.Hints, SaveManager.CurrentLevel) = (move, move % 7, move / 9 + 1);
            Save.BoardState = new()
            {
                energy = move % 30,
                playerSequence = [move, .. Enumerable.Range(0, random.Next(99))],
            };
            Run();
            Console.WriteLine(Kept + move);
        }
    }
}
