using System.Diagnostics;

namespace Lexora.Game.Tests.Save;

/// <summary>
/// The process ends at any moment, and the next start knows all that the one before had told of. LEXORA_TEST_KILLS makes
/// more of it than a few kills.
/// </summary>
public sealed class KillTests : SaveTest
{
    /// <summary>Set in the processes that this test starts to be killed.</summary>
    private const string VictimsFolder = "LEXORA_TEST_VICTIM";
    private const string Started = "Victim started with ";
    private const string Kept = "Victim kept ";

    private readonly Random random = new();

    [Fact]
    public void A_kill_loses_nothing_that_was_kept()
    {
        if (Environment.GetEnvironmentVariable(VictimsFolder) is { } folder)
        {
            Files.DataFolder = folder;
            PlayUntilKilled();
        }

        var kept = 0;
        for (var kills = int.Parse(Environment.GetEnvironmentVariable("LEXORA_TEST_KILLS") ?? "4"); kills > 0; kills--)
        {
            using var victim = StartVictim();
            var found = ReadNumber(victim, Started) ?? -1;
            Assert.InRange(found, kept, kept + 1);
            kept = found;
            Thread.Sleep(random.Next(50));
            victim.Kill();
            while (ReadNumber(victim, Kept) is { } told)
            {
                kept = told;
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
        var isTorn = move > 0 && (SaveManager.Hints, SaveManager.CurrentLevel, board.energy, board.playerSequence![0]) != (move % 7, move / 9 + 1, move % 30, move);
        Console.WriteLine(Started + (isTorn ? "torn values" : move));
        while (true)
        {
            move++;
            (SaveManager.Coins, SaveManager.Hints, SaveManager.CurrentLevel) = (move, move % 7, move / 9 + 1);
            Save.BoardState = new() { energy = move % 30, playerSequence = [move, .. Enumerable.Range(0, random.Next(99))] };
            Run();
            Console.WriteLine(Kept + move);
        }
    }

    /// <summary>The next number that the victim tells of under this name; none when it is no number or the victim is dead.</summary>
    private static int? ReadNumber(Process victim, string name)
    {
        while (victim.StandardOutput.ReadLine() is { } line)
        {
            if (line.StartsWith(name))
            {
                return int.TryParse(line[name.Length..], out var number) ? number : null;
            }
        }

        return null;
    }

    private Process StartVictim()
    {
        var victim = new ProcessStartInfo(Environment.ProcessPath!) { RedirectStandardOutput = true };
        victim.Environment[VictimsFolder] = Files.DataFolder;
        if (Path.GetFileNameWithoutExtension(victim.FileName) == "dotnet")
        {
            victim.ArgumentList.Add(GetType().Assembly.Location);
        }

        victim.ArgumentList.Add("--filter-method");
        victim.ArgumentList.Add($"{GetType().FullName}.{nameof(A_kill_loses_nothing_that_was_kept)}");
        return Process.Start(victim)!;
    }
}
