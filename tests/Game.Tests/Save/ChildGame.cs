using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;

namespace Lexora.Game.Tests.Save;

/// <summary>
/// A child process that runs a single test in the data folder of the parent test, so that the parent can kill it. Both
/// communicate through lines on the standard streams.
/// </summary>
internal sealed class ChildGame : IDisposable
{
    /// <summary>Environment variable with the parent's data folder. Only set in child processes.</summary>
    private const string FolderVariable = "LEXORA_TEST_VICTIM";

    private const string ResultPrefix = "Child game found ";
    private const string ResponsePrefix = "Child game says ";
    private const string Success = "all right, after ";

    private readonly Process process;

    /// <param name="method">The test to run. It must check <see cref="IsChildProcess"/> first.</param>
    /// <param name="seed">Seed of the process's <see cref="TestRandom"/>.</param>
    public ChildGame(Type test, string method, int seed = 0)
    {
        var start = new ProcessStartInfo(Environment.ProcessPath!)
        {
            RedirectStandardInput = true,
            RedirectStandardOutput = true,
        };
        start.Environment[FolderVariable] = Files.DataFolder;
        start.Environment[TestRandom.SeedVariable] = $"{seed}";
        if (Path.GetFileNameWithoutExtension(start.FileName) == "dotnet")
        {
            start.ArgumentList.Add(test.Assembly.Location);
        }

        start.ArgumentList.Add("--filter-method");
        start.ArgumentList.Add($"{test.FullName}.{method}");
        process = Process.Start(start)!;
    }

    /// <summary>
    /// Returns how many processes a test should kill. The environment variable LEXORA_TEST_KILLS overrides the default.
    /// </summary>
    public static int GetKillCount(int defaultValue) =>
        int.Parse(Environment.GetEnvironmentVariable("LEXORA_TEST_KILLS") ?? $"{defaultValue}");

    /// <summary>Whether the code runs in a child process. If so, this also selects the parent's data folder.</summary>
    public static bool IsChildProcess()
    {
        if (Environment.GetEnvironmentVariable(FolderVariable) is not { } folder)
        {
            return false;
        }

        Files.DataFolder = folder;
        return true;
    }

    /// <summary>
    /// Reports whether the game is in the expected state after the last kill, then plays until the next one.
    /// </summary>
    /// <param name="fault">What is wrong, or null if everything is as expected.</param>
    /// <param name="progress">The progress so far, which <see cref="AssertStateIsValid"/> returns.</param>
    /// <param name="act">Performs one action in the game.</param>
    [DoesNotReturn]
    public static void ReportAndPlay(string? fault, object progress, Action act)
    {
        Console.WriteLine(ResultPrefix + (fault ?? $"{Success}{progress}"));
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

    /// <summary>Fails the test if the child process reported an unexpected state after its start.</summary>
    /// <returns>The progress that it reported.</returns>
    public string AssertStateIsValid()
    {
        var result = Read(ResultPrefix) ?? "nothing";
        Assert.StartsWith(Success, result);
        return result[Success.Length..];
    }

    public void Kill() => process.Kill();

    /// <summary>Sends a command to the child process, and waits for the response.</summary>
    public string SendCommand(string command)
    {
        process.StandardInput.WriteLine(command);
        return Read(ResponsePrefix)
            ?? throw new InvalidOperationException($"The child process ended before it executed \"{command}\"");
    }

    /// <summary>Executes commands from the parent process until it closes the connection.</summary>
    [DoesNotReturn]
    public static void ExecuteCommands(Func<string, string> execute)
    {
        while (Console.ReadLine() is { } command)
        {
            Console.WriteLine(ResponsePrefix + execute(command));
        }

        Environment.Exit(0);
    }

    /// <summary>
    /// Returns the rest of the next output line that starts with the prefix, or null if the process has ended.
    /// </summary>
    public string? Read(string prefix)
    {
        while (process.StandardOutput.ReadLine() is { } line)
        {
            if (line.StartsWith(prefix))
            {
                return line[prefix.Length..];
            }
        }

        return null;
    }

    public int? ReadNumber(string prefix) => int.TryParse(Read(prefix), out var number) ? number : null;

    public void Dispose()
    {
        process.Kill();
        process.Dispose();
    }
}
