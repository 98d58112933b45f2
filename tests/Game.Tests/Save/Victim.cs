using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;

namespace Lexora.Game.Tests.Save;

/// <summary>A process of its own that runs one test in this test's data folder, tells numbers, and is killed at any moment.</summary>
internal sealed class Victim : IDisposable
{
    /// <summary>Set in the processes that are started to be killed.</summary>
    private const string Folder = "LEXORA_TEST_VICTIM";

    private const string Started = "Victim found ";
    private const string Said = "Victim says ";
    private const string Right = "all right, after ";

    private readonly Process process;

    /// <param name="method">The test that begins with <see cref="IsMe"/>.</param>
    /// <param name="seed">Seed of the process's <see cref="TestRandom"/>.</param>
    public Victim(Type test, string method, int seed = 0)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        start.Environment[Folder] = Files.DataFolder;
        start.Environment[TestRandom.SeedVariable] = $"{seed}";
        if (Path.GetFileNameWithoutExtension(start.FileName) == "dotnet")
        {
            start.ArgumentList.Add(test.Assembly.Location);
        }

        start.ArgumentList.Add("--filter-method");
        start.ArgumentList.Add($"{test.FullName}.{method}");
        process = Process.Start(start)!;
    }

    /// <summary>How many are killed: LEXORA_TEST_KILLS makes more of it than a few.</summary>
    public static int Kills(int defaultValue) =>
        int.Parse(Environment.GetEnvironmentVariable("LEXORA_TEST_KILLS") ?? $"{defaultValue}");

    /// <summary>Whether this is such a process, which then works in the folder of who has started it.</summary>
    public static bool IsMe()
    {
        if (Environment.GetEnvironmentVariable(Folder) is not { } folder)
        {
            return false;
        }

        Files.DataFolder = folder;
        return true;
    }

    /// <summary>Tells what the game found after the last kill, and plays on until the next one.</summary>
    [DoesNotReturn]
    public static void PlayOn(string? fault, object progress, Action act)
    {
        Console.WriteLine(Started + (fault ?? $"{Right}{progress}"));
        while (true)
        {
            try
            {
                act();
            }
            catch (Exception exception) when (exception is TimeoutException or InvalidOperationException)
            {
                Console.WriteLine(exception.Message);
            }
        }
    }

    /// <summary>Fails when the game didn't find all as it should be.</summary>
    /// <returns>How far it had come.</returns>
    public string FindAllRight()
    {
        var found = Read(Started) ?? "nothing";
        Assert.StartsWith(Right, found);
        return found[Right.Length..];
    }

    public void Kill() => process.Kill();

    /// <summary>Has it do something that it understands, and waits for the answer.</summary>
    public string Ask(string what)
    {
        process.StandardInput.WriteLine(what);
        return Read(Said) ?? throw new InvalidOperationException($"Nobody is there to {what}");
    }

    /// <summary>Does what it is asked for, as long as somebody asks.</summary>
    [DoesNotReturn]
    public static void Obey(Func<string, string> act)
    {
        while (Console.ReadLine() is { } what)
        {
            Console.WriteLine(Said + act(what));
        }

        Environment.Exit(0);
    }

    /// <summary>What the victim tells next under this name; none when it is dead.</summary>
    public string? Read(string name)
    {
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (line.StartsWith(name))
            {
                return line[name.Length..];
            }
        }

        return null;
    }

    public int? ReadNumber(string name) => int.TryParse(Read(name), out var number) ? number : null;

    /// <summary>Nobody plays on for a test that has ended.</summary>
    public void Dispose()
    {
        process.Kill();
        process.Dispose();
    }
}
