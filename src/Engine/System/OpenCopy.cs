using System.IO.Pipes;
using System.Runtime.InteropServices;
using System.Text;

namespace Lexora.Engine;

/// <summary>
/// The way from a copy of the game that was started again to the one that has the player's files: it hears what the other was started
/// for, and may come to the front in its place. Nobody but the same user can use it.
/// </summary>
public sealed class OpenCopy : IDisposable
{
    /// <summary>The variable in which a desktop hands a program the right to come to the front.</summary>
    public const string Right = "XDG_ACTIVATION_TOKEN";

    private const int Moment = 100;

    private const int Anybody = -1;

    /// <summary>How long a copy waits for the other.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(2);

    private readonly CancellationTokenSource closing = new();
    private readonly Func<string, string, Task> reopened;

    /// <param name="reopened">Gets the link, and what the desktop gave the other copy for coming to the front; ends when the game has heard of them.</param>
    public OpenCopy(Func<string, string, Task> reopened)
    {
        this.reopened = reopened;
        Task.Run(Listen);
    }

    /// <summary>The place where copies with the same files meet. Where it is a file, it lies where other users can't come.</summary>
    private static string Name =>
        OperatingSystem.IsWindows()
            ? Files.NameOfPlayer
            : Path.Combine(Path.GetFullPath(Files.DataFolder), "open-copy");

    /// <summary>Claims the player's files, or hands over to the copy that has them; neither when it has them and doesn't answer.</summary>
    public static (Stream? Files, bool IsHandedOver) ClaimOrHandOver(string link)
    {
        using var patience = new CancellationTokenSource(Patience);
        while (!patience.IsCancellationRequested)
        {
            // The other copy may be about to end.
            if (Files.Claim() is { } files)
            {
                return (files, false);
            }

            if (HandOver(link, patience.Token).GetAwaiter().GetResult())
            {
                return (null, true);
            }
        }

        return (null, false);
    }

    public void Dispose() => closing.Cancel();

    private static async Task<bool> HandOver(string link, CancellationToken patience)
    {
        try
        {
            await using var pipe = new NamedPipeClientStream(
                ".",
                Name,
                PipeDirection.InOut,
                PipeOptions.Asynchronous | PipeOptions.CurrentUserOnly
            );
            await pipe.ConnectAsync(Moment, patience);
            if (OperatingSystem.IsWindows())
            {
                AllowSetForegroundWindow(Anybody);
            }

            var right = Environment.GetEnvironmentVariable(Right);
            await pipe.WriteAsync(Encoding.UTF8.GetBytes($"{link.ReplaceLineEndings("")}\n{right}\n"), patience);
            return await pipe.ReadAsync(new byte[1], patience) == 1;
        }
        catch (Exception exception)
            when (exception is TimeoutException or OperationCanceledException || IsRefusal(exception))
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
                    await Answer(pipe);
                }
                catch (Exception exception) when (IsRefusal(exception))
                {
                    Log.Warning($"[OpenCopy] Somebody was turned away: {exception.Message}");
                }
            }
        }
        catch (OperationCanceledException)
        {
            // The game closes.
        }
        catch (Exception exception) when (IsRefusal(exception))
        {
            Log.Warning($"[OpenCopy] Other copies can't reach this one: {exception.Message}");
        }
    }

    private async Task Answer(NamedPipeServerStream pipe)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(closing.Token);
        patience.CancelAfter(Patience);
        try
        {
            using var reader = new StreamReader(pipe, leaveOpen: true);
            if (
                await reader.ReadLineAsync(patience.Token) is { } link
                && await reader.ReadLineAsync(patience.Token) is { } right
            )
            {
                await reopened(link, right).WaitAsync(patience.Token);
                await pipe.WriteAsync(new byte[1], patience.Token);
            }
        }
        catch (Exception exception) when (exception is IOException or OperationCanceledException)
        {
            Log.Warning($"[OpenCopy] Another copy hasn't waited for the answer: {exception.Message}");
        }
    }

    /// <summary>Whether the system refused, as it also does where the way to the player's files is too long for a channel.</summary>
    private static bool IsRefusal(Exception exception) =>
        exception is IOException or UnauthorizedAccessException or ArgumentException;

    [DllImport("user32")]
    private static extern int AllowSetForegroundWindow(int process);
}
