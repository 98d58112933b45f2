using System.Net;

namespace Lexora.LocalBackend;

/// <summary>A host of the web that is in the game. It answers without a socket, on threads of its own.</summary>
public abstract class LocalHost : HttpMessageHandler
{
    private static readonly TimeSpan ReadTimeout = TimeSpan.FromMinutes(1);

    private int pendingAnswers;

    /// <summary>Whether there is a way to it. Asked from any thread.</summary>
    public Func<bool> IsReachable { get; set; } = static () => true;

    /// <summary>The machine's calendar, in UTC. Asked from any thread.</summary>
    public Func<DateTime> Calendar { get; init; } = static () => DateTime.UtcNow;

    /// <summary>How long every answer takes.</summary>
    public TimeSpan Delay { get; set; }

    /// <summary>Waits until everybody has read the answer that is due; for who turns the clock by hand.</summary>
    /// <returns>Whether an answer was due.</returns>
    public bool WaitUntilIdle()
    {
        var wasBusy = Volatile.Read(ref pendingAnswers) > 0;
        return SpinWait.SpinUntil(() => Volatile.Read(ref pendingAnswers) == 0, ReadTimeout)
            ? wasBusy
            : throw new TimeoutException("Nobody reads an answer.");
    }

    protected abstract Task<Response> Respond(HttpRequestMessage request);

    protected override async Task<HttpResponseMessage> SendAsync(
        HttpRequestMessage request,
        CancellationToken cancellationToken
    )
    {
        if (!IsReachable())
        {
            throw new HttpRequestException(HttpRequestError.ConnectionError, $"{request.RequestUri!.Host} is off");
        }

        if (Delay > TimeSpan.Zero || Delay == Timeout.InfiniteTimeSpan)
        {
            // No timer waits longer than some weeks.
            await Task.Delay(
                Delay.TotalMilliseconds > int.MaxValue ? Timeout.InfiniteTimeSpan : Delay,
                cancellationToken
            );
        }

        Interlocked.Increment(ref pendingAnswers);
        try
        {
            var reply = await Task.Run(() => Respond(request), cancellationToken);
            var response = new HttpResponseMessage(reply.Status) { Content = new TrackedContent(this, reply.Body) };
            response.Headers.RetryAfter = reply.RetryAfter is { } wait ? new(wait) : null;
            return response;
        }
        catch
        {
            Interlocked.Decrement(ref pendingAnswers);
            throw;
        }
    }

    /// <param name="RetryAfter">How long the host asks to wait, if it does.</param>
    protected readonly record struct Response(HttpStatusCode Status, byte[] Body, TimeSpan? RetryAfter = null);

    /// <summary>An answer that tells when it was read.</summary>
    private sealed class TrackedContent(LocalHost host, byte[] answer) : ByteArrayContent(answer)
    {
        private LocalHost? reader = host;

        protected override void Dispose(bool disposing)
        {
            if (Interlocked.Exchange(ref reader, null) is { } received)
            {
                Interlocked.Decrement(ref received.pendingAnswers);
            }

            base.Dispose(disposing);
        }
    }
}
