using System.IO.Pipes;
using System.Runtime.InteropServices;
using System.Text;

namespace Lexora.Engine;

/// <summary>
/// Connects a copy of the game that was just started with the one that is already running. The running copy comes to
/// the front, and receives the link with which the new copy was started. Only the same user can connect.
/// </summary>
public sealed class SingleInstance : IDisposable
{
    /// <summary>Environment variable with the desktop's token that allows a program to come to the front.</summary>
    public const string ActivationTokenVariable = "XDG_ACTIVATION_TOKEN";

    private const int ConnectTimeout = 100;

    private const int AnyProcess = -1;

    /// <summary>Maximum time that a copy of the game waits for a response from another copy.</summary>
    private static readonly TimeSpan ResponseTimeout = TimeSpan.FromSeconds(2);

    private readonly CancellationTokenSource closing = new();
    private readonly Func<string, string, Task> reopened;

    /// <param name="reopened">
    /// Called when the player has started another copy, with its link and activation token. The returned task completes
    /// when the game has been notified.
    /// </param>
    public SingleInstance(Func<string, string, Task> reopened)
    {
        this.reopened = reopened;
        Task.Run(Listen);
    }

    /// <summary>
    /// Name of the pipe, which is the same for all copies with the same data folder. On Linux and macOS, the pipe is a
    /// file in that folder, which other users can't access.
    /// </summary>
    private static string Name =>
        OperatingSystem.IsWindows()
            ? Files.InstanceName
            : Path.Combine(Path.GetFullPath(Files.DataFolder), "open-copy");

    /// <summary>
    /// Locks the player's files, or notifies the copy of the game that uses them. Returns (null, false) if that copy
    /// doesn't respond.
    /// </summary>
    public static (Stream? Files, bool IsHandedOver) ClaimOrForward(string link)
    {
        using var timeout = new CancellationTokenSource(ResponseTimeout);
        while (!timeout.IsCancellationRequested)
        {
            // Try to lock the files again each time, because the other copy may be closing.
            if (Files.Claim() is { } files)
            {
                return (files, false);
            }

            if (ForwardToRunningGame(link, timeout.Token).GetAwaiter().GetResult())
            {
                return (null, true);
            }
        }

        return (null, false);
    }

    public void Dispose() => closing.Cancel();

    private static async Task<bool> ForwardToRunningGame(string link, CancellationToken timeout)
    {
        try
        {
            await using var pipe = new NamedPipeClientStream(
                ".",
                Name,
                PipeDirection.InOut,
                PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly
            );
            await pipe.ConnectAsync(ConnectTimeout, timeout);
            if (OperatingSystem.IsWindows())
            {
                AllowSetForegroundWindow(AnyProcess);
            }

            var activationToken = Environment.GetEnvironmentVariable(ActivationTokenVariable);
            await pipe.WriteAsync(
                Encoding.UTF8.GetBytes($"{link.ReplaceLineEndings("")}\n{activationToken}\n"),
                timeout
            );
            return await pipe.ReadAsync(new byte[1], timeout) == 1;
        }
        catch (Exception exception)
            when (exception is TimeoutException or OperationCanceledException || IsPipeError(exception))
        {
            return false;
        }
    }

    private async Task Listen()
    {
        try
        {
            while (true)
            {
                await using var pipe = new NamedPipeServerStream(
                    Name,
                    PipeDirection.InOut,
                    1,
                    PipeTransmissionMode.Byte,
                    PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly
                );
                try
                {
                    await pipe.WaitForConnectionAsync(closing.Token);
                    await HandleRequest(pipe);
                }
                catch (Exception exception) when (IsPipeError(exception))
                {
                    Log.Warning($"[SingleInstance] A connection was refused: {exception.Message}");
                }
            }
        }
        catch (OperationCanceledException)
        {
            // Stop waiting for other copies, because the game is closing.
        }
        catch (Exception exception) when (IsPipeError(exception))
        {
            Log.Warning($"[SingleInstance] Other copies of the game can't connect to this one: {exception.Message}");
        }
    }

    private async Task HandleRequest(NamedPipeServerStream pipe)
    {
        using var timeout = CancellationTokenSource.CreateLinkedTokenSource(closing.Token);
        timeout.CancelAfter(ResponseTimeout);
        try
        {
            using var reader = new StreamReader(pipe, leaveOpen: true);
            if (
                await reader.ReadLineAsync(timeout.Token) is { } link
                && await reader.ReadLineAsync(timeout.Token) is { } activationToken
            )
            {
                await reopened(link, activationToken).WaitAsync(timeout.Token);
                await pipe.WriteAsync(new byte[1], timeout.Token);
            }
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException)
        {
            Log.Warning($"[SingleInstance] Another copy didn't wait for the response: {exception.Message}");
        }
    }

    /// <summary>
    /// Whether the exception means that the pipe can't be used, for example because its path is too long.
    /// </summary>
    private static bool IsPipeError(Exception exception) =>
        exception is IOException or UnauthorizedAccessException or ArgumentException;

    [DllImport("user32")]
    private static extern int AllowSetForegroundWindow(int process);
}
