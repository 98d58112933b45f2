using System.IO.Pipes;
using System.Runtime.InteropServices;
using System.Text;

namespace Lexora.Engine;

/// <summary>
/// The way from a copy of the game that was started again to the one that has the player's files: it hears what the other was started
/// for, and may come to the front in its place. Nobody but the same user can use it.
/// </summary>
public sealed class SingleInstance : IDisposable
{
    /// <summary>The variable in which a desktop hands a program the right to come to the front.</summary>
    public const string Right = "XDG_ACTIVATION_TOKEN";

    private const int ConnectTimeout = 100;

    private const int AnyProcess = -1;

    /// <summary>How long a copy waits for the other.</summary>
    private static readonly TimeSpan ResponseTimeout = TimeSpan.FromSeconds(2);

    private readonly CancellationTokenSource closing = new();
    private readonly Func<string, string, Task> reopened;

    /// <param name="reopened">Gets the link, and what the desktop gave the other copy for coming to the front; ends when the game has heard of them.</param>
    public SingleInstance(Func<string, string, Task> reopened)
    {
        this.reopened = reopened;
        Task.Run(Listen);
    }

    /// <summary>The place where copies with the same files meet. Where it is a file, it lies where other users can't come.</summary>
    private static string Name =>
        OperatingSystem.IsWindows()
            ? Files.InstanceName
            : Path.Combine(Path.GetFullPath(Files.DataFolder), "open-copy");

    /// <summary>Claims the player's files, or hands over to the copy that has them; neither when it has them and doesn't answer.</summary>
    public static (Stream? Files, bool IsHandedOver) ClaimOrForward(string link)
    {
        using var timeout = new CancellationTokenSource(ResponseTimeout);
        while (!timeout.IsCancellationRequested)
        {
            // The other copy may be about to end.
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

            var right = Environment.GetEnvironmentVariable(Right);
            await pipe.WriteAsync(Encoding.UTF8.GetBytes($"{link.ReplaceLineEndings("")}\n{right}\n"), timeout);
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
                    Log.Warning($"[OpenCopy] Somebody was turned away: {exception.Message}");
                }
            }
        }
        catch (OperationCanceledException)
        {
            // The game closes.
        }
        catch (Exception exception) when (IsPipeError(exception))
        {
            Log.Warning($"[OpenCopy] Other copies can't reach this one: {exception.Message}");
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
                && await reader.ReadLineAsync(timeout.Token) is { } right
            )
            {
                await reopened(link, right).WaitAsync(timeout.Token);
                await pipe.WriteAsync(new byte[1], timeout.Token);
            }
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException)
        {
            Log.Warning($"[OpenCopy] Another copy hasn't waited for the answer: {exception.Message}");
        }
    }

    /// <summary>Whether the system refused, as it also does where the way to the player's files is too long for a channel.</summary>
    private static bool IsPipeError(Exception exception) =>
        exception is IOException or UnauthorizedAccessException or ArgumentException;

    [DllImport("user32")]
    private static extern int AllowSetForegroundWindow(int process);
}
